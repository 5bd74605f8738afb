import { Component, CUSTOM_ELEMENTS_SCHEMA, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonModal } from '@ionic/angular/ion-modal';
import { defineCustomElement as defineToggle } from '@ionic/core/components/ion-toggle.js';
import { CustomFooterComponent } from '../../shared/footer/custom-footer.component';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { CustomQuantitySelectorComponent } from '../../shared/quantity-selector/custom-quantity-selector.component';
import { CustomTextareaComponent } from './custom-textarea.component';
import * as samples from './toolkit-samples';

// Ionic's Angular wrapper would add the toggle to the first bundle of the app.
defineToggle();

/** A catalog of the design system, for designers and developers. */
@Component({
  selector: 'app-dev-ui-toolkit',
  templateUrl: './dev-ui-toolkit.component.html',
  styleUrl: './dev-ui-toolkit.component.scss',
  imports: [
    CustomFooterComponent,
    CustomQuantitySelectorComponent,
    CustomTextareaComponent,
    IonContent,
    IonModal,
    RouterLink,
    SvgIconComponent,
  ],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
})
export class DevUiToolkitComponent {
  protected readonly samples = samples;
  /** The values of the quantity selectors, by their initial value. */
  protected readonly quantities = signal<Record<number, number>>({ 1: 1, 5: 5, 12: 12 });

  protected setQuantity(first: number, quantity: number): void {
    this.quantities.update((quantities) => ({ ...quantities, [first]: quantity }));
  }
}
