import { SignInData, signInForm, signInState } from './sign-in-state';

const asked = { phone: '2175550143', requestId: 'rq-1' };
const details = { firstName: 'Dana' };

describe('the sign-in state', () => {
  it.each<{ facts: SignInData; state: string; form?: string }>([
    { facts: {}, state: 'nothing', form: 'get-started' },
    // The guest chose login or sign-up in the app's menu, but entered no phone number.
    { facts: { mode: 'login' }, state: 'nothing', form: 'get-started' },
    { facts: { mode: 'signup', details }, state: 'nothing', form: 'get-started' },
    // The response is pending or was lost.
    { facts: { mode: 'login', phone: '2175550143' }, state: 'nothing', form: 'get-started' },
    { facts: { mode: 'login', ...asked }, state: 'code-sent', form: 'login' },
    { facts: { mode: 'signup', ...asked }, state: 'new', form: 'signup' },
    { facts: { mode: 'signup', ...asked, details }, state: 'code-sent', form: 'signup' },
    { facts: { user: { phone: null } }, state: 'incomplete', form: 'signup' },
    { facts: { user: { phone: null }, ...asked }, state: 'incomplete', form: 'signup' },
    { facts: { user: { phone: '+12175550143' }, ...asked }, state: 'signed-in' },
    { facts: { hasPasswords: true }, state: 'nothing', form: 'login' },
    { facts: { hasPasswords: true, mode: 'signup' }, state: 'nothing', form: 'signup' },
    { facts: { hasPasswords: true, user: { phone: null } }, state: 'signed-in' },
  ])('for $facts is "$state" with the form $form', ({ facts, state, form }) => {
    expect(signInState(facts)).toBe(state);
    expect(signInForm(facts)).toBe(form);
  });
});
