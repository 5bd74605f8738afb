/*
 * Checks how the name sheet starts out for different account names: the text in the field, whether
 * it can be saved, and the error shown. Nothing is typed or submitted.
 */
import { TestBed } from '@angular/core/testing';
import { setUpFakeApi } from '../../api/testing/set-up-api';
import { authenticate } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { User } from '../../core/user/user';
import { openScreen } from '../../shared/testing/open-screen';
import { GroupOrderNameSheetComponent } from './group-order-name-sheet.component';

// Accents and curly apostrophes are replaced, but a symbol such as "!" stays and is reported. A
// missing name can't be saved either, yet shows no error before the guest has typed.
it.each([
  { firstname: 'Analía', shown: 'Analia', canSave: true },
  { firstname: 'D’Arcy', shown: "D'Arcy", canSave: true },
  { firstname: 'Dana!', shown: 'Dana!', canSave: false, error: "Please don't use symbols" },
  { firstname: null, shown: '', canSave: false },
])('in a group order, the account name $firstname is "$shown"', async (by) => {
  setUpFakeApi();
  const user = { email: 'dana@example.com', firstname: by.firstname } as Partial<User>;
  // Must come before the sheet opens, because the form takes the name from the store on creation.
  TestBed.inject(StoreHandle).dispatch(authenticate(new User(user)));

  const sheet = await openScreen(GroupOrderNameSheetComponent, { close: vi.fn() });

  expect(sheet.find<HTMLLabelElement>('Name')?.control).toMatchObject({ value: by.shown });
  expect(sheet.find('Save')).toMatchObject({ disabled: !by.canSave });
  const errors = sheet.element.querySelector('app-field-errors')!.textContent.trim();
  expect(errors).toBe(by.error ?? '');
});
