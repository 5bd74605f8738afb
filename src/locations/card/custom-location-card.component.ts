import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { TranslatePipe } from '../../app/texts/translate.pipe';
import { LocationCardComponent } from './location-card.component';

/** A restaurant in the lists of the finder. */
@Component({
  selector: 'app-custom-location-card',
  templateUrl: './custom-location-card.component.html',
  styleUrl: './custom-location-card.component.scss',
  imports: [TranslatePipe],
  host: { class: 'card', '[id]': '"location-card-" + location().id' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomLocationCardComponent extends LocationCardComponent {
  protected readonly isOpen = computed(() => this.location().isOpenForBusiness());
}
