import { Component, inject, input, output } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import { AnimationComponent } from '../../shared/animation/animation.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { FinderMessageComponent } from './finder-message.component';
import { NearbySearch } from './nearby-search';

/**
 * Shows its content once the search has found restaurants. Until then, it shows the search's state
 * and what the guest can do.
 */
@Component({
  selector: 'app-nearby-results',
  templateUrl: './nearby-results.component.html',
  styleUrl: './nearby-results.component.scss',
  imports: [AnimationComponent, FinderMessageComponent, TranslatePipe],
})
export class NearbyResultsComponent {
  protected readonly search = inject(NearbySearch);
  protected readonly searchRadius = inject(ENVIRONMENT).locationSearchRadius;

  readonly invitation = input('Common.Labels.find_us');
  readonly searchElsewhere = output<void>();
  readonly useMyLocation = output<void>();
}
