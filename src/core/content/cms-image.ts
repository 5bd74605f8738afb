import { filledIn } from './content-defaults';

/** The background of a sign-in page. */
export class CmsImage {
  desktopImage = '/assets/images/default/get-started-bg.jpg';
  mobileImage = '/assets/images/default/get-started-bg.jpg';
  desktopImageAlt = 'Breakfast Meal Image';
  /** The page that it is for. */
  imageType = "Let's Get Started Image";
  declare isActive?: boolean;
  declare cv_hash?: string;
  declare id?: number | string;

  constructor(entry?: Partial<CmsImage> | null) {
    Object.assign(this, filledIn(entry));
  }
}
