import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { isRefusal, readFailure } from '../../api/failure';
import { SvgIconComponent } from '../../app/icon/svg-icon.component';
import { OverlayService } from '../../app/overlays/overlay.service';
import { LocalAppStateActions } from '../../app/state/local-app-state-actions';
import { escapeHtml } from '../../app/texts/escape-html';
import { TranslatePipe } from '../../app/texts/translate.pipe';
import type { Basket } from '../../core/basket/basket';
import { ENVIRONMENT } from '../../core/config/environment';
import { AppStateSelectors } from '../../core/state/app-state/app-state.selectors';
import { TrackingEventType } from '../../core/state/local-app-state/tracking-event-type';
import { translate } from '../../core/texts/translate';
import type { Dayjs } from '../../core/time/dayjs';
import { AvailabilityService } from '../availability.service';
import { checkStoreIsOpen } from '../opening-hours';
import { OrderTimeService } from '../order-time.service';
import {
  DropdownDate,
  generateASAPTimeLabel,
  getAcceptableOrderDates,
  isAsapAvailable,
} from '../order-times';
import { CustomCheckboxCardBoxComponent } from './custom-checkbox-card-box.component';
import { namesIn } from './named-items';

const suggested = 6;

/** Lets the guest choose when to have the food: as soon as possible, or at a free time. */
@Component({
  selector: 'app-custom-time-selection',
  templateUrl: './custom-time-selection.component.html',
  styleUrl: './custom-time-selection.component.scss',
  imports: [CustomCheckboxCardBoxComponent, SvgIconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomTimeSelectionComponent {
  private readonly overlays = inject(OverlayService);
  private readonly orderTimes = inject(OrderTimeService);
  private readonly availabilityService = inject(AvailabilityService);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly selectors = inject(AppStateSelectors);

  /** Why the guest has to choose again. */
  readonly errMessage = input<string | null>(null);

  protected readonly generateASAPTimeLabel = generateASAPTimeLabel;
  protected readonly canSelectFutureDay = inject(ENVIRONMENT).canSelectFutureDay;
  protected readonly basket = toSignal(this.selectors.basket);
  private readonly orderVolumeErrorMoment = toSignal(this.selectors.orderVolumeErrorMoment);
  private readonly restaurant = computed(() => this.basket()?.restaurant);

  /** The platform has just turned down "as soon as possible" for this basket. */
  private readonly asapRefused = linkedSignal({ source: this.basket, computation: () => false });
  private readonly asapFailure = linkedSignal({
    source: this.basket,
    computation: (): string | null => null,
  });

  protected readonly asapIsAvailable = computed(() => {
    const basket = this.basket();
    const busyUntil = this.orderVolumeErrorMoment();
    return (
      !!basket &&
      !this.asapRefused() &&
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
    return basket && restaurant
      ? getAcceptableOrderDates(restaurant, basket, basket.getCurrentTime())
      : [];
  });

  /** What the basket has, else the first free time. */
  private readonly preselected = computed(() => preselect(this.dropdownDates(), this.basket()));

  protected readonly asapChecked = linkedSignal(
    () => this.asapIsAvailable() && !!this.basket()?.inASAPMode(),
  );
  protected readonly day = linkedSignal(() => this.preselected().day);
  protected readonly time = linkedSignal(() => this.preselected().time);
  protected readonly showScheduleAhead = linkedSignal(() => this.preselected().isFurtherAhead);
  protected readonly suggestions = computed(() => this.day()?.times.slice(0, suggested) ?? []);
  private changedByGuest = false;

  readonly isValid = computed(() =>
    this.asapChecked() ? this.asapIsAvailable() : this.laterIsAvailable() && !!this.time(),
  );

  protected readonly notices = computed(() =>
    [this.openingNotice(), this.errMessage(), this.asapFailure()].filter((notice) => !!notice),
  );

  private openingNotice(): string | null {
    const [basket, first] = [this.basket(), this.dropdownDates()[0]?.times[0]];
    const now = basket?.getCurrentTime();
    if (!first || !now || checkStoreIsOpen(this.restaurant(), basket, now)) return null;
    const start = translate('Common.Labels.online_ordering_starts_at');
    return `${start} ${first.format('h:mm A')} ${dayInWords(first, now)}`;
  }

  protected chooseAsap(): void {
    this.changedByGuest = true;
    this.asapChecked.set(true);
    this.showScheduleAhead.set(false);
    this.chooseFirstTimeOf(this.dropdownDates()[0]);
  }

  protected chooseLater(): void {
    this.changedByGuest = true;
    this.asapChecked.set(false);
  }

  protected chooseTime(time: Dayjs): void {
    this.chooseLater();
    this.time.set(time);
  }

  protected chooseDay(day: DropdownDate): void {
    this.chooseLater();
    this.chooseFirstTimeOf(day);
  }

  private chooseFirstTimeOf(day: DropdownDate | undefined): void {
    this.day.set(day);
    this.time.set(day?.times[0]);
  }

  protected scheduleAhead(): void {
    this.chooseLater();
    this.showScheduleAhead.set(true);
  }

  /** Writes the choice into the basket and answers whether it stands there; if not, the guest knows why. */
  async saveTimeChange(): Promise<boolean> {
    const time = this.asapChecked() ? 'ASAP' : this.time();
    if (!time) return false;
    try {
      await this.orderTimes.save(time);
    } catch (failure) {
      const { message } = readFailure(failure);
      if (time !== 'ASAP') await this.tellRefusal(message);
      else {
        this.asapFailure.set(message);
        this.asapRefused.set(isRefusal(failure));
      }
      return false;
    }
    if (this.changedByGuest) {
      const details = { basket: this.basket() };
      this.localAppStateActions.setTrackingEvent({ type: TrackingEventType.OrderUpdate, details });
    }
    return true;
  }

  /** A refusal can name items that are not to be had at that time; they leave the bag. */
  private async tellRefusal(message: string): Promise<void> {
    await this.overlays.ask({
      title: 'Alert',
      description: escapeHtml(message),
      okButtonText: 'Common.Labels.Okay',
    });
    const lines = this.basket()?.products ?? [];
    const named = namesIn(
      message,
      lines.map(({ name }) => name),
    );
    await this.availabilityService.removeItems(lines.filter(({ name }) => named.includes(name)));
  }
}

function preselect(days: DropdownDate[], basket: Basket | undefined) {
  const wanted = basket?.timewanted;
  const wantedDay = wanted && days.find(({ day }) => day.isSame(wanted, 'day'));
  const day = wantedDay ?? days[0];
  const time = wantedDay ? day?.times.find((slot) => slot.isSame(wanted, 'minute')) : day?.times[0];
  const isSuggested = !!time && !!day?.times.slice(0, suggested).includes(time);
  const isToday = !!basket && !!day?.day.isSame(basket.getCurrentTime(), 'day');
  return { day, time, isFurtherAhead: !!day && !(isToday && isSuggested) };
}

function dayInWords(time: Dayjs, now: Dayjs): string {
  if (time.isSame(now, 'day')) return 'today';
  return time.isSame(now.add(1, 'day'), 'day') ? 'tomorrow' : `on ${time.format('dddd')}`;
}
