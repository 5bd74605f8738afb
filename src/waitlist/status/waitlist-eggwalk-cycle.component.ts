import { Component, computed, effect, inject } from '@angular/core';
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
const walker = (color: string) => `assets/lottie/egg-walk-cycle/Egg_Walk_${color}.json`;

/**
 * Shows the guest's place on the waitlist as a row of walking eggs. Signed-out guests see a
 * greeting instead.
 */
@Component({
  selector: 'app-waitlist-eggwalk-cycle',
  templateUrl: './waitlist-eggwalk-cycle.component.html',
  styleUrl: './waitlist-eggwalk-cycle.component.scss',
  imports: [AnimationComponent, RouterLink, TranslatePipe],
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
  /** The wait time quoted when the party joined. */
  protected readonly quoted = computed(() => {
    const { wait_min: least, wait_max: most } = this.party() ?? {};
    return least == null || !most ? undefined : { least, most };
  });
  /** 0 if the place is unknown or this guest may not see it. */
  protected readonly place = computed(() =>
    this.canFollowParty && this.user() ? (this.party()?.waitlist_position ?? 0) : 0,
  );
  protected readonly ordinalPlace = computed(() => ordinal(this.place()));

  /** The eggs in the row. At most three walk ahead of the guest, whatever their place is. */
  protected readonly queue = computed(() => {
    const others = ['Cream', 'Yellow', 'Blue', 'White'].map(walker);
    others.splice(Math.min(this.place() - 1, 2), 0, this.egg());
    return this.place() > 3 ? [walker('Red'), ...others] : others;
  });

  constructor() {
    effect(() => {
      // Signed-in guests get a random egg and keep it.
      if (this.user() && !this.eggmoji()) this.assignRandomLottie();
      if (!this.user() && this.eggmoji()) this.localAppStateActions.setUserEggmoji(null);
    });
    void launchConfetti(!this.utilities.isDesktopWidth()).catch(() => undefined);
  }

  private assignRandomLottie(): void {
    const eggs = [Chef, Cowboy, Unicorn];
    this.localAppStateActions.setUserEggmoji(eggs[Math.floor(Math.random() * eggs.length)]);
  }

  /** Starts the other eggs at random frames, so that they don't walk in step. */
  protected randomizeStart(animation: AnimationItem, egg: string): void {
    if (egg === this.egg() || prefersReducedMotion()) return;
    animation.addEventListener('DOMLoaded', () =>
      animation.goToAndPlay(Math.floor(Math.random() * animation.totalFrames), true),
    );
  }
}
