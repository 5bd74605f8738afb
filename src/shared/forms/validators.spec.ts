import { FormControl, FormGroup } from '@angular/forms';
import { emailPatternValidator } from './email-pattern-validator';
import { matchFieldValidator } from './match-field-validator';

describe('emailPatternValidator', () => {
  const accepts = (value: unknown) => emailPatternValidator()(new FormControl(value)) === null;

  it.each([
    '',
    null,
    'dana@example.com',
    'Dana.Reyes+food@Example.COM',
    ' dana@example.com ',
    'dana@site.us',
    'dana@site.ca',
    'dana@site.co.uk',
    'dana@my-site.app',
    "o'brien@site.photography",
  ])('accepts %j', (value) => expect(accepts(value)).toBe(true));

  it.each([
    'dana',
    'dana@site',
    'dana@site.c',
    'dana@site.c0m',
    'dana@-site.com',
    'dana@site..com',
    '.dana@site.com',
    'dana reyes@site.com',
    'write to dana@site.com please',
    'dana@site.com, sam@site.com',
    'dana@site.com.com',
    'dana@site.Com.coM',
  ])('rejects %j', (value) => expect(accepts(value)).toBe(false));

  it('checks a very long text quickly', () => {
    const start = performance.now();
    expect(accepts(`${'a-'.repeat(50_000)}@${'a-'.repeat(50_000)}`)).toBe(false);
    expect(performance.now() - start).toBeLessThan(500);
  });
});

describe('matchFieldValidator', () => {
  it('checks the value again when either field changes', () => {
    const form = new FormGroup({
      password: new FormControl(''),
      confirmation: new FormControl('', matchFieldValidator('password')),
    });
    const { password, confirmation } = form.controls;
    expect(form.valid).toBe(true);

    confirmation.setValue('secret');
    expect(confirmation.errors).toEqual({ matchField: true });

    password.setValue('secret');
    expect(form.valid).toBe(true);
  });

  it("throws if the other field doesn't exist", () => {
    const confirmation = new FormControl('', matchFieldValidator('pasword'));
    new FormGroup({ confirmation });
    expect(() => confirmation.setValue('secret')).toThrow('other control is not found');
  });
});
