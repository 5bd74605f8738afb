import { TestBed } from '@angular/core/testing';
import { PasswordActions } from '../../api/store-actions/password-actions';
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { signInDana } from '../../api/testing/local-platform';
import { ENVIRONMENT } from '../../core/config/environment';
import { openScreen } from '../../shared/testing/open-screen';
import { ChangePasswordComponent } from './change-password.component';
import { ForgotPasswordComponent } from './forgot-password.component';

describe('passwords', () => {
  const flows = setUpLocalPlatform();

  it('requesting a reset e-mail shows whether it was sent', async () => {
    const screen = await openScreen(ForgotPasswordComponent);
    const says = (text: string) => vi.waitFor(() => expect(screen.text()).toContain(text));

    await screen.press('Continue');
    await says('Email is required');
    await screen.fill('Email', 'dana@example.com');
    flows.refuse('POST /profiles/resetpassword', 500, { error: 'No e-mails today.' });
    await screen.press('Continue');
    await says('No e-mails today.');
    await screen.press('Resend Email');
    await says("You'll receive an email shortly");
  });

  it('resetting sends the request to SessionM if the accounts are there', async () => {
    Object.assign(TestBed.inject(ENVIRONMENT), { ssoProvider: 'SESSIONM' });
    const actions = TestBed.inject(PasswordActions);
    expect(await flows.requestsOf(actions.forgotPassword('dana@example.com'))).toEqual([
      'POST /sessionm/passwordreset',
    ]);
    const form = { id: 'us-0001', verificationToken: 'used-up', password: 'Waffles-4-all' };
    await expect(actions.confirmForgotPassword(form)).rejects.toMatchObject({
      message: 'This link has run out. Please try again.',
    });
  });

  it('changing to an invalid password shows what is wrong', async () => {
    await signInDana();
    const screen = await openScreen(ChangePasswordComponent);
    const says = (text: string) => vi.waitFor(() => expect(screen.text()).toContain(text));
    const type = async (current: string, next: string, repeated = next) => {
      await screen.fill('Current Password', current);
      await screen.fill('New Password', next);
      await screen.fill('Confirm Password', repeated);
      await screen.press('Update Password');
    };

    await type('Brunch-4-two!', 'waffling');
    const errors = () =>
      [...screen.element.querySelectorAll('.input-helper--error')].map(
        ({ textContent }) => textContent,
      );
    expect(errors()).toEqual([expect.stringContaining('a number')]);
    await type('Brunch-4-two!', 'Waffles-4-all', 'Waffles-4-one');
    expect(errors()).toEqual(['Passwords do not match']);

    await type('Wrong-1-now', 'Waffles-4-all');
    await says('Incorrect Password');
    await type('Brunch-4-two!', 'Brunch-4-two!');
    await says('Please try using a different password');
    await type('Brunch-4-two!', 'Waffles-4-all');
    await says('Your password has been updated');
    expect(errors()).toEqual([]);

    flows.loseAnswer('POST /profiles/changepassword');
    await type('Waffles-4-all', 'Pancakes-4-all');
    await says("We can't connect right now");
  });
});
