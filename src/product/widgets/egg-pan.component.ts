import { Component, effect, input, signal, untracked } from '@angular/core';
import type { AnimationItem } from 'lottie-web';
import { AnimationComponent } from '../../shared/animation/animation.component';
import { prefersReducedMotion } from '../../shared/animation/reduced-motion';

/** Animation files that are layered and play together. */
interface Scene {
  eggs?: string;
  files: string[];
  ready: AnimationItem[];
}

/**
 * Animates the chosen eggs in a pan. Purely decorative: if a file fails to load, the pan is hidden.
 */
@Component({
  selector: 'app-egg-pan',
  template: `
    @for (scene of scenes(); track scene.files.join()) {
      <div [class.waiting]="scene !== shown()">
        @for (file of scene.files; track file) {
          <app-animation
            [path]="'/assets/lottie/eggset/' + file + '.json'"
            [autoplay]="file === 'flames'"
            [loop]="file === 'flames'"
            (animationCreated)="playWhenLoaded($event, scene)"
          />
        }
      </div>
    }
  `,
  styleUrl: './egg-pan.component.scss',
  imports: [AnimationComponent],
  host: { 'aria-hidden': 'true' },
})
export class EggPanComponent {
  /** A slug such as "over-easy"; empty for an empty pan. */
  readonly eggs = input<string>();

  /** The visible scene, followed by the one that is loading. */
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
    // If the guest chooses the visible eggs again, cancel the scene that is loading.
    const isBack = shown && shown.eggs === eggs;
    this.scenes.set(isBack ? [shown] : [shown ?? [], next].flat());
  }

  protected playWhenLoaded(animation: AnimationItem, scene: Scene): void {
    animation.addEventListener('DOMLoaded', () => {
      scene.ready.push(animation);
      if (scene.ready.length === scene.files.length) this.play(scene);
    });
    // An incomplete scene would look wrong, and the previous one shows other eggs, so hide both.
    animation.addEventListener('data_failed', () => {
      if (!this.scenes().includes(scene)) return;
      this.shown.set(undefined);
      this.scenes.set([]);
    });
  }

  private play(scene: Scene): void {
    if (this.scenes().at(-1) !== scene) return;
    this.shown.set(scene);
    this.scenes.set([scene]);
    // In the scene of the empty pan, only the flames move, which start by themselves.
    if (scene.eggs) for (const animation of scene.ready) animation.play();
  }
}

function filesFor(eggs: string | undefined, before: string | undefined): string[] {
  if (!eggs) return ['pan_fry', 'flames'];
  return before ? ['pan_shake', `${before}_out`, `${eggs}_in`] : ['pan_fry', eggs];
}
