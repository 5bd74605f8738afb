import type { Restaurant } from '../../core/restaurant/restaurant';
import { translate } from '../../core/texts/translate';

/** What the guest should know of a bag that has come to a restaurant. */
export interface Arrival {
  /** The names of what the restaurant does not have. */
  left: string[];
  /** Whether food that was to be delivered has to be picked up there. */
  endsDelivery?: boolean;
  /** Whether the guest who was to wait in the car has to come in. */
  endsCurbside?: boolean;
  /** Why it can't keep the time that was chosen. */
  timeRefusal?: string;
}

/** The same in sentences; none where all is as it was. */
export function sentencesOf(
  { left, endsDelivery, endsCurbside, timeRefusal }: Arrival,
  { name, storename: selectedLocation }: Restaurant,
): string[] {
  const missing = translate('Error.item_not_added_current_availability', { selectedLocation });
  return [
    left.length ? missing + left.join(', ') : [],
    endsDelivery ? translate('Order.no_delivery_there', { name }) : [],
    endsCurbside ? translate('Order.no_longer_curbside') : [],
    timeRefusal ?? [],
  ].flat();
}
