import { Component, inject, input } from '@angular/core';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { UtilitiesService } from '../platform/utilities.service';

/** Lets guests of the installed app pull a page down to refresh it. */
@Component({
  selector: 'app-pull-to-refresh',
  template: `
    @if (isInstalled) {
      @defer {
        <ion-refresher #control slot="fixed" (ionRefresh)="start(control)">
          <ion-refresher-content />
        </ion-refresher>
      }
    }
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
  imports: [IonRefresher, IonRefresherContent],
  host: { slot: 'fixed' },
})
export class PullToRefreshComponent {
  protected readonly isInstalled = inject(UtilitiesService).isMobileAppPlatform();

  /** Reloads the page's data. The spinner stays until the promise settles. */
  readonly refresh = input.required<() => Promise<unknown>>();

  protected async start(control: IonRefresher): Promise<void> {
    try {
      await this.refresh()();
    } finally {
      await control.complete();
    }
  }
}
