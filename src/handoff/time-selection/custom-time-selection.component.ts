import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { isRejection, readFailure } from '../../api/failure';
import { loadGroupOrdering } from '../../bag/lazy-loaders';
import { orderVolumeOf } from '../../core/basket/order-volume';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';
import { dayInWords, estimateLabel } from '../../core/order/ready-time';
import { TrackingEventType } from '../../core/state/local-app-state/tracking-event-type';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import type { Dayjs } from '../../core/time/dayjs';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { checkStoreIsOpen } from '../opening-hours';
import { OrderTime, OrderTimeService } from '../order-time.service';
import { DropdownDate, getAcceptableOrderDates, isAsapAvailable } from '../order-times';
import { SharedComponentService } from '../shared-component.service';
import { CustomCheckboxCardBoxComponent } from './custom-checkbox-card-box.component';

const suggested = 6;

/** Lets the guest choose the order time: ASAP or one of the available times. */
@Component({
  selector: 'app-custom-time-selection',
  templateUrl: './custom-time-selection.component.html',
  styleUrl: './custom-time-selection.component.scss',
  imports: [CustomCheckboxCardBoxComponent, SvgIconComponent, TranslatePipe],
})
export class CustomTimeSelectionComponent {
  private readonly overlays = inject(OverlayService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly orderTimes = inject(OrderTimeService);
  private readonly modals = inject(SharedComponentService);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly store = inject(StoreHandle);
  private readonly groupOrdering = lazy(loadGroupOrdering);

  /** Explains why the guest has to choose again. */
  readonly errMessage = input<string | null>(null);
  readonly insideStandaloneModal = input(false);
  readonly groupOrderChecked = input(false);
  readonly offersGroupOrder = input(true);

  protected readonly estimateLabel = estimateLabel;
  private readonly isPersonalDevice = inject(UtilitiesService).isPersonalDevice();
  protected readonly canSelectFutureDay = inject(ENVIRONMENT).canSelectFutureDay;
  protected readonly basket = this.store.appState.basket;
  private readonly restaurant = computed(() => this.basket()?.restaurant);

  protected readonly user = this.store.appState.authentication;
  protected readonly allowGroupOrdering = this.store.localAppState.cmsGroupOrdering;
  private readonly groupOrder = this.store.localAppState.groupOrder;
  protected readonly canBecomeGroupOrder = computed(
    () =>
      this.offersGroupOrder() &&
      this.isPersonalDevice &&
      !this.groupOrder() &&
      !!this.restaurant()?.supportsgrouporders,
  );
  protected readonly wantsGroupOrder = linkedSignal(this.groupOrderChecked);

  /** The platform's message if it rejected ASAP. A changed basket may try again. */
  private readonly asapRejection = linkedSignal({
    source: this.basket,
    computation: (): string | undefined => undefined,
  });
  private readonly failure = signal<string | undefined>(undefined);

  protected readonly asapIsAvailable = computed(() => {
    const basket = this.basket();
    const { orderVolumeErrorMoment, rejectedOrderVolume } = this.store.appState;
    const isRejected = orderVolumeOf(basket) === rejectedOrderVolume();
    const busyUntil = isRejected ? orderVolumeErrorMoment() : undefined;
    return (
      !!basket &&
      !this.asapRejection() &&
      isAsapAvailable(this.restaurant(), basket, basket.getCurrentTime(), busyUntil)
    );
  });

  protected readonly laterIsAvailable = computed(() => {
    const restaurant = this.restaurant();
    return (
      !!restaurant?.supportsonlineordering && restaurant.supportedtimemodes.includes('advance')
    );
  });

  protected readonly dropdownDates = computed(() => {
    const [basket, restaurant] = [this.basket(), this.restaurant()];
    if (!basket || !restaurant) return [];
    const dates = getAcceptableOrderDates(restaurant, basket, basket.getCurrentTime());
    return this.canSelectFutureDay ? dates : dates.slice(0, 1);
  });

  /**
   * The chosen time. Only the guest changes it: if ASAP is rejected or no longer available, we
   * don't select another time for them.
   */
  private readonly choice = linkedSignal<OrderTime | undefined, OrderTime | undefined>({
    source: () => this.timeOfBag(),
    computation: (timeOfBag, previous) => previous?.value ?? timeOfBag,
  });
  private isChosenHere = false;

  protected readonly asapChecked = computed(
    () => this.choice() === 'ASAP' && this.asapIsAvailable(),
  );
  private readonly laterTime = computed(() => {
    const choice = this.choice();
    return choice === 'ASAP' ? undefined : choice;
  });
  protected readonly day = computed(() => {
    const dates = this.dropdownDates();
    return dayOf(this.laterTime(), dates) ?? dates[0];
  });
  protected readonly time = computed(() => {
    const wanted = this.laterTime();
    return wanted && this.day()?.times.find((slot) => slot.isSame(wanted, 'minute'));
  });

  /** Only times of today, because they are shown without a date. */
  protected readonly suggestions = computed(() => {
    const [day, now] = [this.day(), this.basket()?.getCurrentTime()];
    return day?.day.isSame(now, 'day') ? day.times.slice(0, suggested) : [];
  });
  /** Whether the lists for day and time are open. They never close by themselves. */
  protected readonly showScheduleAhead = linkedSignal<boolean, boolean>({
    source: () => this.isFurtherAhead(),
    computation: (isFurtherAhead, previous) => previous?.value ?? isFurtherAhead,
  });

  readonly isValid = computed(
    () => this.asapChecked() || (this.laterIsAvailable() && !!this.time()),
  );

  protected readonly notices = computed(() =>
    [this.openingNotice(), this.errMessage(), this.asapRejection(), this.failure()].filter(
      (notice) => !!notice,
    ),
  );

  /** Returns the bag's order time, or the first available one if that isn't possible. */
  private timeOfBag(): OrderTime | undefined {
    const basket = this.basket();
    if (!basket?.restaurant) return undefined;
    if (basket.inASAPMode() && this.asapIsAvailable()) return 'ASAP';
    const dates = this.dropdownDates();
    return dayOf(basket.timewanted, dates) ? basket.timewanted! : dates[0]?.times[0];
  }

  private openingNotice(): string | null {
    const [basket, first] = [this.basket(), this.dropdownDates()[0]?.times[0]];
    const now = basket?.getCurrentTime();
    if (!first || !now || checkStoreIsOpen(this.restaurant(), basket, now)) return null;
    const start = translate('Common.Labels.online_ordering_starts_at');
    return `${start} ${first.format('h:mm A')} ${dayInWords(first, now, '[on] dddd')}`;
  }

  private isFurtherAhead(): boolean {
    const day = this.day();
    const time = this.laterTime() ? this.time() : day?.times[0];
    return !!day && !(time && this.suggestions().includes(time));
  }

  protected chooseAsap(): void {
    this.choose('ASAP');
    this.showScheduleAhead.set(this.isFurtherAhead());
  }

  protected chooseLater(time = this.time() ?? this.day()?.times[0]): void {
    this.choose(time);
  }

  /**
   * Keeps the time if the guest has chosen it and the new day has it. The first time of a day may
   * only have been preselected.
   */
  protected chooseDay(date: DropdownDate | undefined): void {
    const time = this.time();
    const isPreselected = time === this.day()?.times[0];
    const sameTime = date?.times.find((slot) => slot.format('H:mm') === time?.format('H:mm'));
    this.chooseLater((!isPreselected && sameTime) || date?.times[0]);
  }

  private choose(time: OrderTime | undefined): void {
    this.choice.set(time);
    this.isChosenHere = true;
  }

  protected scheduleAhead(): void {
    this.chooseLater();
    this.showScheduleAhead.set(true);
  }

  /**
   * Saves the chosen time in the basket, and returns whether this worked. If not, the guest has
   * seen the error or decided to keep the old time.
   */
  async saveTimeChange(): Promise<boolean> {
    const time = this.asapChecked() ? 'ASAP' : this.time();
    if (!time) return false;
    this.failure.set(undefined);
    try {
      if (!(await this.busyScreen.showDuring(() => this.orderTimes.save(time)))) {
        this.choice.set(this.timeOfBag());
        return false;
      }
    } catch (failure) {
      const { message } = readFailure(failure);
      if (!isRejection(failure)) this.failure.set(message);
      else if (time === 'ASAP') this.asapRejection.set(message);
      else await this.overlays.alertFailure(message, 'Common.Labels.Alert');
      return false;
    }
    if (this.wantsGroupOrder()) {
      void this.startGroupOrder();
    } else if (this.isChosenHere) {
      const details = { basket: this.basket() };
      this.localAppStateActions.setTrackingEvent({ type: TrackingEventType.OrderUpdate, details });
    }
    return true;
  }

  /**
   * Starts the group order once this modal has closed. If the guest doesn't sign in, opens the
   * modal again.
   */
  private async startGroupOrder(): Promise<void> {
    try {
      if (await (await this.groupOrdering()).start()) return;
      await this.modals.showTimeModeSelection({
        insideStandaloneModal: this.insideStandaloneModal(),
        hideHandOffSelection: true,
        showChangeLink: true,
        groupOrderChecked: true,
      });
    } catch (failure) {
      await this.overlays.alertFailure(failure);
    }
  }
}

function dayOf(time: Dayjs | null | undefined, dates: DropdownDate[]): DropdownDate | undefined {
  return time ? dates.find(({ day }) => day.isSame(time, 'day')) : undefined;
}
