import { BaseModel } from '../record/base-model';

/** The content of the app-wide alert. */
export class AlertContent extends BaseModel {
  title: string | null = null;
  /** One entry per line. */
  description: string[] | null = null;
  button: string | null = null;
  closeButton: string | null = null;
  hasCloseButton = false;
  /** Called with whether the guest confirmed. */
  callback: ((confirmed: boolean) => void) | null = null;
  /** An alert with a name that is in the state's `shownModals` doesn't open again. */
  name: string | null = null;
  canDismiss = true;
  /** The URL of an icon. */
  assetSrcPath: string | null = null;

  // With one of these, the alert opens as a modal of its own.
  subTitle: string | null = null;
  leadText: string | null = null;
  /** Adds a field for the name of a favorite. */
  hasFormField = false;
  backdropDismiss = true;
  cssClass: string | null = null;

  // These fields are part of the record, but have no effect.
  once = false;
  cancelTriggersCallback = false;

  constructor(data?: Partial<AlertContent>) {
    super();
    this.initialize(data);
  }
}
