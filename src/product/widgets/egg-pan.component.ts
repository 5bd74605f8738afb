import {
  ChangeDetectionStrategy,
  Component,
  effect,
  input,
  signal,
  untracked,
} from '@angular/core';
import type { AnimationItem } from 'lottie-web';
import { AnimationComponent } from '../../shared/animation/animation.component';
import { prefersReducedMotion } from '../../shared/animation/reduced-motion';

/** Files that lie on each other and play together. */
interface Scene {
  eggs?: string;
  files: string[];
  ready: AnimationItem[];
}

/**
 * A small show: the chosen eggs cook in a pan. It follows the guest and never holds anybody up; what
 * cannot be loaded is left out.
 */
@Component({
  selector: 'app-egg-pan',
  template: `
    @for (scene of scenes(); track scene.files.join()) {
      <div [class.waiting]="scene !== shown()">
        @for (file of scene.files; track file) {
          <app-animation
            [path]="'/assets/lottie/eggset/' + file + '.json'"
            [autoplay]="false"
            [loop]="file === 'flames'"
            (animationCreated)="follow($event, scene)"
          />
        }
      </div>
    }
  `,
  styleUrl: './egg-pan.component.scss',
  imports: [AnimationComponent],
  host: { 'aria-hidden': 'true' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EggPanComponent {
  /** "over-easy"; none while the pan is empty. */
  readonly eggs = input<string>();

  /** The one that shows, and the one that is on its way. */
  protected readonly scenes = signal<Scene[]>([]);
  protected readonly shown = signal<Scene | undefined>(undefined);

  constructor() {
    if (prefersReducedMotion()) return;
    effect(() => {
      const eggs = this.eggs();
      untracked(() => this.load(eggs));
    });
  }

  private load(eggs: string | undefined): void {
    const shown = this.shown();
    const next: Scene = { eggs, files: filesFor(eggs, shown?.eggs), ready: [] };
    // Whoever comes back to what lies in the pan finds it there.
    const isBack = shown && shown.eggs === eggs;
    this.scenes.set(isBack ? [shown] : [shown ?? [], next].flat());
  }

  protected follow(animation: AnimationItem, scene: Scene): void {
    animation.addEventListener('DOMLoaded', () => {
      scene.ready.push(animation);
      if (scene.ready.length === scene.files.length) this.play(scene);
    });
    // Without one of its files the scene would look wrong, and the one before is out of date.
    animation.addEventListener('data_failed', () => {
      if (!this.scenes().includes(scene)) return;
      this.shown.set(undefined);
      this.scenes.set([]);
    });
  }

  private play(scene: Scene): void {
    // The guest may have chosen other eggs meanwhile.
    if (this.scenes().at(-1) !== scene) return;
    this.shown.set(scene);
    this.scenes.set([scene]);
    // Over the empty pan only the fire moves.
    const fire = scene.ready.find(({ loop }) => loop);
    for (const animation of fire ? [fire] : scene.ready) animation.play();
  }
}

function filesFor(eggs: string | undefined, before: string | undefined): string[] {
  if (!eggs) return ['pan_fry', 'flames'];
  return before ? ['pan_shake', `${before}_out`, `${eggs}_in`] : ['pan_fry', eggs];
}
