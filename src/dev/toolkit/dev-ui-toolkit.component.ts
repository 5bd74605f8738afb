import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonContent, IonModal, IonToggle } from '@ionic/angular';
import { SvgIconComponent } from '../../app/icon/svg-icon.component';
import { ENVIRONMENT } from '../../core/config/environment';
import { CustomTextareaComponent } from './custom-textarea.component';
import * as samples from './toolkit-samples';

/** The living catalogue of the design system, for those who build and check the app. */
@Component({
  selector: 'app-dev-ui-toolkit',
  templateUrl: './dev-ui-toolkit.component.html',
  styleUrl: './dev-ui-toolkit.component.scss',
  imports: [CustomTextareaComponent, IonContent, IonModal, IonToggle, RouterLink, SvgIconComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DevUiToolkitComponent {
  protected readonly environment = inject(ENVIRONMENT);
  protected readonly samples = samples;
}
