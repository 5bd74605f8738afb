import { TestBed } from '@angular/core/testing';
import { aRestaurant } from '../../core/testing/records';
import { ConfirmLocationModalComponent } from './confirm-location-modal.component';

describe('the question for a restaurant', () => {
  it('stays open, and says why, when the restaurant cannot be selected', async () => {
    const fixture = TestBed.createComponent(ConfirmLocationModalComponent);
    const choose = vi.fn().mockRejectedValue({ message: 'The menu is being written.' });
    const inputs = { selectedLocation: aRestaurant(), okButtonText: 'Get in Line', choose };
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
    const page = fixture.nativeElement as HTMLElement;

    const button = page.querySelector<HTMLButtonElement>('.btn--primary')!;
    button.click();
    await fixture.whenStable();

    expect(choose).toHaveBeenCalledExactlyOnceWith('ok');
    expect(page.textContent).toContain('The menu is being written.');
    expect(button.disabled).toBe(false);
  });
});
