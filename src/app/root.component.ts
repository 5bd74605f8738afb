import { ChangeDetectionStrategy, Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { IonApp } from '@ionic/angular';
import { ToastsComponent } from './toasts/toasts.component';

@Component({
  selector: 'app-root',
  template: '<ion-app><router-outlet /><app-toasts /></ion-app>',
  imports: [IonApp, RouterOutlet, ToastsComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RootComponent {}
