import { Component, inject, input } from '@angular/core';
import { ProfileActions } from '../../api/store-actions/profile-actions';
import { Profile } from '../../core/user/profile';
import type { User } from '../../core/user/user';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { SectionChange, SectionOutcomeComponent } from '../section-change';

/** The settings section for two-factor sign-in: on or off, and how the code is sent. */
@Component({
  selector: 'app-second-factor',
  templateUrl: './second-factor.component.html',
  styleUrl: './settings-section.scss',
  imports: [SectionOutcomeComponent, SvgIconComponent, TranslatePipe],
  providers: [SectionChange],
})
export class SecondFactorComponent {
  private readonly profileActions = inject(ProfileActions);
  private readonly change = inject(SectionChange);

  readonly user = input.required<User>();

  protected readonly channels = [
    { value: 'SMS', name: 'Account.second_factor.by_text' },
    { value: 'EMAIL', name: 'Account.second_factor.by_email' },
  ];

  protected async optIn(box: HTMLInputElement): Promise<void> {
    const mfaDeliveryPreference = this.user().mfaDeliveryPreference ?? 'SMS';
    const isSaved = await this.save({ mfaOptIn: box.checked, mfaDeliveryPreference });
    if (!isSaved) box.checked = !!this.user().mfaOptIn;
  }

  protected async sendBy(list: HTMLSelectElement): Promise<void> {
    const isSaved = await this.save({ mfaDeliveryPreference: list.value });
    if (!isSaved) list.value = this.user().mfaDeliveryPreference ?? '';
  }

  private save(wish: Partial<Profile>): Promise<boolean> {
    return this.change.save(
      () => this.profileActions.updateUser(new Profile(wish)),
      'Success.profile_updated',
    );
  }
}
