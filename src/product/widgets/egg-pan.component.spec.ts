import { afterNextRender, Component, input, output } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { AnimationItem } from 'lottie-web';
import { AnimationComponent } from '../../shared/animation/animation.component';
import { openScreen } from '../../shared/testing/open-screen';
import { EggPanComponent } from './egg-pan.component';

type Ending = 'DOMLoaded' | 'data_failed';

/** By file name: callbacks that end the loading. */
let loading: Record<string, (ending: Ending) => void>;
let played: string[];

/** Finishes loading when the test calls `loading`. */
@Component({
  selector: 'app-animation',
  template: '',
})
class FakeAnimationComponent {
  readonly path = input.required<string>();
  readonly autoplay = input(true);
  readonly loop = input(true);
  readonly animationCreated = output<AnimationItem>();

  constructor() {
    afterNextRender(() => {
      const file = /([\w-]+)\.json$/.exec(this.path())![1]!;
      const listeners: Partial<Record<string, () => void>> = {};
      loading[file] = (ending) => listeners[ending]?.();
      const animation = {
        loop: this.loop(),
        play: () => void played.push(file),
        addEventListener: (event: string, listener: () => void) => (listeners[event] = listener),
      };
      this.animationCreated.emit(animation as unknown as AnimationItem);
    });
  }
}

describe('the egg pan', () => {
  beforeEach(() => {
    [loading, played] = [{}, []];
    TestBed.overrideComponent(EggPanComponent, {
      remove: { imports: [AnimationComponent] },
      add: { imports: [FakeAnimationComponent] },
    });
  });

  it('choosing eggs quickly plays only the last, and a missing file hides the pan', async () => {
    const { fixture, element } = await openScreen(EggPanComponent, { eggs: 'over-easy' });
    const choose = async (eggs: string) => {
      fixture.componentRef.setInput('eggs', eggs);
      await fixture.whenStable();
    };
    loading['pan_fry']!('DOMLoaded');
    expect(played).toEqual([]);
    loading['over-easy']!('DOMLoaded');
    expect(played.splice(0)).toEqual(['pan_fry', 'over-easy']);

    await choose('basted');
    const late = { ...loading };
    await choose('scrambled');
    for (const file of ['pan_shake', 'over-easy_out', 'basted_in']) late[file]!('DOMLoaded');
    expect(played).toEqual([]);

    expect(Object.keys(loading)).toContain('over-easy_out');
    loading['scrambled_in']!('data_failed');
    await fixture.whenStable();
    expect(element.childElementCount).toBe(0);
  });
});
