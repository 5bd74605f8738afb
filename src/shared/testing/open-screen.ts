import { Type } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import type { InputsOf } from '../overlays/overlay.service';
import { PageStack } from '../shell/page-stack';

/** Opens a page, a modal or a component for a test, which then uses it like a guest. */
export async function openScreen<Component>(
  component: Type<Component>,
  inputs: InputsOf<Component> = {},
): Promise<Screen<Component>> {
  const fixture = TestBed.createComponent(component);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  const screen = new Screen(fixture);
  await screen.comeBack();
  return screen;
}

export class Screen<Component = unknown> {
  constructor(readonly fixture: ComponentFixture<Component>) {
    const { top } = TestBed.inject(PageStack);
    const { element } = this;
    // Only clear `top` if no other page has replaced this one yet.
    fixture.componentRef.onDestroy(() =>
      top.update((page) => (page === element ? undefined : page)),
    );
  }

  get element(): HTMLElement {
    return this.fixture.nativeElement as HTMLElement;
  }

  /** Returns a screen for one element, such as a card. */
  part(element: HTMLElement): Screen {
    return Object.create(this, { element: { value: element } }) as Screen;
  }

  /** Simulates another page opening on top. */
  leave(): Promise<void> {
    return this.setTop(undefined);
  }

  /** Brings the page back on top. */
  comeBack(): Promise<void> {
    return this.setTop(this.element);
  }

  private async setTop(page: HTMLElement | undefined): Promise<void> {
    TestBed.inject(PageStack).top.set(page);
    await this.fixture.whenStable();
  }

  /** Returns the visible text with single spaces. */
  text(): string {
    return this.element.textContent.replace(/\s+/g, ' ').trim();
  }

  /** Finds a button, link, field or label by its text or label, or by the start of it. */
  find<Control extends HTMLElement = HTMLButtonElement>(name: string): Control | undefined {
    const all = [...this.element.querySelectorAll<Control>(controls)];
    const named = (fits: (own: string) => boolean) =>
      all.find((control) => namesOf(control).some((own) => own && fits(own.trim())));
    return named((own) => own === name) ?? named((own) => own.startsWith(name));
  }

  /** Clicks a button as soon as it's enabled, and waits for the screen to update. */
  async press(name: string): Promise<void> {
    const control = await vi.waitFor(() => {
      const found = this.find(name);
      if (!found || found.disabled) throw new Error(`"${name}" cannot be pressed: ${this.text()}`);
      return found;
    });
    control.click();
    await this.fixture.whenStable();
  }

  /** Selects an option by its text. */
  async select(name: string, option: string): Promise<void> {
    const select = this.field<HTMLSelectElement>(name);
    select.selectedIndex = [...select.options].findIndex(({ text }) => text === option);
    select.dispatchEvent(new Event('change'));
    await this.fixture.whenStable();
  }

  /** Types into a field and leaves it. */
  async fill(name: string, text: string): Promise<void> {
    const input = this.field<HTMLInputElement>(name);
    input.value = text;
    input.dispatchEvent(new Event('input', { bubbles: true }));
    input.dispatchEvent(new Event('blur'));
    await this.fixture.whenStable();
  }

  private field<Field extends HTMLElement>(name: string): Field {
    const found = this.find<HTMLElement>(name);
    const field = found instanceof HTMLLabelElement ? found.control : found;
    if (!field) throw new Error(`There is no field "${name}": ${this.text()}`);
    return field as Field;
  }
}

const controls = 'button, a, label, input, select, textarea, [role=button], [role=option]';

function namesOf(control: HTMLElement): (string | null | undefined)[] {
  return [control.textContent, control.ariaLabel, (control as HTMLInputElement).placeholder];
}
