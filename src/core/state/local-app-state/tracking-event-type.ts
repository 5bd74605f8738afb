/*
 * Lists the tracking events and ties each type to the details it needs. An event reaches the store
 * through `setTrackingEvent`.
 */
import type { TrackingDetails } from './tracking-details';

/** Events that go to the analytics providers. */
export const TrackingEventType = {
  LoggedIn: 'LOGGED_IN',
  WaitlistJoin: 'JOIN_WAITLIST',
  WaitlistCheckedIn: 'WAITLIST_CHECKED_IN',
  WaitlistCheckInEnabled: 'WAITLIST_CHECKIN_ENABLED',
  WaitlistRemove: 'REMOVED_FROM_WAITLIST',
  WaitlistEdit: 'EDIT_WAITLIST',
  Reorder: 'REORDER',
  GroupOrderCreate: 'GROUP_ORDER_CREATE',
  ApplyMenuFilter: 'APPLY_MENU_FILTER',
  RemoveDiscount: 'REMOVE_DISCOUNT',
  FavoritedLocation: 'FAVORITED_LOCATION',
  GroupOrderJoined: 'GROUP_ORDER_JOINED',
  GroupOrderLeft: 'GROUP_ORDER_LEFT',
  GroupdOrderInvite: 'GROUP_ORDER_INVITE',
  SelectMenuFilter: 'SELECT_MENU_FILTER',
  ClearMenuFilter: 'CLEAR_MENU_FILTER',
  OpenMenuFilterModal: 'OPEN_MENU_FILTER_MODAL',
  ApplicationOpen: 'APPLICATION_OPEN',
  AccountSettingsUpdate: 'ACCOUNT_SETTINGS_UPDATE',
  ProfileComplete: 'PROFILE_COMPLETE',
  SelectPromotion: 'SELECT_PROMOTION',
  DiscountError: 'DISCOUNT_ERROR',
  OrderUpdate: 'ORDER_UPDATE',
  AddPaymentInfo: 'ADD_PAYMENT_INFO',
} as const;
/**
 * Has the same name as the constant, so one import serves as both value and type. It's the union
 * of the strings above, which `as const` keeps from widening to `string`.
 */
export type TrackingEventType = (typeof TrackingEventType)[keyof typeof TrackingEventType];

/** An event with its details, which the providers receive unchanged. */
export type TrackingEvent = {
  /**
   * Builds one object type per event and joins them into a union. With the type
   * `GROUP_ORDER_LEFT`, for example, `details` must have a `group_order_id`.
   */
  [Type in TrackingEventType]: { type: Type; details: TrackingDetails[Type] };
}[TrackingEventType];
