import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { filter, firstValueFrom, timer } from 'rxjs';
import { CuvelCMSService } from '../../api/content/cuvel-cms.service';
import { ContentActions } from '../../api/store-actions/content-actions';
import { CmsContent } from '../../core/content/cms-content';
import { OverlayService } from '../../shared/overlays/overlay.service';

/** Shows the brand's message to its guests when it doesn't interrupt them. */
@Injectable({ providedIn: 'root' })
export class Welcome {
  private readonly router = inject(Router);
  private readonly overlays = inject(OverlayService);
  private readonly cuvelCMSService = inject(CuvelCMSService);
  private readonly contentActions = inject(ContentActions);

  async show(): Promise<void> {
    // Fills the cache, so the message opens immediately and nothing else can open first.
    await this.cuvelCMSService.getCMSModal(CmsContent.MODAL);
    await firstValueFrom(timer(0, 1000).pipe(filter(() => !this.isGuestBusy())));
    await this.contentActions.getWelcomeModal();
  }

  private isGuestBusy(): boolean {
    return (
      this.overlays.isOpen() ||
      /^\/order\/(checkout|confirmation)/.test(this.router.url) ||
      !!document.querySelector(
        '[role=dialog]:not([inert]), :focus:is(input, textarea, select, iframe)',
      )
    );
  }
}
