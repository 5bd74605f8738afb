import { aRestaurant } from '../../core/testing/records';
import { openScreen } from '../../shared/testing/open-screen';
import { ConfirmLocationModalComponent } from './confirm-location-modal.component';

describe('the modal that confirms a restaurant', () => {
  it('stays open with an error if the restaurant cannot be selected', async () => {
    const close = vi.fn();
    const select = vi.fn().mockRejectedValueOnce({ message: 'The menu is being written.' });
    const question = await openScreen(ConfirmLocationModalComponent, {
      selectedLocation: aRestaurant(),
      okButtonText: 'Get in Line',
      select,
      close,
    });

    await question.press('Get in Line');
    expect(question.text()).toContain('The menu is being written.');
    expect(close).not.toHaveBeenCalled();

    await question.press('Get in Line');
    expect(close).toHaveBeenCalledExactlyOnceWith('ok');
  });
});
