import {
  ChangeDetectionStrategy,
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

/** No restaurant takes a higher tip, in dollars. */
const highest = 999.99;

/** The place behind the presets. */
const other = -1;

/** Lets the guest choose a tip: a preset, none, or any other amount. */
@Component({
  selector: 'app-custom-tip',
  templateUrl: './custom-tip.component.html',
  styleUrl: './custom-tip.component.scss',
  imports: [TranslatePipe, UsdDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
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
  /** An earlier tap may be answered while the guest types. */
  private readonly entersOther = signal(false);
  /** What the bag has; a tap shows at once, and goes back when the platform refuses it. */
  protected readonly selected = linkedSignal(() =>
    this.entersOther() ? other : (this.tipService.chosen() ?? other),
  );
  protected readonly otherTip = computed(
    () => this.tipService.typed() ?? (this.basket()?.tip ?? 0).toFixed(2),
  );
  /** Not every device lets the selection stand. */
  private isUntouched = false;
  protected readonly canApply = computed(() => Number(this.otherTip()) > 0 && !this.busy());
  private readonly busy = signal(false);
  protected readonly outcome = signal<'applied' | 'refused' | undefined>(undefined);

  constructor() {
    inject(DestroyRef).onDestroy(() => this.tipService.typed.set(undefined));
    // Good news goes by itself, a refusal stays until the next try.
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
      // Phones open their keyboard only while the tap is being heard.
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

  /** What is typed first takes the place of what stands there. */
  protected begin(field: HTMLInputElement): void {
    this.isUntouched = true;
    // The tap that has led here places the cursor first.
    setTimeout(() => field.select());
  }

  protected readTyped(field: HTMLInputElement, { data }: Event & { data?: string | null }): void {
    const text = this.isUntouched && data ? data : field.value;
    this.isUntouched = false;
    this.outcome.set(undefined);
    field.value = this.readsCents ? inCents(text) : text;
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

/** Digits are read as cents, so that nobody has to look for the point. */
function inCents(text: string): string {
  return (Number(text.replace(/\D/g, '')) / 100).toFixed(2);
}
