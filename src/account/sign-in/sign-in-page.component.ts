import { Component, computed, inject, linkedSignal, resource } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { filter } from 'rxjs';
import { CmsService } from '../../api/content/cms.service';
import { signInImageUrl } from '../../core/content/cms-image';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { CustomCmsDataDirective } from '../../shared/content/custom-cms-data.directive';
import { SeoService } from '../../shared/document/seo.service';
import { CustomFooterComponent } from '../../shared/footer/custom-footer.component';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { whileOnTop } from '../../shared/shell/page-stack';
import { SignInModals } from '../sign-in-modals.service';
import { SignInProgress } from './sign-in-progress.service';
import type { SignInForm } from './sign-in-state';
import { SignInStepsComponent } from './steps/sign-in-steps.component';
import { ReturnUrl } from './return-url.service';

/** The sign-in as a page, with a URL for each form. */
@Component({
  selector: 'app-sign-in-page',
  templateUrl: './sign-in-page.component.html',
  styleUrl: './sign-in-page.component.scss',
  imports: [CustomCmsDataDirective, CustomFooterComponent, IonContent, SignInStepsComponent],
})
export class SignInPageComponent {
  private readonly router = inject(Router);
  private readonly seoService = inject(SeoService);
  private readonly progress = inject(SignInProgress);
  private readonly signInModals = inject(SignInModals);
  private readonly returnUrl = inject(ReturnUrl);
  private readonly busyScreen = inject(BusyScreen);
  private readonly isMobile = inject(UtilitiesService).isMobilePlatform();

  /** Leaving the page clears the forms and ignores pending responses. */
  protected readonly isOnTop = whileOnTop(() => {
    this.describe();
    const steps = this.router.events
      .pipe(filter((event) => event instanceof NavigationEnd && this.isOnTop()))
      .subscribe(() => this.describe());
    return () => {
      steps.unsubscribe();
      if (this.progress.state() !== 'signed-in') this.progress.reset();
    };
  });
  private readonly cmsService = inject(CmsService);
  private readonly images = resource({ loader: () => this.cmsService.getCMSImages() });
  private readonly form = linkedSignal<SignInForm | undefined, SignInForm>({
    source: this.progress.form,
    computation: (form, earlier) => form ?? earlier?.value ?? 'get-started',
  });
  protected readonly picture = computed(() => {
    if (this.images.isLoading()) return undefined;
    const images = this.images.hasValue() ? this.images.value() : [];
    return signInImageUrl(images, this.form(), this.isMobile);
  });

  /**
   * Finds the child route itself, because the `ActivatedRoute` that Ionic injects has no children.
   */
  private describe(): void {
    let route = this.router.routerState.root;
    while (route.firstChild) route = route.firstChild;
    this.seoService.addSeoData(route);
  }

  protected async showNextForm(): Promise<void> {
    const form = this.progress.form();
    if (form) {
      await this.router.navigate(['/account', form]);
      return;
    }
    await this.signInModals.completeProfile();
    // The page is empty by now, so show the busy screen until the next one has loaded.
    await this.busyScreen.showDuring(() => this.returnUrl.open());
  }

  protected async cancel(): Promise<void> {
    if (this.progress.state() === 'nothing') await this.returnUrl.open();
    else await this.router.navigateByUrl('/account/get-started');
  }
}
