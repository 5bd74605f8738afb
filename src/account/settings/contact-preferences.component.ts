import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { ProfileActions } from '../../api/store-actions/profile-actions';
import { SvgIconComponent } from '../../app/icon/svg-icon.component';
import { UtilitiesService } from '../../app/platform/utilities.service';
import { TranslatePipe } from '../../app/texts/translate.pipe';
import { ENVIRONMENT } from '../../core/config/environment';
import { SignalsService } from '../../core/signals/signals.service';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { GenericEvent } from '../../core/state/event-state/event-payloads';
import { clock } from '../../core/time/clock';
import { Profile } from '../../core/user/profile';
import type { User } from '../../core/user/user';
import { PushPermissionComponent } from './push-permission.component';
import { SectionChange, SectionOutcomeComponent } from '../outcome/section-change';

/** What may be sent to the user. Each answer is saved by itself, as soon as it is given. */
@Component({
  selector: 'app-contact-preferences',
  templateUrl: './contact-preferences.component.html',
  styleUrl: './settings-section.scss',
  imports: [PushPermissionComponent, SectionOutcomeComponent, SvgIconComponent, TranslatePipe],
  providers: [SectionChange],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContactPreferencesComponent {
  private readonly profileActions = inject(ProfileActions);
  private readonly signalsService = inject(SignalsService);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly change = inject(SectionChange);
  protected readonly hasPush = inject(UtilitiesService).isMobileAppPlatform();
  private readonly hasCrm = inject(ENVIRONMENT).salesForceProfile;

  readonly user = input.required<User>();

  /** A brand with a CRM keeps them there. */
  private readonly optIns = computed(() => {
    const { cuvel, emailOptIn, smsOptIn, marketingSms } = this.user();
    if (this.hasCrm && cuvel) return cuvel;
    // The sign-up asks for one of the two, the marketing service knows the other.
    return { emailOptIn, smsOptIn: marketingSms || smsOptIn };
  });
  protected readonly wantsEmails = computed(() => !!this.optIns().emailOptIn);
  protected readonly wantsSms = computed(() => !!this.optIns().smsOptIn);

  protected async saveEmail(box: HTMLInputElement): Promise<void> {
    const emailOptIn = box.checked;
    if (!(await this.save({ emailOptIn }, box, this.wantsEmails)) || emailOptIn) return;
    const params = { optout_date: new Date(clock.now()).toISOString().slice(0, 10) };
    this.eventStateActions.genericEvent(new GenericEvent({ event: 'optout_email', params }));
  }

  protected saveSms(box: HTMLInputElement): Promise<boolean> {
    const preference = { smsOptIn: box.checked, marketingSms: box.checked };
    return this.save(preference, box, this.wantsSms);
  }

  /** A box that could not be saved shows again what holds. */
  private async save(
    preference: Partial<Profile>,
    box: HTMLInputElement,
    holds: () => boolean,
  ): Promise<boolean> {
    const isSaved = await this.change.make(() => {
      this.signalsService.setBrazeParams(true);
      return this.profileActions.updateUser(new Profile(preference));
    }, 'Success.profile_updated');
    if (!isSaved) box.checked = holds();
    return isSaved;
  }
}
