import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { UtilitiesService } from '../platform/utilities.service';

/** Reads a page again when the guest pulls it down. Only the installed app does so. */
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
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PullToRefreshComponent {
  protected readonly isInstalled = inject(UtilitiesService).isMobileAppPlatform();

  /** The page is held down until it has settled. */
  readonly refresh = input.required<() => Promise<unknown>>();

  protected async start(control: IonRefresher): Promise<void> {
    try {
      await this.refresh()();
    } finally {
      await control.complete();
    }
  }
}
