import {
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { readFailure } from '../../api/failure';
import { ProfileActions } from '../../api/store-actions/profile-actions';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { TrackingEventType } from '../../core/state/local-app-state/tracking-event-type';
import { StoreHandle } from '../../core/state/root-state';
import { Profile } from '../../core/user/profile';
import { CustomLightweightLocationFinderComponent } from '../../locations/custom-lightweight-location-finder.component';
import { slideDirection } from '../../shared/animation/slide-direction';
import { birthdayFromProfile, birthdayToProfile } from '../../shared/forms/birthday';
import { GenericModalComponent } from '../../shared/overlays/generic-modal.component';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { BirthdayComponent } from './birthday.component';

type CompleteProfileSlide = 'select_location' | 'set_birthday' | 'finish_signup';

const titles: Record<CompleteProfileSlide, string> = {
  select_location: 'Account.select_location',
  set_birthday: 'Account.set_birthday',
  finish_signup: 'Account.finish_signup',
};

/** Asks new users for their favorite restaurant and birthday, and saves both. */
@Component({
  selector: 'app-custom-complete-profile',
  templateUrl: './custom-complete-profile.component.html',
  styleUrl: './custom-complete-profile.component.scss',
  imports: [
    BirthdayComponent,
    CustomLightweightLocationFinderComponent,
    GenericModalComponent,
    TranslatePipe,
  ],
})
export class CustomCompleteProfileComponent {
  private readonly profileActions = inject(ProfileActions);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly overlays = inject(OverlayService);

  /** The restaurant to suggest as the favorite. */
  readonly location = input<Restaurant>();
  readonly close = input.required<() => void>();

  protected readonly selectedLocation = linkedSignal(() => this.location());
  private readonly user = inject(StoreHandle).appState.authentication;
  /** A saved birthday can't be changed. */
  protected readonly knownBirthday = computed(() => birthdayFromProfile(this.user()?.birthday));
  /** As "MM/DD". */
  protected readonly selectedBirthday = signal<string | undefined>(undefined);
  protected readonly slide = linkedSignal<CompleteProfileSlide>(() =>
    this.location() ? this.afterLocation() : 'select_location',
  );
  protected readonly direction = slideDirection(this.slide, [
    'select_location',
    'set_birthday',
    'finish_signup',
  ]);
  protected readonly modalTitle = computed(() => titles[this.slide()]);
  protected readonly busy = signal(false);
  /** After a failure, the modal can be closed without saving. */
  protected readonly failed = signal(false);

  constructor() {
    const isPage = !this.overlays.isOpen();
    if (isPage) return;
    // A step back skips the question instead of closing the modal, because the answers aren't saved
    // yet.
    const cover = { dismissible: true, close: () => this.skipQuestion() };
    inject(DestroyRef).onDestroy(this.overlays.closeOnStepBack(cover));
  }

  private skipQuestion(): void {
    if (this.slide() === 'select_location') this.selectLocation(null);
    else this.enterBirthday();
  }

  protected selectLocation(restaurant: Restaurant | null): void {
    if (restaurant) this.selectedLocation.set(restaurant);
    this.slide.set(this.afterLocation());
  }

  private afterLocation(): CompleteProfileSlide {
    return this.knownBirthday() ? 'finish_signup' : 'set_birthday';
  }

  protected enterBirthday(birthday?: string): void {
    if (birthday) this.selectedBirthday.set(birthday);
    this.slide.set('finish_signup');
  }

  protected async onSubmit(): Promise<void> {
    if (this.busy()) return;
    const [location, birthday] = [this.selectedLocation(), this.selectedBirthday()];
    const details = {
      ...(birthday && { birthday: birthdayToProfile(birthday) }),
      ...(location && { favouriteLocationExtrefs: location.extref }),
    };
    this.busy.set(true);
    try {
      await this.profileActions.updateUser(new Profile(details));
      this.localAppStateActions.setTrackingEvent({
        type: TrackingEventType.ProfileComplete,
        details,
      });
      this.close()();
    } catch (failure) {
      this.failed.set(true);
      void this.overlays.alertFailure({ message: readFailure(failure).message });
    } finally {
      this.busy.set(false);
    }
  }
}
