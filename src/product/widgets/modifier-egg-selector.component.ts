import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  output,
} from '@angular/core';
import { slugify } from '../../core/menu/slugify';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import type { GroupNode, OptionNode } from '../form/option-nodes';
import { EggPanComponent } from './egg-pan.component';
import { ModifierGridComponent } from './modifier-grid.component';
import { OptionFactsComponent } from './option-facts.component';

/**
 * A selector for egg styles, with a pan that shows the chosen one. One option opens a list of swaps
 * for eggs.
 */
@Component({
  selector: 'app-modifier-egg-selector',
  templateUrl: './modifier-egg-selector.component.html',
  styleUrl: './modifier-egg-selector.component.scss',
  imports: [EggPanComponent, ModifierGridComponent, OptionFactsComponent, TranslatePipe],
})
export class ModifierEggSelectorComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  readonly group = input.required<GroupNode>();
  readonly tapped = output<OptionNode>();

  protected readonly selected = computed(() => this.group().chosen()[0]);
  protected readonly nested = computed(() =>
    this.selected()?.groups.filter(({ isHidden }) => !isHidden),
  );
  /** The option shown in the pan; undefined for swaps and "No Eggs". */
  protected readonly eggs = computed(() => {
    const option = this.selected();
    const isElsewhere = ['sub_eggs', 'no_eggs'].includes(option?.modifierUi ?? '');
    return isElsewhere ? undefined : option;
  });
  protected readonly style = computed(() => slugify(this.eggs()?.record.name ?? ''));

  protected readonly showsSwaps = linkedSignal(() => this.selected()?.modifierUi === 'sub_eggs');
  private eggsBefore?: OptionNode;

  protected choose(option: OptionNode): void {
    const selected = this.selected();
    if (option === selected) {
      this.showsSwaps.set(option.modifierUi === 'sub_eggs');
    } else {
      this.eggsBefore = selected;
      this.tapped.emit(option);
    }
    if (option.modifierUi === 'sub_eggs') this.moveFocus();
  }

  protected backToEggs(): void {
    this.showsSwaps.set(false);
    if (this.eggsBefore) this.tapped.emit(this.eggsBefore);
    this.moveFocus();
  }

  /** Moves the focus from the removed control to its replacement. */
  private moveFocus(): void {
    const focusReplacement = () =>
      this.element
        .querySelector<HTMLElement>('.link, input:checked')
        ?.focus({ preventScroll: true });
    afterNextRender(focusReplacement, { injector: this.injector });
  }
}
