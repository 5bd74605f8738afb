import { Component, computed, input, model, numberAttribute } from '@angular/core';
import { FormsModule } from '@angular/forms';

/** A comment field that shows the number of remaining characters. */
@Component({
  selector: 'app-custom-textarea',
  template: `
    <div class="textarea-wrapper {{ textAreaClass() }}">
      <textarea
        rows="2"
        placeholder=" "
        [id]="id"
        [maxLength]="maxCharacters()"
        [(ngModel)]="value"
        (keydown.enter)="onEnterKeyPress($event)"
      ></textarea>
      <label [for]="id">Leave a comment</label>
      <span class="textarea-helper">{{ remaining() }} characters remaining</span>
    </div>
  `,
  imports: [FormsModule],
})
export class CustomTextareaComponent {
  private static count = 0;

  readonly value = model('');
  readonly textAreaClass = input('');
  readonly maxCharacters = input.required({ transform: numberAttribute });

  protected readonly id = `comment-${CustomTextareaComponent.count++}`;
  protected readonly remaining = computed(() => this.maxCharacters() - this.value().length);

  /** Prevents line breaks. */
  protected onEnterKeyPress(event: Event): void {
    event.preventDefault();
  }
}
