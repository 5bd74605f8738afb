import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { setUpApi } from '../testing/set-up-api';
import { TemplateService } from '../scripts/template.service';
import { Challenges } from './challenges';

interface Question {
  callback(token: string, isCleared: boolean): void;
}

describe("Cloudflare's challenge", () => {
  let questions: Question[];
  const layers = () => document.querySelectorAll('dialog').length;

  beforeEach(() => {
    questions = [];
    const render = (_place: Element, question: Question) => void questions.push(question);
    Object.assign(window, { turnstile: { render } });
    // The tests' browser doesn't support modal dialogs.
    HTMLDialogElement.prototype.showModal ??= function (this: HTMLDialogElement) {
      this.open = true;
    };
    setUpApi({ apiBaseUrl: `${location.origin}/api`, cloudflareTurnstileSiteKey: 'key' }, [
      { provide: TemplateService, useValue: { loadScript: async () => true } },
    ]);
  });

  it('appears once for all waiting requests, and again the next time', async () => {
    const failure = new HttpErrorResponse({ status: 403 });
    const challenges = TestBed.inject(Challenges);
    const waiting = [challenges.solve(failure), challenges.solve(failure)];
    await vi.waitFor(() => expect(questions).toHaveLength(1));
    expect(layers()).toBe(1);
    questions[0]!.callback('token', true);
    await Promise.all(waiting);
    expect(layers()).toBe(0);

    const refused = challenges.solve(failure);
    await vi.waitFor(() => expect(questions).toHaveLength(2));
    questions[1]!.callback('token', false);
    await expect(refused).rejects.toThrow('Unable to obtain pre-clearance');
    expect(layers()).toBe(0);
  });
});
