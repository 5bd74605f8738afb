import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { provideAppStore } from '../../core/state/provide-app-store';
import { openScreen } from '../testing/open-screen';
import { BirthdayFieldDirective, birthdayValidator, formatBirthday } from './birthday';
import { scrollToFirstInvalidControl } from './first-invalid-control';
import { ContactFieldsComponent } from './contact/contact-fields.component';
import { createContactForm } from './contact/contact-form';
import { NameFieldDirective } from './name-field.directive';
import { formatPhone, phoneDigits, PhoneFieldDirective, phoneLabel } from './phone';
import { formatZipCode, ZipCodeDirective } from './zip-code.directive';

describe('formatted fields', () => {
  it.each([
    { text: '5552345678', shown: '(555) 234-5678' },
    { text: '+1 555 234 5678', shown: '(555) 234-5678' },
    { text: '555234567890', shown: '(555) 234-5678' },
    { text: '5552345', shown: '(555) 234-5' },
    { text: '5552', shown: '(555) 2' },
    { text: '555', shown: '555' },
    { text: '(555) 1', shown: '555' },
    { text: null, shown: '' },
  ])('phone: $text', ({ text, shown }) => expect(formatPhone(text)).toBe(shown));

  it.each(['(217) 555-0143', '+12175550143', '1 217 555 0143', '2175550143'])(
    'phone: %s has the same digits',
    (text) => expect(phoneDigits(text)).toBe('2175550143'),
  );

  it.each([
    { number: '+12175550143', label: '(217) 555-0143' },
    { number: '555-0143', label: '555-0143' },
    { number: null, label: '' },
  ])('the phone number $number is shown as "$label"', ({ number, label }) =>
    expect(phoneLabel(number)).toBe(label),
  );

  it.each([
    { text: '4', shown: '04/' },
    { text: '12', shown: '12/' },
    { text: '13', shown: '1' },
    { text: '00', shown: '0' },
    { text: '1/', shown: '01/' },
    { text: '04/5', shown: '04/05' },
    { text: '04/32', shown: '04/3' },
    { text: '1a2', shown: '12/' },
    { text: '04', previous: '04/', shown: '04' },
    { text: '1/05', previous: '/05', shown: '1/05' },
    { text: '0/05', previous: '/05', shown: '0/05' },
    { text: '12/05', previous: '1/05', shown: '12/05' },
    { text: '1//05', previous: '1/05', shown: '01/05' },
    { text: '4/05', previous: '/05', shown: '04/05' },
  ])('birthday: $text after "$previous"', ({ text, previous, shown }) =>
    expect(formatBirthday(text, previous)).toBe(shown),
  );

  it.each([
    { text: 'k1a0b1xyz', shown: 'K1A-0B1' },
    { text: 'abc', shown: 'ABC-' },
    { text: 'K1A', previous: 'K1A-', shown: 'K1A' },
    { text: 'K1A0', previous: 'K1A', shown: 'K1A-0' },
    { text: '1234567', shown: '12345' },
    { text: 'ab', shown: 'AB' },
  ])('ZIP code: $text after "$previous"', ({ text, previous, shown }) =>
    expect(formatZipCode(text, previous)).toBe(shown),
  );

  it.each([
    ['', true],
    ['02/29', true],
    ['12/31', true],
    ['04/31', false],
    ['13/01', false],
    ['4/5', false],
  ])('"%s" is a valid birthday: %s', (value, valid) => {
    expect(birthdayValidator()(new FormControl(value))).toEqual(
      valid ? null : { invalidDate: true },
    );
  });
});

@Component({
  template: `
    <input phone [formControl]="phone" />
    <input birthday [formControl]="birthday" />
    <input personName [formControl]="name" />
    <input zip-code [formControl]="zip" [countries]="['us']" />
  `,
  imports: [
    BirthdayFieldDirective,
    NameFieldDirective,
    PhoneFieldDirective,
    ReactiveFormsModule,
    ZipCodeDirective,
  ],
})
class FormComponent {
  readonly phone = new FormControl('');
  readonly birthday = new FormControl('');
  readonly name = new FormControl('');
  readonly zip = new FormControl('123456');
}

describe('forms', () => {
  it('a form gets the formatted values', async () => {
    const fixture = TestBed.createComponent(FormComponent);
    await fixture.whenStable();
    const { phone, birthday, name, zip } = fixture.componentInstance;
    const inputs: HTMLInputElement[] = [...fixture.nativeElement.querySelectorAll('input')];
    const type = (index: number, text: string) => {
      inputs[index]!.value = text;
      inputs[index]!.dispatchEvent(new Event('input'));
    };

    expect(zip.value).toBe('12345');
    type(0, '5552345678');
    type(1, '4');
    type(2, ' José O’Neil');
    type(3, 'abcde');

    expect([phone, birthday, name, zip].map(({ value }) => value)).toEqual(
      inputs.map(({ value }) => value),
    );
    expect(inputs.map(({ value }) => value)).toEqual([
      '(555) 234-5678',
      '04/',
      "Jose O'Neil",
      'ABC-DE',
    ]);
    expect(name.touched).toBe(true);
    expect(zip.errors).toEqual({ pattern: true });
  });

  it('a name from an account may have an accent', () => {
    TestBed.configureTestingModule({ providers: [provideAppStore()] });
    const { firstName } = TestBed.runInInjectionContext(createContactForm).controls;
    firstName.setValue('José');
    expect(firstName.valid).toBe(true);
    firstName.setValue('Dana!');
    expect(firstName.errors).toEqual({ pattern: true });
  });

  it.each([
    { field: 'Email', typed: 'eva@', complete: 'eva@example.com' },
    { field: 'Phone', typed: '217', complete: '2175550166' },
  ])(
    '$field shows no error until the guest leaves the field',
    async ({ field, typed, complete }) => {
      TestBed.configureTestingModule({ providers: [provideAppStore()] });
      const form = TestBed.runInInjectionContext(createContactForm);
      const screen = await openScreen(ContactFieldsComponent, { form, prefix: 'test' });
      const input = screen.find<HTMLLabelElement>(field)!.control as HTMLInputElement;
      const complaint = `Please enter a valid ${field}`;
      const type = async (text: string) => {
        input.value = text;
        input.dispatchEvent(new Event('input'));
        await screen.fixture.whenStable();
      };

      await type(typed);
      expect(screen.text()).not.toContain(complaint);
      input.dispatchEvent(new Event('blur'));
      await screen.fixture.whenStable();
      expect(screen.text()).toContain(complaint);
      await type(complete);
      expect(screen.text()).not.toContain(complaint);
    },
  );

  it('the focus moves to the first invalid field of the page', () => {
    const page = document.createElement('form');
    page.innerHTML = '<input id="first"><input id="second"><input id="third">';
    document.body.append(page);
    const shown = Object.assign(page.querySelector('#second')!, { scrollIntoView: vi.fn() });
    const form = new FormGroup({
      first: new FormControl('Dana', Validators.required),
      third: new FormControl('', Validators.required),
      second: new FormControl('', Validators.required),
    });

    scrollToFirstInvalidControl(form, page);

    expect(shown.scrollIntoView).toHaveBeenCalledOnce();
    expect(document.activeElement).toBe(shown);
    expect(Object.values(form.controls).map(({ touched }) => touched)).toEqual([false, true, true]);
    page.remove();
  });

  it.each([
    { texts: ['04/05', '/05', '1/05'], left: '01/05' },
    { texts: ['04/05', '/05'], left: '/05' },
  ])('a birthday is $left after the guest typed $texts and left the field', ({ texts, left }) => {
    const fixture = TestBed.createComponent(FormComponent);
    fixture.detectChanges();
    const input: HTMLInputElement = fixture.nativeElement.querySelector('[birthday]');
    for (const text of texts) {
      input.value = text;
      input.dispatchEvent(new Event('input'));
    }
    expect(input.value).toBe(texts.at(-1));
    input.dispatchEvent(new Event('change'));
    expect(input.value).toBe(left);
  });

  // "|" is the caret.
  it.each([
    { typed: '(555) 239|4-5678', shown: '(555) 239|-4567' },
    { typed: '(|10) 234-5678', shown: '(|102) 345-678' },
    { typed: '(4|) 510-0143', shown: '(4|51) 001-43' },
    { typed: '(410) 234-567123|8', shown: '(410) 234-5671|' },
    { field: 'personName', typed: 'Groß| Łuczak', shown: 'Gross| Luczak' },
    { field: 'personName', typed: 'Sø|ren', shown: 'So|ren' },
  ])('in the middle of a field, $typed becomes $shown', ({ field = 'phone', typed, shown }) => {
    const fixture = TestBed.createComponent(FormComponent);
    fixture.detectChanges();
    const input: HTMLInputElement = fixture.nativeElement.querySelector(`[${field}]`);
    const caret = typed.indexOf('|');
    input.value = typed.replace('|', '');
    input.setSelectionRange(caret, caret);
    input.dispatchEvent(new Event('input'));

    const { value, selectionStart } = input;
    expect(`${value.slice(0, selectionStart!)}|${value.slice(selectionStart!)}`).toBe(shown);
  });
});
