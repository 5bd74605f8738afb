/*
 * Shows the user's opt-ins as checkboxes and writes a change to the platform as soon as a box is
 * clicked. The state of the boxes is derived from signals, while saving goes through
 * `SectionChange`, which reports whether it succeeded. The environment decides the path: with
 * version 5 of the API the opt-ins travel with the profile, otherwise they are separate contact
 * options that have to be fetched first.
 */
import { Component, computed, inject, input } from '@angular/core';
import { ContactActions } from '../../api/store-actions/contact-actions';
import { ProfileActions } from '../../api/store-actions/profile-actions';
import { ENVIRONMENT } from '../../core/config/environment';
import { GenericEvent } from '../../core/state/event-state/event-payloads';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { clock } from '../../core/time/clock';
import { ContactOptionsForm } from '../../core/user/contact-options';
import { Profile } from '../../core/user/profile';
import type { User } from '../../core/user/user';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { SectionChange, SectionOutcomeComponent } from '../section-change';
import { PushPermissionComponent } from './push-permission.component';

/** The opt-ins for e-mails, text messages and push messages. Each checkbox saves immediately. */
@Component({
  selector: 'app-contact-preferences',
  templateUrl: './contact-preferences.component.html',
  styleUrl: './settings-section.scss',
  imports: [PushPermissionComponent, SectionOutcomeComponent, SvgIconComponent, TranslatePipe],
  providers: [SectionChange],
})
export class ContactPreferencesComponent {
  private readonly profileActions = inject(ProfileActions);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly change = inject(SectionChange);
  protected readonly hasPush = inject(UtilitiesService).isMobileAppPlatform();
  private readonly environment = inject(ENVIRONMENT);
  private readonly contactActions = inject(ContactActions);
  private readonly contactOptions = inject(StoreHandle).appState.contactOptions;

  readonly user = input.required<User>();

  /**
   * Picks one source for both opt-ins: the contact options before version 5, else `cuvel` if the
   * environment and the user have it, else the user's own fields. In the last case `??` lets an
   * explicit refusal win: `marketingSms: false` with `smsOptIn: true` gives false, and `smsOptIn`
   * counts only if `marketingSms` is null or undefined.
   */
  private readonly optIns = computed(() => {
    const { cuvel, emailOptIn, smsOptIn, marketingSms } = this.user();
    const { supportsAPIv5, salesForceProfile } = this.environment;
    if (!supportsAPIv5) {
      const { optin, sms_opt_in } = this.contactOptions() ?? {};
      return { emailOptIn: optin, smsOptIn: sms_opt_in };
    }
    if (salesForceProfile && cuvel) return cuvel;
    // `smsOptIn` is set at sign-up, `marketingSms` by the marketing service.
    return { emailOptIn, smsOptIn: marketingSms ?? smsOptIn };
  });
  /**
   * An opt-in that is missing or not loaded yet counts as not given.
   */
  protected readonly wantsEmails = computed(() => !!this.optIns().emailOptIn);
  protected readonly wantsSms = computed(() => !!this.optIns().smsOptIn);

  constructor() {
    // If this fails, the boxes stay unchecked.
    if (!this.environment.supportsAPIv5) this.contactActions.getContactOptions().catch(() => {});
  }

  protected async saveEmail(box: HTMLInputElement): Promise<void> {
    const emailOptIn = box.checked;
    // The event reports opt-outs that were really saved, so a failed save or a newly checked box
    // ends here.
    if (!(await this.save({ emailOptIn }, box, this.wantsEmails)) || emailOptIn) return;
    // The date is in UTC, so 23:30 on March 1 at UTC-5 is reported as March 2.
    const params = { optout_date: new Date(clock.now()).toISOString().slice(0, 10) };
    this.eventStateActions.genericEvent(new GenericEvent({ event: 'optout_email', params }));
  }

  protected saveSms(box: HTMLInputElement): Promise<boolean> {
    // Both fields change together. With `smsOptIn` alone, an older `marketingSms` would still win
    // in `optIns`.
    const preference = { smsOptIn: box.checked, marketingSms: box.checked };
    return this.save(preference, box, this.wantsSms);
  }

  /** Saves a checkbox. If this fails, resets it to the saved value. */
  private async save(
    preference: Partial<Profile>,
    box: HTMLInputElement,
    savedValue: () => boolean,
  ): Promise<boolean> {
    const isSaved = await this.change.save(
      () =>
        this.environment.supportsAPIv5
          ? this.profileActions.updateUser(new Profile(preference), { withOptIns: true })
          : this.saveSeparately(preference),
      'Success.profile_updated',
    );
    // The saved value is read after the attempt, so it reflects what is stored by then and not
    // what was shown at the click.
    if (!isSaved) box.checked = savedValue();
    return isSaved;
  }

  /**
   * Saves the opt-ins separately, because they aren't part of the profile before version 5 of the
   * platform's API.
   */
  private async saveSeparately(preference: Partial<Profile>): Promise<void> {
    // The clicked preference overrides the current values and the other opt-in is kept. With
    // e-mails on and SMS off, checking SMS gives true for both.
    const { emailOptIn, smsOptIn } = { ...this.optIns(), ...preference };
    const options = { ...this.contactOptions(), optin: emailOptIn, sms_opt_in: smsOptIn };
    await this.contactActions.updateContactOptions(new ContactOptionsForm(options));
    // `optIns` reads the stored contact options, so they are fetched again to bring the boxes in
    // line with the platform.
    await this.contactActions.getContactOptions();
  }
}
