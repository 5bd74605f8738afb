import { Component, inject, resource } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { CuvelLocationService } from '../../api/locations/cuvel-location.service';
import { FavoriteActions } from '../../api/store-actions/favorite-actions';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { StoreHandle } from '../../core/state/root-state';
import { TryAgainComponent } from '../../shared/busy/try-again.component';
import { describePage } from '../../shared/document/describe-page';
import { effectOnTop, whileOnTop } from '../../shared/shell/page-stack';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { ReturnUrl } from '../sign-in/return-url.service';
import { CustomCompleteProfileComponent } from './custom-complete-profile.component';

/** Shows `CustomCompleteProfileComponent` as a page. */
@Component({
  selector: 'app-complete-profile-page',
  template: `
    <ion-content>
      <h1 class="visually-hidden">{{ 'Account.complete_profile' | translate }}</h1>
      <div class="page">
        @if (favorite.error()) {
          <app-try-again
            class="card unread"
            message="Account.not_loaded"
            [busy]="favorite.isLoading()"
            (again)="favorite.reload()"
          />
        } @else if (favorite.hasValue()) {
          <app-custom-complete-profile
            class="card"
            [location]="favorite.value() ?? undefined"
            [close]="close"
          />
        }
      </div>
    </ion-content>
  `,
  styleUrl: '../sign-in/sign-in-page.component.scss',
  styles: `
    .page {
      background-image: url('/assets/images/default/signup-bg.jpg');
    }

    .card {
      padding: var(--space-xs) 0;
    }

    .card.unread {
      padding: var(--space-xl) var(--space-standard);
      align-content: start;
    }
  `,
  imports: [CustomCompleteProfileComponent, IonContent, TranslatePipe, TryAgainComponent],
})
export class CompleteProfilePageComponent {
  private readonly store = inject(StoreHandle);
  private readonly returnUrl = inject(ReturnUrl);
  private readonly favoriteActions = inject(FavoriteActions);
  private readonly locationService = inject(CuvelLocationService);

  /** The saved favorite, so that the page doesn't ask for it again. */
  protected readonly favorite = resource({ loader: () => this.findFavorite() });

  private readonly isOnTop = whileOnTop(() => undefined);
  protected readonly close = () => void (this.isOnTop() && this.returnUrl.open());

  constructor() {
    describePage();
    const router = inject(Router);
    // Ionic finds pages by the path of their route, and the sign-in page has the same one. Without
    // `replaceUrl`, this page would stay in the stack, and "Log In" would open it again.
    const leave = () => router.navigateByUrl('/', { replaceUrl: true });
    effectOnTop(() => {
      if (!this.store.appState.authentication()) void leave();
    });
  }

  private async findFavorite(): Promise<Restaurant | null> {
    const { authentication } = this.store.getValue().appState;
    const reference = authentication?.favouriteLocationExtrefs;
    if (reference) return (await this.locationService.location(reference)) ?? null;
    const { payload } = await this.favoriteActions.getUserFavoriteLocations();
    return payload?.at(-1) ?? null;
  }
}
