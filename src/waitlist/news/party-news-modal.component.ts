import { Component, computed, effect, inject, input } from '@angular/core';
import { StoreHandle } from '../../core/state/root-state';
import { isListed, WaitlistStatus } from '../../core/waitlist/waitlist-party';
import { AnimationComponent } from '../../shared/animation/animation.component';
import { EggmojiType } from '../../shared/animation/eggmoji-type';
import { launchConfetti } from '../../shared/animation/launch-confetti';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { FinalScoreComponent } from '../game/final-score.component';

/** Tells the guest on the full screen that they are checked in, removed or have a table. */
@Component({
  selector: 'app-party-news-modal',
  templateUrl: './party-news-modal.component.html',
  styleUrl: '../whole-screen.scss',
  imports: [AnimationComponent, FinalScoreComponent, SvgIconComponent, TranslatePipe],
})
export class PartyNewsModalComponent {
  private readonly store = inject(StoreHandle);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly eggmoji = this.store.localAppState.userEggmoji;

  /** The score of the game that the guest has just played. */
  readonly score = input<number>();
  readonly close = input.required<(choice?: 'play' | 'rejoin' | 'waitlist') => void>();

  protected readonly party = this.store.localAppState.waitlistDetails;
  protected readonly egg = computed(() => this.eggmoji() ?? EggmojiType.Default);
  protected readonly news = computed(() => {
    const party = this.party();
    if (party?.deleted_at) return 'removed';
    if (party?.status === WaitlistStatus.TableReady) return 'table-ready';
    return party?.status === WaitlistStatus.CheckedIn ? 'checked-in' : undefined;
  });

  constructor() {
    effect(() => {
      const party = this.party();
      // Close if the party was seated or is waiting again.
      if (!isListed(party) || !this.news()) return this.close()();
      const isTableReady = this.news() === 'table-ready';
      const shownFlag = isTableReady ? 'tableReadyModalShown' : 'checkedInModalShown';
      if (party.deleted_at || party[shownFlag]) return;
      this.localAppStateActions.setWaitlistDetails({ ...party, [shownFlag]: true });
      void launchConfetti(true).catch(() => undefined);
    });
  }
}
