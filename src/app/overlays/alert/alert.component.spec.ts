/*
 * Renders the alert modal against a real store and checks what the guest sees and what leaves the
 * component. Content goes in through an action and the state, the answer comes out through a
 * mocked close function, and a typed name is read back from the store.
 */
import { TestBed } from '@angular/core/testing';
import { AlertContent } from '../../../core/content/alert-content';
import { openAlertModal } from '../../../core/state/app-state/app-state.actions';
import { provideAppStore } from '../../../core/state/provide-app-store';
import { StoreHandle } from '../../../core/state/root-state';
import { AlertComponent } from './alert.component';

describe('the alert modal', () => {
  const close = vi.fn();

  async function show(content: Partial<AlertContent>) {
    const store = TestBed.inject(StoreHandle);
    // The component has no input for its content, so the alert has to reach it through the state.
    store.dispatch(
      openAlertModal(new AlertContent({ title: 'Heads up', button: 'OK', ...content })),
    );
    const fixture = TestBed.createComponent(AlertComponent);
    fixture.componentRef.setInput('close', close);
    await fixture.whenStable();
    const element: HTMLElement = fixture.nativeElement;
    return { fixture, element, store };
  }

  beforeEach(() => TestBed.configureTestingModule({ providers: [provideAppStore()] }));

  // The selector 'p b' finds something only if the markup in the text was parsed, not printed as
  // characters.
  it.each([
    { lines: ['<b>Soon</b>'], shown: 'p b', count: 1 },
    { lines: ['One', '<b>Two</b>', 'Three'], shown: 'li', count: 3 },
  ])('shows a single text as HTML and several as a list', async (one) => {
    const { element } = await show({ description: one.lines, subTitle: 'News' });
    expect(element.querySelectorAll(one.shown)).toHaveLength(one.count);
  });

  it('accepts a name of up to 24 characters for a favorite', async () => {
    const { fixture, element, store } = await show({ hasFormField: true });
    const field = element.querySelector('input')!;
    const confirm = element.querySelector<HTMLButtonElement>('.btn--primary')!;
    const type = async (name: string) => {
      field.value = name;
      field.dispatchEvent(new Event('input'));
      await fixture.whenStable();
      return confirm.disabled;
    };

    // The limits from both sides: 0 and 25 characters keep the button disabled, while "Sunday with
    // the children" has exactly 24 and enables it.
    expect(await type('')).toBe(true);
    expect(await type('x'.repeat(25))).toBe(true);
    expect(await type('Sunday with the children')).toBe(false);
    confirm.click();

    expect(close).toHaveBeenCalledWith(true);
    expect(store.getValue().appState.favoriteName).toBe('Sunday with the children');
  });
});
