import { ComponentFixture, TestBed } from '@angular/core/testing';
import {
  CustomQuantitySelectorComponent,
  QuantityChange,
} from './custom-quantity-selector.component';

describe('the quantity selector', () => {
  let fixture: ComponentFixture<CustomQuantitySelectorComponent>;
  let changes: QuantityChange[];
  let refuses = false;

  async function show(inputs: object): Promise<void> {
    fixture = TestBed.createComponent(CustomQuantitySelectorComponent);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    changes = [];
    fixture.componentInstance.valueChanged.subscribe((change) => {
      changes.push(change);
      if (!refuses) fixture.componentRef.setInput('value', change.value);
    });
    await fixture.whenStable();
  }

  const button = (name: string) =>
    (fixture.nativeElement as HTMLElement).querySelector<HTMLButtonElement>(
      `button[aria-label="${name} Quantity"]`,
    )!;
  const canPress = () => [!button('Decrease').disabled, !button('Increase').disabled];

  async function press(...names: string[]): Promise<string> {
    for (const name of names) {
      button(name).click();
      await fixture.whenStable();
    }
    return fixture.nativeElement.querySelector('output').textContent;
  }

  it('stops at 0 when a guest removes a line from the bag', async () => {
    await show({ value: 2, showRemoveIcon: true });

    expect(await press('Decrease')).toBe('1');
    expect(button('Decrease').querySelector('use')?.getAttribute('href')).toContain('24-trash');
    expect(await press('Decrease', 'Decrease')).toBe('0');
    expect(changes.map(({ value }) => value)).toEqual([1, 0, 0]);
  });

  it('skips quantities between 0 and the minimum', async () => {
    await show({ value: 11, min: 10, showRemoveIcon: true });
    expect(await press('Decrease', 'Decrease')).toBe('0');
    expect(await press('Increase')).toBe('10');
  });

  it('reduces a quantity that exceeds a lowered maximum', async () => {
    await show({ value: 6, max: 4 });
    expect(await press('Decrease')).toBe('5');
  });

  it('keeps the quantity if the host rejects a change', async () => {
    await show({ value: 2 });
    refuses = true;
    expect(await press('Increase', 'Decrease')).toBe('2');
    expect(changes.map(({ value }) => value)).toEqual([3, 1]);
    refuses = false;
  });

  it('counts every tap, even before the host has updated the quantity', async () => {
    await show({ value: 2 });
    refuses = true;
    button('Increase').click();
    button('Increase').click();
    expect(changes.map(({ value }) => value)).toEqual([3, 4]);
    refuses = false;
  });

  it.each([
    { inputs: { value: 1, delete: false }, enabled: [false, true] },
    { inputs: { value: 1, delete: false, min: 0 }, enabled: [false, true] },
    { inputs: { value: 99, max: 150 }, enabled: [true, false] },
    { inputs: { value: 99, max: 0 }, enabled: [true, false] },
    { inputs: { value: 4, max: 4 }, enabled: [true, false] },
    { inputs: { value: 3, disabled: true }, enabled: [false, false] },
  ])('enables minus and plus: $enabled with $inputs', async ({ inputs, enabled }) => {
    await show(inputs);
    expect(canPress()).toEqual(enabled);
  });
});
