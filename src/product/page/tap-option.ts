import type { OptionNode } from '../form/option-nodes';
import type { ProductForm } from '../form/product-form';

/** What a tap on an option changes. Of what a product comes with, some can be had differently. */
export function tapOption(form: ProductForm, option: OptionNode): void {
  const { owner } = option.group;
  const different = option.groups.flatMap((group) => group.chosen())[0];
  if (owner?.group.isInverted) {
    // "Extra peppers" is an answer to what happens to the peppers, "regular" is to say nothing.
    const isWanted = !option.selected();
    form.setQuantity(owner, isWanted ? 1 : 0);
    if (isWanted) form.setQuantity(option, 1);
  } else if (option.group.isInverted && different) {
    form.toggle(different);
  } else {
    form.toggle(option);
  }
}
