import { DatePipe } from '@angular/common';
import {
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { Router } from '@angular/router';
import type { Offer } from '../../bag/offer';
import { OffersService } from '../../bag/offers.service';
import { isInvited } from '../../core/group-order/group-order';
import { StoreHandle } from '../../core/state/root-state';
import { GenericModalComponent } from '../../shared/overlays/generic-modal.component';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { plainMarkup } from './plain-markup';

/** An offer's details, with a barcode for the restaurant and a button to apply it to the bag. */
@Component({
  selector: 'app-offers-modal',
  templateUrl: './offers-modal.component.html',
  styleUrl: './offers-modal.component.scss',
  imports: [DatePipe, GenericModalComponent, TranslatePipe],
})
export class OffersModalComponent {
  private readonly offersService = inject(OffersService);
  private readonly overlays = inject(OverlayService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly router = inject(Router);
  private readonly sanitizer = inject(DomSanitizer);

  readonly offer = input.required<Offer>();
  readonly isMobile = input(false);
  readonly close = input.required<() => void>();

  private readonly store = inject(StoreHandle);
  protected readonly basket = this.store.appState.basket;
  protected readonly isInvited = isInvited(this.store.getValue());
  protected readonly description = computed(() => this.safe(this.offer().offer_description));
  protected readonly terms = computed(() => this.safe(this.offer().offer_terms_and_conditions));
  protected readonly picture = computed(() =>
    this.isMobile() ? this.offer().offer_mobile_thumb_url : this.offer().offer_web_thumb_url,
  );
  protected readonly showTerms = signal(false);
  protected readonly showBarcode = signal(false);
  private readonly barcode = viewChild<ElementRef<SVGSVGElement>>('barcode');

  constructor() {
    effect(() => {
      const element = this.barcode()?.nativeElement;
      if (element) void this.drawBarcode(element, this.offer().credential_identifier);
    });
  }

  private async drawBarcode(element: SVGSVGElement, code: string): Promise<void> {
    try {
      const { default: JsBarcode } = await import('jsbarcode');
      JsBarcode(element, code, { format: 'CODE128', fontOptions: 'bold', textMargin: 0 });
    } catch (failure) {
      // Brings back the button, so that the guest can try again. `ChunkLoadErrors` shows the error.
      this.showBarcode.set(false);
      throw failure;
    }
  }

  protected async startOrder(): Promise<void> {
    this.close()();
    await this.router.navigateByUrl('/order');
  }

  /** Applies the offer to the bag, or removes it if it's already applied. */
  protected async toggleOnBag(): Promise<void> {
    try {
      const offer = this.offer();
      if (this.basket()?.coupon?.couponcode === offer.credential_identifier) {
        await this.busyScreen.showDuring(() => this.offersService.removeOffer());
      } else {
        const applied = await this.busyScreen.showDuring(() =>
          this.offersService.applyOffer(offer),
        );
        this.close()();
        if (applied) await this.router.navigateByUrl('/menu');
      }
    } catch (failure) {
      await this.overlays.alertFailure(failure);
    }
  }

  private safe(markup = '') {
    return this.sanitizer.bypassSecurityTrustHtml(plainMarkup(markup));
  }
}
