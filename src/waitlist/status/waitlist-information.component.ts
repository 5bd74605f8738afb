/*
 * Shows app users their party, how they will be checked in, and featured dishes from the
 * restaurant's menu. Entering the page reads the phone's permissions into signals, and those
 * signals, together with the party's status, decide the check-in message and whether to offer
 * automatic check-in. That offer comes after a short delay, so the permissions are usually known
 * by then. Resuming the app reads them again. Signed-in guests also get the menu, which loads
 * again when the restaurant changes.
 */
import { Component, computed, inject, resource, signal, viewChild } from '@angular/core';
import { RouterLink } from '@angular/router';
import { Platform } from '@ionic/angular/platform';
import { IonContent } from '@ionic/angular/ion-content';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';
import { InFlightCalls } from '../../api/store-actions/in-flight-calls';
import { ENVIRONMENT } from '../../core/config/environment';
import type { Category } from '../../core/menu/category';
import { categoryImageUrl } from '../../core/menu/menu-image';
import { hasEntry } from '../../core/menu/metadata-entry';
import { Restaurant } from '../../core/restaurant/restaurant';
import { StoreHandle } from '../../core/state/root-state';
import { WaitlistStatus } from '../../core/waitlist/waitlist-party';
import { AccountService } from '../../shared/account/account.service';
import { DeviceService } from '../../shared/device/device.service';
import { describePage } from '../../shared/document/describe-page';
import { Ga4EventDirective } from '../../shared/events/ga4-event.directive';
import { CustomFooterComponent } from '../../shared/footer/custom-footer.component';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { PushNotificationService } from '../../shared/notifications/push-notification.service';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { menuPage } from '../../shared/shell/menu-page';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { SelectedWaitlist } from '../selected-waitlist';
import { PartyActions } from '../party-actions';
import { WaitlistDetailsComponent } from './waitlist-details.component';
import { WaitlistEggwalkCycleComponent } from './waitlist-eggwalk-cycle.component';
import { whileOnWaitlist } from './while-on-waitlist';

/**
 * In milliseconds, so the question comes two seconds after the guest enters the page.
 */
const questionDelay = 2000;

/**
 * The dynamic import loads the modal only when the question is about to be offered.
 */
const loadQuestion = () =>
  import('./waitlist-permission-modal.component').then(
    (file) => file.WaitlistPermissionModalComponent,
  );

/** The status page of the party in the installed app. */
@Component({
  selector: 'app-waitlist-information',
  templateUrl: './waitlist-information.component.html',
  styleUrl: './waitlist-page.scss',
  imports: [
    CustomFooterComponent,
    Ga4EventDirective,
    IonContent,
    RouterLink,
    SvgIconComponent,
    TranslatePipe,
    WaitlistDetailsComponent,
    WaitlistEggwalkCycleComponent,
  ],
  // Before this event, a page that the guest returns to is hidden and can't scroll.
  host: { '(ionViewWillEnter)': 'content().scrollToTop()' },
})
export class WaitlistInformationComponent {
  private readonly store = inject(StoreHandle);
  private readonly device = inject(DeviceService);
  private readonly platform = inject(Platform);
  private readonly overlays = inject(OverlayService);
  private readonly pushNotifications = inject(PushNotificationService);
  private readonly accountService = inject(AccountService);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly partyActions = inject(PartyActions);
  protected readonly environment = inject(ENVIRONMENT);

  protected readonly menuPage = menuPage;
  protected readonly content = viewChild.required(IonContent);
  private readonly party = this.store.localAppState.waitlistDetails;
  protected readonly user = this.store.appState.authentication;
  protected readonly restaurant = inject(SelectedWaitlist).restaurant;
  /**
   * A resource doesn't call its loader while its params are undefined, so no menu is requested for
   * signed-out guests or without a restaurant.
   */
  private readonly answer = resource({
    params: () => (this.user() ? this.restaurant()?.id : undefined),
    loader: ({ params: id }) => this.oloOrderingService.menu(id),
  });
  /**
   * Reading value() of a failed resource throws. With this check, a menu that can't be loaded just
   * leaves the featured categories empty.
   */
  private readonly menu = computed(() =>
    this.answer.hasValue() ? this.answer.value() : undefined,
  );
  protected readonly featured = computed(() =>
    (this.menu()?.categories ?? [])
      .filter(({ metadata }) => hasEntry(metadata, 'featured', 'true'))
      .slice(0, 3),
  );

  /** Undefined until the phone has answered. */
  protected readonly hasLocationPermission = signal<boolean | undefined>(undefined);
  /**
   * Starts as true, so notifications don't count as refused before the phone has answered.
   */
  protected readonly hasNotificationPermission = signal(true);
  /** Whether to offer automatic check-in. Guests who have arrived don't need it. */
  protected readonly canTurnOnCheckIn = computed(
    () => this.hasLocationPermission() === false && this.party()?.status === WaitlistStatus.Waiting,
  );
  /**
   * Limits the question to once for each instance of this page. It is set when the modal is about
   * to open, not when the timer fires.
   */
  private wasAsked = false;
  private readonly inFlightCalls = new InFlightCalls();
  /** Whether the guest has dismissed the card about notifications. */
  protected readonly isDismissed = signal(false);

  /**
   * The status outranks the permission: a party whose table is ready gets the success text even
   * without location access. While waiting, an unknown permission still promises automatic
   * check-in; only a definite false, or a party that checks in with the host, sends the guest to
   * the host.
   */
  protected readonly checkIn = computed(() => {
    const { status, checksInWithHost } = this.party() ?? {};
    if (status === WaitlistStatus.TableReady) {
      return { mode: 'success', text: 'Waitlist.table_is_ready' };
    }
    if (status === WaitlistStatus.CheckedIn) {
      return { mode: 'success', text: 'Waitlist.you_are_checked_in' };
    }
    return checksInWithHost || this.hasLocationPermission() === false
      ? { mode: 'error', text: 'Waitlist.check_in_with_host' }
      : { mode: 'info', text: 'Waitlist.we_will_check_you_in' };
  });

  constructor() {
    describePage();
    whileOnWaitlist(() => {
      void this.readPermissions();
      // The guest may have changed permissions in the phone's settings.
      const resumed = this.platform.resume.subscribe(() => void this.readPermissions());
      const question = setTimeout(() => void this.offerCheckIn(), questionDelay);
      // Clearing the timer keeps the question from appearing after the guest has left the page
      // within the two seconds.
      return () => {
        resumed.unsubscribe();
        clearTimeout(question);
      };
    });
  }

  protected pictureOf({ imagefilename }: Category): string {
    return categoryImageUrl(imagefilename, this.menu()?.imagepath);
  }

  private async readPermissions(): Promise<void> {
    // Each call has its own fallback, so if one fails, the answer of the other is still used. A
    // failure counts as a missing permission.
    const [location, push] = await Promise.all([
      this.device.hasLocationPermission().catch(() => false),
      this.pushNotifications.getPushPermissionStatus().catch(() => 'denied'),
    ]);
    this.hasLocationPermission.set(location);
    this.hasNotificationPermission.set(push === 'granted');
  }

  private async offerCheckIn(): Promise<void> {
    // If the phone hasn't answered yet, the permission is undefined rather than false, and nothing
    // is asked this time.
    if (!this.canTurnOnCheckIn() || this.wasAsked) return;
    const requestPermission = () => this.turnOnCheckIn();
    // Only called if the guest is still on this page. Those who left are asked when they return.
    const isWanted = () => {
      // Checked again here because the modal waits for other overlays, and the guest may have
      // allowed access or been checked in meanwhile. If so, wasAsked stays false and the question
      // can still come later.
      this.wasAsked = this.canTurnOnCheckIn();
      return this.wasAsked;
    };
    await this.overlays.show(
      loadQuestion(),
      { requestPermission },
      { afterOthers: true, isWanted },
    );
  }

  protected turnOnCheckIn(): Promise<boolean> {
    return this.inFlightCalls.share([], async () => {
      const request = () => this.partyActions.checkInOnArrival(true);
      // The request fails if location is switched off for the whole phone.
      const retryAfterSettings = async () =>
        this.canTurnOnCheckIn() && (await this.device.askToGoToSettings('location')) && request();
      // The first catch handles a failed request by way of the settings. The second covers a
      // failure in that detour, including the repeated request, so callers get false instead of an
      // error. A plain refusal resolves to false and skips both.
      const isAllowed = await request()
        .catch(retryAfterSettings)
        .catch(() => false);
      // Updates the check-in message and the offer at once, without waiting for the app to resume.
      this.hasLocationPermission.set(isAllowed);
      return isAllowed;
    });
  }

  protected async requestNotificationPermission(): Promise<void> {
    // A failed request counts as a refusal, so the page keeps treating notifications as off.
    const permission = await this.pushNotifications
      .requestPushPermissions(true)
      .catch(() => 'denied');
    this.hasNotificationPermission.set(permission === 'granted');
  }

  protected signIn(): void {
    const { phone, firstName, lastName, email, location } = this.party() ?? {};
    // The party of a user who logged out has no contact details.
    if (!phone) return void this.accountService.openGetStartedModal('waitlist');
    // Passes on what the guest entered when joining, so signing up can start from it. A null email
    // becomes undefined, and the stored location is turned into a Restaurant.
    void this.accountService.initiateSignup('waitlist', phone, {
      firstName,
      lastName,
      email: email ?? undefined,
      location: location && new Restaurant(location),
    });
  }
}
