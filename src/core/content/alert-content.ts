import { BaseModel } from '../record/base-model';

/** What the app-wide alert shows. */
export class AlertContent extends BaseModel {
  title: string | null = null;
  /** Lines of text. */
  description: string[] | null = null;
  button: string | null = null;
  closeButton: string | null = null;
  hasCloseButton = false;
  /** Told whether the guest has confirmed. */
  callback: ((confirmed: boolean) => void) | null = null;
  /** An alert whose name is among the state's shown modals does not show again. */
  name: string | null = null;
  canDismiss = true;
  /** An icon. */
  assetSrcPath: string | null = null;

  // An alert with one of these opens in a window of its own.
  subTitle: string | null = null;
  leadText: string | null = null;
  /** Asks for the name of a favourite. */
  hasFormField = false;
  backdropDismiss = true;
  cssClass: string | null = null;

  // These are part of the record, and change nothing.
  once = false;
  cancelTriggersCallback = false;

  constructor(data?: Partial<AlertContent>) {
    super();
    this.initialize(data);
  }
}
