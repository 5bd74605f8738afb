import { Directive, ElementRef, inject } from '@angular/core';
import { withoutAccents } from './without-accents';

/** A text field that formats what the guest types. The form gets the formatted text. */
@Directive({ host: { '(input)': 'formatInput()' } })
export abstract class FormattedField {
  protected readonly input = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
  private previous = '';

  protected abstract format(text: string, previous: string): string;

  protected formatInput(): void {
    const { value: typed, selectionStart } = this.input;
    const text = this.format(typed, this.previous);
    this.previous = text;
    if (text === typed) return;

    // Keep the caret in place if the guest edits the middle of the text.
    const left = lettersAndDigits(typed.slice(0, selectionStart ?? typed.length));
    this.input.value = text;
    if (left.length < lettersAndDigits(typed).length) this.putCaretAfter(left.length);
    this.input.dispatchEvent(new Event('input', { bubbles: true }));
  }

  /** Puts the caret after this many letters and digits, but never before the first one. */
  private putCaretAfter(count: number): void {
    const { value } = this.input;
    let caret = Math.max(0, value.search(/[a-z\d]/i));
    // A pasted text can have more characters than the field keeps.
    while (caret < value.length && lettersAndDigits(value.slice(0, caret)).length < count) caret++;
    this.input.setSelectionRange(caret, caret);
  }
}

/** Returns only the letters and digits, without the characters that the format adds. */
function lettersAndDigits(text: string): string {
  return withoutAccents(text).replace(/[^a-z\d]/gi, '');
}
