/*
 * Checks two helpers of the utility service: the sentence that explains a refused password, and
 * the delayed scroll to an element. The scroll runs on fake timers and faked positions.
 */
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { libraryEnvironment } from '../../core/config/environment';
import { UtilService } from './util.service';

describe('the utility service', () => {
  it.each([
    {
      password: 'short',
      reason: ' Include  at least one uppercase letter and at least one number.',
    },
    { password: 'short', named: true, reason: ' Include 1 uppercase letter, 1 number.' },
    {
      password: 'lowercase',
      named: true,
      reason: 'Password must include 1 uppercase letter, 1 number.',
    },
    { password: 'Lowercase1!', named: true, reason: null },
  ])('says what $password needs', ({ password, named, reason }) => {
    Object.assign(libraryEnvironment, { showMissingPasswordRequirement: !!named });
    // The pattern refuses all samples, so the control has errors each time. "lowercase" is long
    // enough and gets the full sentence, "short" the brief start; "Lowercase1!" lacks neither
    // named thing and gives null.
    const rules = [Validators.minLength(8), Validators.pattern(/^[A-Z]*$/)];
    const form = new FormGroup({ password: new FormControl(password, rules) });

    expect(TestBed.inject(UtilService).getPasswordInvalidReason(form)).toBe(reason);
  });

  it('scrolls to a part of a page', async () => {
    vi.useFakeTimers();
    vi.stubGlobal('matchMedia', () => ({ matches: false }));
    const content = Object.assign(document.createElement('ion-content'), {
      innerHTML: '<p id="eggs">Eggs</p>',
      scrollToPoint: vi.fn(),
      // The scroller is declared further down, which works because this function runs only once
      // the timer has fired.
      getScrollElement: async () => scroller,
    });
    const at = (top: number) => ({ top }) as DOMRect;
    const scroller = Object.assign(document.createElement('main'), { scrollTop: 200 });
    vi.spyOn(scroller, 'getBoundingClientRect').mockReturnValue(at(80));
    vi.spyOn(content.firstElementChild!, 'getBoundingClientRect').mockReturnValue(at(500));
    const { scrollElementIntoView } = TestBed.inject(UtilService);

    // No element has this id, so the call must end without scrolling; the single call expected
    // below proves it.
    scrollElementIntoView(content, 'bacon');
    scrollElementIntoView(content, 'eggs');
    await vi.advanceTimersByTimeAsync(300);

    // 200 already scrolled, plus the 420 between element and scroller, minus the margin of 5,
    // gives 615.
    expect(content.scrollToPoint.mock.calls).toEqual([[0, 200 + 500 - 80 - 5, 1000]]);
    vi.useRealTimers();
  });
});
