/*
 * Shows the user's personal data and lets the user edit it in a modal. The modal returns the
 * edited values, the section compares the names with the saved ones, and the differences go to the
 * profile through `SectionChange`. Names that couldn't be saved are kept in a signal, so that the
 * next opening of the form starts with them.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { ProfileActions } from '../../api/store-actions/profile-actions';
import { ENVIRONMENT } from '../../core/config/environment';
import { translate } from '../../core/texts/translate';
import { Profile } from '../../core/user/profile';
import type { User } from '../../core/user/user';
import { birthdayFromProfile, birthdayToProfile } from '../../shared/forms/birthday';
import { formatPhone } from '../../shared/forms/phone';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { MarketingSite } from '../../shared/shell/marketing-site';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { CustomTooltipComponent } from '../../shared/tooltip/custom-tooltip.component';
import { SectionChange, SectionOutcomeComponent } from '../section-change';

/**
 * Loads the form's code when editing starts, so it isn't part of the page's initial download.
 */
const loadContactModal = () =>
  import('../../shared/forms/contact/custom-contact-info-modal.component').then(
    (file) => file.CustomContactInfoModalComponent,
  );

/** The settings section for name, contact data and birthday. A birthday can only be set once. */
@Component({
  selector: 'app-my-info',
  templateUrl: './my-info.component.html',
  styleUrl: './settings-section.scss',
  imports: [CustomTooltipComponent, SectionOutcomeComponent, TranslatePipe],
  providers: [SectionChange],
})
export class MyInfoComponent {
  private readonly overlays = inject(OverlayService);
  private readonly profileActions = inject(ProfileActions);
  private readonly site = inject(MarketingSite);
  private readonly change = inject(SectionChange);
  protected readonly canEdit = inject(ENVIRONMENT).supportsEditAccountInfo;

  readonly user = input.required<User>();

  protected readonly phone = computed(() => formatPhone(this.user().phone));
  protected readonly birthday = computed(() => birthdayFromProfile(this.user().birthday));
  /** Names that aren't saved yet. After a failure, the form shows them again. */
  private readonly unsaved = signal<{ firstName: string; lastName: string } | undefined>(undefined);

  /**
   * `infoType` is itself a text key, so it is translated first and then inserted into the
   * sentence.
   */
  protected howToChange(infoType: string): string {
    return translate('Account.change_infoType_with_link', {
      infoType: translate(infoType),
      contactLink: this.site.linkTo('contact'),
    });
  }

  /**
   * Later entries win in the form data: unsaved names replace the saved ones, while e-mail and
   * phone come from the user. If "Dan Lee" failed to save for Dana Reyes, the form opens with
   * "Dan" and "Lee".
   */
  protected async edit(): Promise<void> {
    const { firstname, lastname, emailaddress } = this.user();
    const edited = await this.overlays.show(
      loadContactModal(),
      {
        formData: {
          firstName: firstname ?? '',
          lastName: lastname ?? '',
          ...this.unsaved(),
          email: emailaddress ?? '',
          phone: this.phone(),
        },
        layout: 'settings',
        userBday: this.birthday(),
      },
      { backdropDismiss: false },
    );
    // Closing the form without a result keeps names from an earlier failure.
    if (!edited) return;
    const { firstName, lastName, birthday } = edited;
    const names = { firstName, lastName };
    // Set before saving, so that the names are kept however the save ends.
    this.unsaved.set(names);
    // A false or undefined operand spreads to nothing. With "Dan Lee" saved and "Dan Reed"
    // entered, this is `{ lastName: 'Reed' }`, and without a birthday in the result the profile's
    // birthday isn't touched.
    const changes = {
      // Send only what the user changed, because another tab may have saved the other name.
      ...(firstName !== firstname && { firstName }),
      ...(lastName !== lastname && { lastName }),
      ...(birthday && { birthday: birthdayToProfile(birthday) }),
    };
    const isSaved = await this.change.save(
      () => this.profileActions.updateUser(new Profile(changes)),
      'Success.profile_updated',
    );
    // Compares the object itself, not its content. If the user submitted the form again while this
    // save was running, `unsaved` holds the newer names, which must stay until their own save
    // succeeds.
    if (isSaved && this.unsaved() === names) this.unsaved.set(undefined);
  }
}
