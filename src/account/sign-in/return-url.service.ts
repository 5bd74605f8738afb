import { inject, Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { setRedirect } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { AREA_SERVICES } from '../../shared/area-services';

const pageOfThisApp = /^\/(?!\/|(account|oauth)\b)/;

/** Returns from the sign-in pages to the page where the guest came from. */
@Injectable({ providedIn: 'root' })
export class ReturnUrl {
  private readonly store = inject(StoreHandle);
  private readonly navController = inject(NavController);
  private readonly areaServices = inject(AREA_SERVICES);

  get url(): string {
    const { redirect } = this.store.getValue().appState;
    return redirect && pageOfThisApp.test(redirect) ? redirect : '/';
  }

  async open(): Promise<void> {
    const { url } = this;
    this.store.dispatch(setRedirect());
    await this.navController.navigateBack(url, {
      replaceUrl: true,
      // Redirecting guards pass on `info`, but not `state`.
      info: { isRedirected: true },
    });
    if (this.store.getValue().localAppState.isGroupOrderChecked) void this.resumeGroupOrder();
  }

  private async resumeGroupOrder(): Promise<void> {
    const groupOrdering = await this.areaServices.groupOrdering();
    await groupOrdering.resume();
  }
}
