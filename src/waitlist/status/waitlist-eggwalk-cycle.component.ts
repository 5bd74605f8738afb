import { ChangeDetectionStrategy, Component, computed, effect, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import type { AnimationItem } from 'lottie-web';
import { StoreHandle } from '../../core/state/root-state';
import { ordinal } from '../../core/texts/ordinal';
import { WaitlistStatus } from '../../core/waitlist/waitlist-party';
import { AnimationComponent } from '../../shared/animation/animation.component';
import { EggmojiType } from '../../shared/animation/eggmoji-type';
import { launchConfetti } from '../../shared/animation/launch-confetti';
import { prefersReducedMotion } from '../../shared/animation/reduced-motion';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

const { Chef, Cowboy, Unicorn, Default } = EggmojiType;
const walker = (colour: string) => `assets/lottie/egg-walk-cycle/Egg_Walk_${colour}.json`;

/** The line as a row of walking eggs; guests who have not signed in are greeted without it. */
@Component({
  selector: 'app-waitlist-eggwalk-cycle',
  templateUrl: './waitlist-eggwalk-cycle.component.html',
  styleUrl: './waitlist-eggwalk-cycle.component.scss',
  imports: [AnimationComponent, RouterLink, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WaitlistEggwalkCycleComponent {
  private readonly store = inject(StoreHandle);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly utilities = inject(UtilitiesService);

  private readonly user = this.store.appState.authentication;
  private readonly eggmoji = this.store.localAppState.userEggmoji;
  protected readonly canFollowParty = this.utilities.canFollowParty();
  private readonly party = this.store.localAppState.waitlistDetails;

  protected readonly egg = computed(() => this.eggmoji() ?? Default);
  protected readonly firstName = computed(
    () => this.user()?.firstName || this.party()?.firstName || '',
  );
  protected readonly isTableReady = computed(
    () => this.party()?.status === WaitlistStatus.TableReady,
  );
  /** What the party was told when it joined. */
  protected readonly quoted = computed(() => {
    const { wait_min: least, wait_max: most } = this.party() ?? {};
    return least == null || !most ? undefined : { least, most };
  });
  /** 0 when nobody knows it, or when it is not for this guest to see. */
  protected readonly place = computed(() =>
    this.canFollowParty && this.user() ? (this.party()?.waitlist_position ?? 0) : 0,
  );
  protected readonly ordinalPlace = computed(() => ordinal(this.place()));

  /** Never more than three walk ahead: further back, the line looks the same. */
  protected readonly queue = computed(() => {
    const others = ['Cream', 'Yellow', 'Blue', 'White'].map(walker);
    others.splice(Math.min(this.place() - 1, 2), 0, this.egg());
    return this.place() > 3 ? [walker('Red'), ...others] : others;
  });

  constructor() {
    effect(() => {
      // Each signed-in guest gets an egg to keep.
      if (this.user() && !this.eggmoji()) this.assignRandomLottie();
      if (!this.user() && this.eggmoji()) this.localAppStateActions.setUserEggmoji(null);
    });
    void launchConfetti(!this.utilities.isDesktopWidth()).catch(() => undefined);
  }

  private assignRandomLottie(): void {
    const eggs = [Chef, Cowboy, Unicorn];
    this.localAppStateActions.setUserEggmoji(eggs[Math.floor(Math.random() * eggs.length)]);
  }

  /** Nobody walks in step but the guest's own egg, which begins at its first frame. */
  protected randomizeStart(animation: AnimationItem, egg: string): void {
    if (egg === this.egg() || prefersReducedMotion()) return;
    animation.addEventListener('DOMLoaded', () =>
      animation.goToAndPlay(Math.floor(Math.random() * animation.totalFrames), true),
    );
  }
}
