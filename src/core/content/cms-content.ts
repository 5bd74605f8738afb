/*
 * Gives every CMS entry the same set of fields, whatever kind of content it carries. The fields
 * start as null, or false for the active flag, and the constructor then hands the given data to
 * the base model, so an entry built without data is blank and inactive.
 */
import { BaseModel } from '../record/base-model';

/** A CMS entry: a card, a hero image, a message or a page. */
export class CmsContent extends BaseModel {
  static readonly MODAL = 'universal-modal';

  id: string | number | null = null;
  contentType: string | null = null;
  ref: string | null = null;
  title1: string | null = null;
  subtitle1: string | null = null;
  image1Uri: string | null = null;
  image2Uri: string | null = null;
  image1Alt: string | null = null;
  image2Alt: string | null = null;
  attribute1: string | null = null;
  body: string | null = null;
  ctaLabel: string | null = null;
  ctaUri: string | null = null;
  cta1Uri: string | null = null;
  cta2Uri: string | null = null;
  cta1Label: string | null = null;
  cta2Label: string | null = null;
  cta1Alt: string | null = null;
  cta2Alt: string | null = null;
  isActive = false;
  startsAt: string | null = null;
  endsAt: string | null = null;
  /** A time of day, such as "7:30 AM". */
  startTime: string | null = null;
  endTime: string | null = null;
  /** English weekday names. */
  daysOfWeek: string | null = null;
  externalContentUri: string | null = null;
  createdAt: string | null = null;
  updatedAt: string | null = null;

  /**
   * Field defaults are assigned as soon as `super()` returns, so `initialize` has to run here:
   * values set inside the base constructor would be overwritten with null.
   */
  constructor(data?: Partial<CmsContent>) {
    super();
    this.initialize(data);
  }
}
