import { translate } from '../texts/translate';
import { filledIn } from './content-defaults';

/** The background of a sign-in page. */
export class CmsImage {
  desktopImage = '/assets/images/default/get-started-bg.jpg';
  mobileImage = '/assets/images/default/get-started-bg-phone.webp';
  desktopImageAlt = translate('Account.picture');
  /** The page that shows the image. */
  imageType = "Let's Get Started Image";
  declare isActive?: boolean;
  declare cv_hash?: string;
  declare id?: number | string;

  constructor(entry?: Partial<CmsImage> | null) {
    Object.assign(this, filledIn(entry));
  }
}

const typesOfForms = {
  'get-started': "Let's Get Started Image",
  login: 'Log In Image',
  signup: 'Sign Up Image',
};

export type PicturedForm = keyof typeof typesOfForms;

/** Returns the URL of a sign-in form's background: the brand's image or our default. */
export function signInImageUrl(
  images: Partial<CmsImage>[],
  form: PicturedForm,
  isMobile: boolean,
): string | undefined {
  const own = images.find((image) => image.isActive && image.imageType === typesOfForms[form]);
  if (own) return isMobile ? own.mobileImage : own.desktopImage;
  return `/assets/images/default/${form}-bg${isMobile ? '-phone.webp' : '.jpg'}`;
}
