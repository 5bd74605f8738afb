/*
 * Drives the app-wide alert from the action services through a real store to a faked confirm
 * window, and checks the texts that arrive there. This covers how descriptions of different shapes
 * become one string, and how recorded errors are gathered into a single alert.
 */
import { TestBed } from '@angular/core/testing';
import { AlertActions } from '../../api/store-actions/alert-actions';
import { FailureActions } from '../../api/store-actions/failure-actions';
import { provideAppStore } from '../../core/state/provide-app-store';
import { FakeOverlays, setUpOverlays } from '../../shared/testing/fake-overlays';
import { AppWideAlert } from './app-wide-alert';

describe('the app-wide alert', () => {
  let confirm: FakeOverlays['confirm'];

  function openWith(alert: Parameters<AlertActions['openAlertModalWith']>[0]): void {
    TestBed.inject(AlertActions).openAlertModalWith(alert);
  }

  beforeEach(() => {
    ({ confirm } = setUpOverlays());
    TestBed.configureTestingModule({ providers: [provideAppStore()] });
    // Nothing is shown without a subscriber, so the test has to subscribe before it requests an
    // alert.
    TestBed.inject(AppWideAlert).watch.subscribe();
  });

  // For the error, the inner message wins over the outer "Http failure". A record without a
  // message is printed as JSON with its quotes escaped, and list entries are joined by a line
  // break.
  it.each([
    { what: 'nothing', description: undefined, shown: '' },
    { what: 'a text', description: 'Sold out.', shown: 'Sold out.' },
    {
      what: 'an error',
      description: { error: { message: 'Sold out.' }, message: 'Http failure' },
      shown: 'Sold out.',
    },
    { what: 'a record', description: { num: 7 }, shown: '{\n  &quot;num&quot;: 7\n}' },
    {
      what: 'a list',
      description: ['Sold out.', { message: 'Closed.' }],
      shown: 'Sold out.<br>Closed.',
    },
  ])('shows $what as text', ({ description, shown }) => {
    openWith({ title: '', description });

    expect(confirm).toHaveBeenCalledWith(
      expect.objectContaining({ title: 'Alert', description: shown, okButtonText: 'OK' }),
    );
  });

  it('shows each recorded error in its own paragraph', () => {
    const alerts = TestBed.inject(AlertActions);
    const failures = TestBed.inject(FailureActions);
    // With no error recorded yet, the request must open nothing.
    alerts.openModalWithErrors('Heads up');
    expect(confirm).not.toHaveBeenCalled();

    failures.handleActionError({ error: { message: 'The time has passed.' } });
    failures.appendError('Toast & <b>jam</b> are sold out.');
    alerts.openModalWithErrors('Heads up');

    // Markup inside an appended error is escaped and appears as typed; only the break between the
    // two errors is real HTML.
    const description = 'The time has passed.<br>Toast &amp; &lt;b&gt;jam&lt;/b&gt; are sold out.';
    expect(confirm).toHaveBeenCalledWith(
      expect.objectContaining({ title: 'Heads up', description }),
    );
  });
});
