import { BaseModel } from '../record/base-model';

/** What the app-wide alert shows. */
export class AlertContent extends BaseModel {
  title: string | null = null;
  subTitle: string | null = null;
  leadText: string | null = null;
  /** Lines of text. */
  description: string[] | null = null;
  button: string | null = null;
  closeButton: string | null = null;
  hasCloseButton = false;
  hasFormField = false;
  /** Told whether the guest has confirmed. */
  callback: ((confirmed: boolean) => void) | null = null;
  /** An alert whose name is among the state's shown modals does not show again. */
  name: string | null = null;
  once = false;
  /** Cancel counts as confirm, and confirm as cancel. */
  cancelTriggersCallback = false;
  backdropDismiss = true;
  canDismiss = true;
  cssClass: string | null = null;
  /** An icon. */
  assetSrcPath: string | null = null;

  constructor(data?: Partial<AlertContent>) {
    super();
    this.initialize(data);
  }
}
