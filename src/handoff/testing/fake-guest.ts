import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Subject } from 'rxjs';
import { errorTitle, readFailure } from '../../api/failure';
import type { BasketProduct } from '../../core/basket/basket-product';
import { translate } from '../../core/texts/translate';
import { setUpOverlays } from '../../shared/testing/fake-overlays';
import { SharedComponentService } from '../shared-component.service';

/** Fakes a guest who answers the modals and follows the pages that an order start opens. */
export class FakeGuest {
  /** The title and text of each modal, in the order in which they opened. */
  readonly modals: string[] = [];
  /** The URL that was opened last. */
  address = '';
  /** The answers to the next modals. Without one, the guest answers true. */
  answers: (boolean | undefined)[] = [];
  readonly overlays = setUpOverlays();
  private visits = 0;

  /** Opens another page while an order start is pending. */
  goElsewhere(): void {
    this.visits += 1;
  }

  constructor() {
    const answer = async (modal: string) => {
      this.modals.push(modal);
      return this.answers.length ? this.answers.shift() : true;
    };
    const { confirm, alertFailure, show } = this.overlays;
    confirm.mockImplementation(
      async ({ title, description = '' }) =>
        !!(await answer(`${translate(title)}: ${translate(description)}`)),
    );
    alertFailure.mockImplementation(async (failure, title = 'Error.something_wrong') => {
      await answer(`${translate(errorTitle(failure) ?? title)}: ${readFailure(failure).message}`);
    });
    show.mockImplementation((_modal, inputs) => {
      const { invalids } = inputs as { invalids: BasketProduct[] };
      const names = invalids.map(({ name, specialinstructions: note }) =>
        note ? `${name} (${note})` : name,
      );
      return answer(`Unavailable Items: ${names}`);
    });
    TestBed.configureTestingModule({
      providers: [
        {
          provide: SharedComponentService,
          useValue: {
            preload: () => {},
            showTimeModeSelection: () => answer('Order Time'),
            changeOrderTime: () => answer('Change time'),
          },
        },
        {
          provide: Router,
          useValue: {
            url: '/location/market-street/menu',
            events: new Subject(),
            currentNavigation: () => null,
            lastSuccessfulNavigation: () => ({ id: this.visits }),
            navigate: async (segments: string[]) => (this.address = segments.join('/')),
            navigateByUrl: async (address: string) => (this.address = address),
          },
        },
      ],
    });
  }
}
