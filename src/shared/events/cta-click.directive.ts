/*
 * Turns a click on the host element into a `cta_click` event, built from the element's visible
 * text, the type of the DOM event and the title of the page that was last counted as viewed.
 */
import { Directive, ElementRef, inject } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { GenericEvent } from '../../core/state/event-state/event-payloads';
import { StoreHandle } from '../../core/state/root-state';

/** Reports clicks on a call to action to the analytics, with the current page. */
@Directive({ selector: '[ctaClickDirective]', host: { '(click)': 'send($event)' } })
export class CtaClickDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly environment = inject(ENVIRONMENT);
  private readonly store = inject(StoreHandle);
  private readonly eventStateActions = inject(EventStateActions);

  protected send({ type }: Event): void {
    const { isMobileApp, vendorName } = this.environment;
    const { pageViewed } = this.store.getValue().eventState;
    // `SeoService` records the title with each page view it counts. Until there is one, or if its
    // title is empty, a general title with the vendor's name is sent.
    const page = pageViewed?.title || `Online Ordering | ${vendorName}`;
    // The page's title goes out under one key only: `screen_name` in the phone app, `page_title`
    // on the website.
    this.eventStateActions.genericEvent(
      new GenericEvent({
        event_name: 'cta_click',
        action: type,
        params: {
          link_text: this.element.innerText,
          [isMobileApp ? 'screen_name' : 'page_title']: page,
        },
      }),
    );
  }
}
