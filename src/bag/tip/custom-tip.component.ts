import {
  ChangeDetectorRef,
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { isRejection } from '../../api/failure';
import { ENVIRONMENT } from '../../core/config/environment';
import { StoreHandle } from '../../core/state/root-state';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { UsdDirective } from '../../shared/texts/usd.directive';
import { TipService } from '../tip.service';

const messageStays = 3000;

/** The highest tip, in dollars. */
const highest = 999.99;

/** Selected instead of the index of a preset when the guest enters an amount. */
const other = -1;

@Component({
  selector: 'app-custom-tip',
  templateUrl: './custom-tip.component.html',
  styleUrl: './custom-tip.component.scss',
  imports: [TranslatePipe, UsdDirective],
})
export class CustomTipComponent {
  private readonly tipService = inject(TipService);
  private readonly overlays = inject(OverlayService);
  private readonly changes = inject(ChangeDetectorRef);
  private readonly field = viewChild<ElementRef<HTMLInputElement>>('field');
  private readonly basket = inject(StoreHandle).appState.basket;

  protected readonly other = other;
  protected readonly readsCents = inject(ENVIRONMENT).autoFormatCurrencyInput;
  protected readonly presets = this.tipService.presets;
  /** Stays selected while the guest types, even if the response to an earlier tap arrives. */
  private readonly entersOther = signal(false);
  /** The selected preset. A tap shows at once, and is reverted if the platform rejects it. */
  protected readonly selected = linkedSignal(() =>
    this.entersOther() ? other : (this.tipService.chosen() ?? other),
  );
  protected readonly otherTip = computed(
    () => this.tipService.typed() ?? (this.basket()?.tip ?? 0).toFixed(2),
  );
  /** Some devices clear the selection. The first typed character replaces the old amount anyway. */
  private isUntouched = false;
  protected readonly canApply = computed(() => Number(this.otherTip()) > 0 && !this.busy());
  private readonly busy = signal(false);
  protected readonly outcome = signal<'applied' | 'refused' | undefined>(undefined);

  constructor() {
    inject(DestroyRef).onDestroy(() => this.tipService.typed.set(undefined));
    // Hide a success message after a while. Keep an error until the next try.
    effect((onCleanup) => {
      if (this.outcome() !== 'applied') return;
      const timer = setTimeout(() => this.outcome.set(undefined), messageStays);
      onCleanup(() => clearTimeout(timer));
    });
  }

  protected async choose(index: number): Promise<void> {
    this.entersOther.set(index === other);
    this.selected.set(index);
    this.outcome.set(undefined);
    if (index === other) {
      // Phones only open the keyboard during the tap event.
      this.changes.detectChanges();
      this.field()?.nativeElement.focus();
      return;
    }
    try {
      await this.tipService.setPreset(index);
    } catch (failure) {
      await this.overlays.alertFailure(failure);
    }
  }

  /** Selects the amount, so typing replaces it. */
  protected begin(field: HTMLInputElement): void {
    this.isUntouched = true;
    // Wait, because the tap places the cursor afterwards.
    setTimeout(() => field.select());
  }

  protected readTyped(field: HTMLInputElement, { data }: Event & { data?: string | null }): void {
    const text = this.isUntouched && data ? data : field.value;
    this.isUntouched = false;
    this.outcome.set(undefined);
    field.value = this.readsCents ? centsToDollars(text) : text;
    this.tipService.typed.set(field.value);
  }

  protected async applyOtherTipAmount(event: Event): Promise<void> {
    event.preventDefault();
    if (!this.canApply()) return;
    this.tipService.typed.set(this.otherTip());
    this.outcome.set(undefined);
    this.busy.set(true);
    try {
      await this.tipService.applyTyped();
      this.outcome.set('applied');
    } catch (failure) {
      const isTooHigh = isRejection(failure) && Number(this.otherTip()) > highest;
      if (isTooHigh) this.outcome.set('refused');
      else await this.overlays.alertFailure(failure);
    } finally {
      this.selected.set(other);
      this.busy.set(false);
    }
  }
}

/** Reads digits as cents, so guests don't need to type a decimal point. */
function centsToDollars(text: string): string {
  return (Number(text.replace(/\D/g, '')) / 100).toFixed(2);
}
