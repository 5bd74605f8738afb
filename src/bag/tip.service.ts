import { computed, inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { concatMap, distinctUntilChanged, filter } from 'rxjs';
import { CuvelCMSService } from '../api/content/cuvel-cms.service';
import { DiscountActions } from '../api/store-actions/discount-actions';
import type { Basket } from '../core/basket/basket';
import { ENVIRONMENT } from '../core/config/environment';
import { LoggerService } from '../core/logger/logger.service';
import { toUSD } from '../core/money/money';
import { findPercent, shareOf, TipPreset } from '../core/payment/tip-preset';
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
  /** The subtotal for which the tip was last updated. */
  private subtotal?: number;
  /** A custom amount that isn't applied yet. */
  readonly typed = signal<string | undefined>(undefined);

  /** Whether both the restaurant and this order accept tips. */
  readonly takesTip = computed(() => {
    const basket = this.basket();
    return !!basket?.allowstip && basket.restaurant?.supportstip !== false;
  });
  /**
   * The presets with their current amounts: dollars for small orders, otherwise percentages. Always
   * includes "no tip".
   */
  readonly presets = computed(() => {
    const subtotal = this.basket()?.subtotal ?? 0;
    const presets = this.usesDollars(subtotal)
      ? this.environment.tipAmountDollars.map((value) => new TipPreset({ value }))
      : this.percents().map((key) => new TipPreset({ key, value: shareOf(subtotal, key) }));
    return presets.some(isNoTip) ? presets : [...presets, new TipPreset({ key: 0, value: 0 })];
  });

  /** The index of the chosen preset. Undefined for a custom amount. */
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
        concatMap(() => this.updateTip().catch((failure) => logger.error('tip: ', failure))),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  /** Returns the preset percentage that equals this tip, if there is one. */
  percentOf(order: { tip: number; subtotal: number }): number | undefined {
    return findPercent(this.percents(), order);
  }

  setTip(amount: number): Promise<void> {
    return this.apply(undefined, toUSD(amount), false);
  }

  /** Ignores an empty field and $0, because "No tip" has its own button. */
  async applyTyped(): Promise<void> {
    const typed = this.typed();
    if (!(Number(typed) > 0)) return;
    await this.setTip(Number(typed));
    // Keep what the guest has typed since.
    if (this.typed() === typed) this.typed.set(undefined);
  }

  setPreset(index: number): Promise<void> {
    this.typed.set(undefined);
    return this.applyPreset(this.presets()[index], false);
  }

  applyDefaultTip(): Promise<void> {
    return this.applyPreset(this.presets()[this.environment.tipIndexDefault], true);
  }

  private async updateTip(): Promise<void> {
    const { basket, userTip, tipPreset } = this.store.getValue().appState;
    // In a group order, only the host sets the tip.
    if (!basket || this.groupOrdering.isParticipant()) return;
    const isOtherList = this.hasOtherPresets(basket);
    this.subtotal = basket.subtotal;
    if (basket.tip && basket.isEmpty()) {
      // A percentage that the guest chose also applies to the next product.
      await (userTip && tipPreset?.key ? this.applyPreset(tipPreset) : this.setTip(0));
      return;
    }
    if (!this.takesTip()) return;
    if (this.environment.supportsDynamicCMSTips) await this.loadPercents(basket);

    const isReset = isOtherList && this.environment.tipResetOnThresholdChange;
    // Keep a tip that came with the basket. Retry a default that couldn't be set.
    if (isReset || (!userTip && (tipPreset || !basket.tip))) await this.applyDefaultTip();
    else if (tipPreset && basket.tip !== this.amountOf(tipPreset))
      await this.applyPreset(tipPreset);
  }

  private applyPreset(preset?: TipPreset, isDefault?: boolean): Promise<void> {
    return this.apply(preset, this.amountOf(preset), isDefault);
  }

  /** A percentage applies to the current subtotal, even if the presets have changed since. */
  private amountOf({ key, value }: Partial<TipPreset> = {}): number {
    return key ? shareOf(this.basket()?.subtotal ?? 0, key) : (value ?? 0);
  }

  /** Sets the tip. If that fails, restores the old choice and throws. */
  private async apply(
    preset: TipPreset | undefined,
    amount: number,
    isDefault?: boolean,
  ): Promise<void> {
    const { tipPreset } = this.store.getValue().appState;
    try {
      await this.changes.during(this.discountActions.applyTip(preset, amount, isDefault));
    } catch (failure) {
      // Don't overwrite a newer choice.
      if (this.store.getValue().appState.tipPreset === preset) {
        this.store.dispatch(setTipPreset(tipPreset));
      }
      throw failure;
    }
  }

  /**
   * Whether the order crossed the threshold between dollars and percentages, or was empty before.
   */
  private hasOtherPresets({ subtotal }: Basket): boolean {
    const before = this.subtotal;
    if (before === undefined || !this.environment.tipThresholdEnabled) return false;
    const isFilled = before === 0 && subtotal > 0;
    return isFilled || this.usesDollars(before) !== this.usesDollars(subtotal);
  }

  private usesDollars(subtotal: number): boolean {
    const { tipThresholdEnabled, tipThreshold } = this.environment;
    return !tipThresholdEnabled || subtotal < tipThreshold;
  }

  /** Loads the restaurant's own percentages. If that fails, keeps the old ones. */
  private async loadPercents(basket: Basket): Promise<void> {
    try {
      const { success, data } = await this.contentService.getCMSVendorTips(basket.vendorid);
      const options = basket.isDelivery() ? data?.delivery : data?.pickup;
      if (success && options?.length) this.percents.set(options.map(({ key }) => Number(key)));
    } catch (failure) {
      logger.error('percentages: ', failure);
    }
  }
}

function isSame(one: TipPreset, other: Pick<TipPreset, 'key' | 'value'>): boolean {
  return one.key || other.key ? one.key === other.key : one.value === other.value;
}

/** A percentage counts as a tip even if it is $0 because the bag is empty. */
function isNoTip({ key, value }: TipPreset): boolean {
  return !key && !value;
}

/** Leaves out the tip itself, because its change would trigger another update. */
function concernsTip(before: Basket, basket: Basket): boolean {
  return (
    before.id !== basket.id ||
    before.subtotal !== basket.subtotal ||
    before.deliverymode !== basket.deliverymode ||
    before.allowstip !== basket.allowstip
  );
}
