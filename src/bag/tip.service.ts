import { computed, inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { concatMap, distinctUntilChanged, filter } from 'rxjs';
import { CuvelCMSService } from '../api/content/cuvel-cms.service';
import { DiscountActions } from '../api/store-actions/discount-actions';
import type { Basket } from '../core/basket/basket';
import { ENVIRONMENT } from '../core/config/environment';
import { LoggerService } from '../core/logger/logger.service';
import { toUSD } from '../core/money/money';
import { TipPreset } from '../core/payment/tip-preset';
import { setTipPreset } from '../core/state/app-state/app-state.actions';
import { AppStateSelectors } from '../core/state/app-state/app-state.selectors';
import { StoreHandle } from '../core/state/root-state';
import { BagChanges } from './bag-changes';
import { GroupOrdering } from './group-ordering.service';

const logger = new LoggerService('TipService');

/** Keeps the tip in line with the guest's choice while the bag changes. */
@Injectable({ providedIn: 'root' })
export class TipService {
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly discountActions = inject(DiscountActions);
  private readonly contentService = inject(CuvelCMSService);
  private readonly changes = inject(BagChanges);
  private readonly groupOrdering = inject(GroupOrdering);
  private readonly baskets = inject(AppStateSelectors).basket;
  private readonly basket = toSignal(this.baskets);
  private readonly tipPreset = this.store.appState.tipPreset;
  private readonly percents = signal(this.environment.tipAmountPercents);
  /** Of the bag that was followed last. */
  private subtotal?: number;
  /** Another amount as the guest types it, until the bag has it. */
  readonly typed = signal<string | undefined>(undefined);

  /** The restaurant has to take tips, and this order, too. */
  readonly takesTip = computed(() => {
    const basket = this.basket();
    return !!basket?.allowstip && basket.restaurant?.supportstip !== false;
  });
  /**
   * What guests can choose from, with what it comes to now: dollars for small orders, else percentages,
   * and always no tip.
   */
  readonly presets = computed(() => {
    const subtotal = this.basket()?.subtotal ?? 0;
    const presets = this.usesDollars(subtotal)
      ? this.environment.tipAmountDollars.map((value) => new TipPreset({ value }))
      : this.percents().map((key) => new TipPreset({ key, value: shareOf(subtotal, key) }));
    return presets.some(isNoTip) ? presets : [...presets, new TipPreset({ key: 0, value: 0 })];
  });

  /** The place of the guest's choice among the presets; nothing for what is not among them. */
  readonly chosen = computed(() => {
    const chosen = this.tipPreset() ?? { key: 0, value: this.basket()?.tip ?? 0 };
    const index = this.presets().findIndex((preset) => isSame(preset, chosen));
    return index < 0 ? undefined : index;
  });

  constructor() {
    this.baskets
      .pipe(
        filter((basket) => basket !== undefined),
        distinctUntilChanged((before, basket) => !concernsTip(before, basket)),
        concatMap(() => this.follow().catch((failure) => logger.error('tip: ', failure))),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  /** The percentage among those to choose from that comes to this tip, if there is one. */
  percentOf({ tip, subtotal }: { tip: number; subtotal: number }): number | undefined {
    return this.percents().find((key) => key && shareOf(subtotal, key) === tip);
  }

  setTip(amount: number): Promise<void> {
    return this.apply(undefined, toUSD(amount), false);
  }

  async applyTyped(): Promise<void> {
    const typed = this.typed();
    if (typed === undefined || isNaN(Number(typed))) return;
    await this.setTip(Number(typed));
    this.typed.set(undefined);
  }

  setPreset(index: number): Promise<void> {
    this.typed.set(undefined);
    return this.applyPreset(this.presets()[index], false);
  }

  applyDefaultTip(): Promise<void> {
    return this.applyPreset(this.presets()[this.environment.tipIndexDefault], true);
  }

  private async follow(): Promise<void> {
    const { basket, userTip, tipPreset } = this.store.getValue().appState;
    // Who pays says what is tipped: in a group order the host.
    if (!basket || this.groupOrdering.isParticipant()) return;
    const isOtherList = this.changesList(basket);
    this.subtotal = basket.subtotal;
    if (basket.tip && basket.isEmpty()) {
      await this.setTip(0);
      return;
    }
    if (!this.takesTip()) return;
    if (this.environment.supportsDynamicCMSTips) await this.readPercents(basket);

    const isReset = isOtherList && this.environment.tipResetOnThresholdChange;
    // A tip that came with the basket stays; a default that could not be set is tried again.
    if (isReset || (!userTip && (tipPreset || !basket.tip))) await this.applyDefaultTip();
    else if (tipPreset && basket.tip !== this.amountOf(tipPreset))
      await this.applyPreset(tipPreset);
  }

  private applyPreset(preset?: TipPreset, isDefault?: boolean): Promise<void> {
    return this.apply(preset, this.amountOf(preset), isDefault);
  }

  /** Percentages follow the order, also where it has other presets by now. */
  private amountOf({ key, value }: Partial<TipPreset> = {}): number {
    return key ? shareOf(this.basket()?.subtotal ?? 0, key) : (value ?? 0);
  }

  /** Fails with the choice as it was: what is shown as chosen is what the basket has. */
  private async apply(
    preset: TipPreset | undefined,
    amount: number,
    isDefault?: boolean,
  ): Promise<void> {
    const { tipPreset } = this.store.getValue().appState;
    try {
      await this.changes.during(this.discountActions.applyTip(preset, amount, isDefault));
    } catch (failure) {
      // The guest may have chosen again meanwhile.
      if (this.store.getValue().appState.tipPreset === preset) {
        this.store.dispatch(setTipPreset(tipPreset));
      }
      throw failure;
    }
  }

  /** Whether what was chosen names another tip by now; a bag that was empty begins anew. */
  private changesList({ subtotal }: Basket): boolean {
    const before = this.subtotal;
    if (before === undefined || !this.environment.tipThresholdEnabled) return false;
    const isFilled = before === 0 && subtotal > 0;
    return isFilled || this.usesDollars(before) !== this.usesDollars(subtotal);
  }

  private usesDollars(subtotal: number): boolean {
    const { tipThresholdEnabled, tipThreshold } = this.environment;
    return !tipThresholdEnabled || subtotal < tipThreshold;
  }

  /** Restaurants can have percentages of their own; without an answer the last ones stay. */
  private async readPercents(basket: Basket): Promise<void> {
    try {
      const { success, data } = await this.contentService.getCMSVendorTips(basket.vendorid);
      const options = basket.isDelivery() ? data?.delivery : data?.pickup;
      if (success && options?.length) this.percents.set(options.map(({ key }) => Number(key)));
    } catch (failure) {
      logger.error('percentages: ', failure);
    }
  }
}

function shareOf(subtotal: number, percent: number): number {
  return toUSD((subtotal * percent) / 100);
}

function isSame(one: TipPreset, other: Pick<TipPreset, 'key' | 'value'>): boolean {
  return one.key || other.key ? one.key === other.key : one.value === other.value;
}

/** A percentage is a tip, also while the bag is empty and it comes to nothing. */
function isNoTip({ key, value }: TipPreset): boolean {
  return !key && !value;
}

/** A change of the tip itself must not set off another one. */
function concernsTip(before: Basket, basket: Basket): boolean {
  return (
    before.id !== basket.id ||
    before.subtotal !== basket.subtotal ||
    before.deliverymode !== basket.deliverymode ||
    before.allowstip !== basket.allowstip
  );
}
