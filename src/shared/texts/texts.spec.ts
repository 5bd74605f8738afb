import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { SvgIconComponent } from '../icon/svg-icon.component';
import { TranslatePipe } from './translate.pipe';

@Component({
  template: `
    <p [title]="key() | translate">{{ key() | translate }}</p>
    <svg [type]="icon()"></svg>
  `,
  imports: [SvgIconComponent, TranslatePipe],
})
class SampleComponent {
  readonly key = signal('Common.Labels.or');
  readonly icon = signal('close');
}

it('texts and icons in a template change with their keys', async () => {
  const fixture = TestBed.createComponent(SampleComponent);
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  expect(page.querySelector('p')).toMatchObject({ textContent: 'or', title: 'or' });
  expect(page.querySelector('svg.icon use')?.getAttribute('href')).toMatch(/sprite\.svg#close$/);

  fixture.componentInstance.icon.set('24-heart');
  await fixture.whenStable();
  expect(page.querySelector('use')?.getAttribute('href')).toMatch(/#24-heart$/);
});
