import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonRouterOutlet } from '@ionic/angular';

/** The page in which every other page of the app opens. */
@Component({
  selector: 'app-tabs',
  template: `<ion-router-outlet />`,
  imports: [IonRouterOutlet],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TabsComponent {}
