/*
 * Opens the contact modal in its checkout and settings layouts, fills in fields by their labels
 * and presses Save. The `close` mock stands for the caller: it receives the edited contact, and it
 * must stay uncalled while a field is invalid.
 */
import { TestBed } from '@angular/core/testing';
import { setUpFakeApi } from '../../../api/testing/set-up-api';
import { StoreHandle } from '../../../core/state/root-state';
import { openScreen } from '../../testing/open-screen';
import { CustomContactInfoModalComponent } from './custom-contact-info-modal.component';

describe('the contact modal', () => {
  const formData = {
    firstName: 'Dana',
    lastName: 'Reyes',
    email: 'dana@example.com',
    phone: '(217) 555-0143',
  };

  beforeEach(() => {
    setUpFakeApi();
  });

  it('saving returns an edited copy, but only if it is valid', async () => {
    const close = vi.fn();
    const contact = await openScreen(CustomContactInfoModalComponent, { formData, close });
    await contact.fill('Last Name', '');
    await contact.press('Save');
    expect(contact.text()).toContain('Please enter a Last Name');
    expect(close).not.toHaveBeenCalled();

    // The space at the end is trimmed on saving, while the apostrophe is a valid part of a name.
    await contact.fill('Last Name', "O'Neil ");
    await contact.press('Save');

    expect(close).toHaveBeenCalledExactlyOnceWith({ ...formData, lastName: "O'Neil" });
    // The caller's object is unchanged, because the form works on a copy.
    expect(formData.lastName).toBe('Reyes');
  });

  it('shows immediately which account details are invalid for orders', async () => {
    const ofAccount = { ...formData, lastName: 'Reyes, Jr.', phone: '' };
    const inputs = { formData: ofAccount, close: vi.fn() };
    const contact = await openScreen(CustomContactInfoModalComponent, inputs);
    expect(contact.text()).toContain("Please don't use symbols");
    expect(contact.text()).toContain('Phone is required');
  });

  it('saving a birthday in the settings reports the change to the analytics', async () => {
    const close = vi.fn();
    const inputs = { formData, close, layout: 'settings' } as const;
    const settings = await openScreen(CustomContactInfoModalComponent, inputs);
    expect(settings.find('Email')).toBeUndefined();

    // Becomes "02/30", which has the form of a date. The validator's leap year turns it into March
    // 1, so the month no longer matches and the field is invalid.
    await settings.fill('Birthday', '0230');
    await settings.press('Save');
    expect(settings.text()).toContain('Please enter a valid Birthday');

    await settings.fill('Birthday', '02/29');
    await settings.press('Save');
    // The email and phone are disabled in this layout, but `getRawValue()` includes disabled
    // controls, so they are returned, too.
    expect(close).toHaveBeenCalledExactlyOnceWith({ ...formData, birthday: '02/29' });
    const { trackingEvent } = TestBed.inject(StoreHandle).getValue().localAppState;
    // The names weren't edited, so they are left out of the event.
    expect(trackingEvent?.details).toEqual({ birthday: '02/29' });
  });

  it('in the settings, only checks a name that has changed', async () => {
    const close = vi.fn();
    const ofAccount = { ...formData, lastName: 'O’Neil' };
    const inputs = { formData: ofAccount, close, layout: 'settings' } as const;
    const settings = await openScreen(CustomContactInfoModalComponent, inputs);
    await settings.fill('Birthday', '02/29');
    // Differs from the name in the account, so the usual validators apply again.
    await settings.fill('First Name', 'Dana!');
    await settings.press('Save');
    expect(close).not.toHaveBeenCalled();

    // Typing the account's own name makes the field valid again, although it has been edited.
    await settings.fill('First Name', 'Dana');
    await settings.press('Save');
    expect(close).toHaveBeenCalledExactlyOnceWith({ ...ofAccount, birthday: '02/29' });
  });
});
