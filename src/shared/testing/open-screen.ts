import { Type } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import type { InputsOf } from '../overlays/overlay.service';
import { PageStack } from '../shell/page-stack';

/** Mounts a page, a window or a widget, for a test to use it as a guest does. */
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
    // Where a page goes, another one is there already.
    fixture.componentRef.onDestroy(() =>
      top.update((page) => (page === element ? undefined : page)),
    );
  }

  get element(): HTMLElement {
    return this.fixture.nativeElement as HTMLElement;
  }

  /** The same for one part of it, such as a card. */
  part(element: HTMLElement): Screen {
    return Object.create(this, { element: { value: element } }) as Screen;
  }

  /** Another page opens over it. */
  leave(): Promise<void> {
    return this.setTop(undefined);
  }

  /** It is on top again. */
  comeBack(): Promise<void> {
    return this.setTop(this.element);
  }

  private async setTop(page: HTMLElement | undefined): Promise<void> {
    TestBed.inject(PageStack).top.set(page);
    await this.fixture.whenStable();
  }

  /** All that can be read, with single blanks. */
  text(): string {
    return this.element.textContent.replace(/\s+/g, ' ').trim();
  }

  /** The button, link, field or label with this visible or spoken name, or with one that begins so. */
  find<Control extends HTMLElement = HTMLButtonElement>(name: string): Control | undefined {
    const all = [...this.element.querySelectorAll<Control>(controls)];
    const named = (fits: (own: string) => boolean) =>
      all.find((control) => namesOf(control).some((own) => own && fits(own.trim())));
    return named((own) => own === name) ?? named((own) => own.startsWith(name));
  }

  /** Waits until it is there and can be pressed, and until the screen has followed. */
  async press(name: string): Promise<void> {
    const control = await vi.waitFor(() => {
      const found = this.find(name);
      if (!found || found.disabled) throw new Error(`"${name}" cannot be pressed: ${this.text()}`);
      return found;
    });
    control.click();
    await this.fixture.whenStable();
  }

  /** Takes the option that reads like this from the list of this name. */
  async select(name: string, option: string): Promise<void> {
    const select = this.field<HTMLSelectElement>(name);
    select.selectedIndex = [...select.options].findIndex(({ text }) => text === option);
    select.dispatchEvent(new Event('change'));
    await this.fixture.whenStable();
  }

  /** Types into the field of this name, and leaves it. */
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
