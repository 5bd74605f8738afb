import { TestBed } from '@angular/core/testing';
import { AlertActions } from '../../api/store-actions/alert-actions';
import { FailureActions } from '../../api/store-actions/failure-actions';
import { provideAppStore } from '../../core/state/provide-app-store';
import { FakeOverlays, setUpOverlays } from '../../shared/testing/fake-overlays';
import { AppWideAlert } from './app-wide-alert';

describe('the app-wide alert', () => {
  let ask: FakeOverlays['ask'];

  function openWith(alert: Parameters<AlertActions['openAlertModalWith']>[0]): void {
    TestBed.inject(AlertActions).openAlertModalWith(alert);
  }

  beforeEach(() => {
    ({ ask } = setUpOverlays());
    TestBed.configureTestingModule({ providers: [provideAppStore()] });
    TestBed.inject(AppWideAlert).shown.subscribe();
  });

  it.each([
    { what: 'nothing', description: undefined, shown: '' },
    { what: 'a text', description: 'Sold out.', shown: 'Sold out.' },
    {
      what: 'a failure',
      description: { error: { message: 'Sold out.' }, message: 'Http failure' },
      shown: 'Sold out.',
    },
    { what: 'a record', description: { num: 7 }, shown: '{\n  &quot;num&quot;: 7\n}' },
    {
      what: 'several of them',
      description: ['Sold out.', { message: 'Closed.' }],
      shown: 'Sold out.<br>Closed.',
    },
  ])('puts $what into words', ({ description, shown }) => {
    openWith({ title: '', description });

    expect(ask).toHaveBeenCalledWith(
      expect.objectContaining({ title: 'Alert', description: shown, okButtonText: 'OK' }),
    );
  });

  it('shows a line for each error that the flows have recorded', () => {
    const alerts = TestBed.inject(AlertActions);
    const failures = TestBed.inject(FailureActions);
    alerts.openModalWithErrors('Heads up');
    expect(ask).not.toHaveBeenCalled();

    failures.handleActionError({ error: { message: 'The time has passed.' } });
    failures.appendError('Toast & <b>jam</b> are sold out.');
    alerts.openModalWithErrors('Heads up');

    const description = 'The time has passed.<br>Toast &amp; &lt;b&gt;jam&lt;/b&gt; are sold out.';
    expect(ask).toHaveBeenCalledWith(expect.objectContaining({ title: 'Heads up', description }));
  });
});
