/*
 * Runs the captcha component against a fake `grecaptcha` global and a mocked script loader. One
 * test goes through a failed load, two checks in a row and an answered check, with a single
 * component throughout.
 */
import { TestBed } from '@angular/core/testing';
import { TemplateService } from '../../api/scripts/template.service';
import { setUpApi } from '../../api/testing/set-up-api';
import { openScreen } from '../testing/open-screen';
import { ToastService } from '../toasts/toast.service';
import { CaptchaComponent } from './captcha.component';

describe('the captcha', () => {
  afterEach(() => vi.unstubAllGlobals());

  it('can be repeated after it was closed, and reports a missing script', async () => {
    const widgets: { callback(token: string): void }[] = [];
    const execute = vi.fn();
    const grecaptcha = {
      ready: (then: () => void) => then(),
      // `push` returns the new length, so the first widget gets ID 0. That also shows that the
      // component doesn't mistake 0 for a missing widget.
      render: (_place: Element, widget: (typeof widgets)[0]) => widgets.push(widget) - 1,
      ...{ reset: vi.fn(), execute },
    };
    vi.stubGlobal('grecaptcha', grecaptcha);
    setUpApi({ recaptchaKey: 'key' });
    const load = vi.spyOn(TestBed.inject(TemplateService), 'loadScript').mockResolvedValue(false);
    const tell = vi.spyOn(TestBed.inject(ToastService), 'presentFailure').mockReturnValue();
    const { fixture } = await openScreen(CaptchaComponent);
    const tokens: string[] = [];
    fixture.componentInstance.resolved.subscribe((token) => tokens.push(token));

    await fixture.componentInstance.execute();
    expect(tell).toHaveBeenCalledOnce();

    load.mockResolvedValue(true);
    await fixture.componentInstance.execute();
    await fixture.componentInstance.execute();
    expect(widgets).toMatchObject([{ sitekey: 'key' }]);
    // Both checks use widget 0, which was rendered only once.
    expect(execute.mock.calls).toEqual([[0], [0]]);

    widgets[0]!.callback('a person');
    expect(tokens).toEqual(['a person']);
    // Still the one message from the failed load.
    expect(tell).toHaveBeenCalledOnce();
  });
});
