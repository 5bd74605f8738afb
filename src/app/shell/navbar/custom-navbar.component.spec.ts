import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { setUpFakeApi, signInAs } from '../../../api/testing/set-up-api';
import { ENVIRONMENT } from '../../../core/config/environment';
import { User } from '../../../core/user/user';
import { NavigationService } from '../../../shared/shell/navigation.service';
import { openScreen } from '../../../shared/testing/open-screen';
import { CustomNavbarComponent } from './custom-navbar.component';

it('the navigation bar hides the menu button if the drawer would be empty', async () => {
  setUpFakeApi();
  TestBed.configureTestingModule({ providers: [provideRouter([])] });
  Object.assign(TestBed.inject(ENVIRONMENT), { guestOnly: true, isKiosk: true });

  const bar = await openScreen(CustomNavbarComponent);

  expect([bar.find('Welcome'), bar.find('Menu')]).toEqual([undefined, undefined]);
});

it('the menu does not open if the guest leaves the page while it loads', async () => {
  setUpFakeApi();
  TestBed.configureTestingModule({ providers: [provideRouter([{ path: '**', children: [] }])] });
  const bar = await openScreen(CustomNavbarComponent);

  bar.find('Menu')!.click();
  await TestBed.inject(Router).navigateByUrl('/menu');
  await vi.dynamicImportSettled();

  expect(TestBed.inject(NavigationService).drawerOpen()).toBe(false);
});

it.each([
  { firstname: 'Bea', says: 'Hi, Bea!' },
  { firstname: null, says: 'Hi!' },
])('the navigation bar greets $firstname with "$says"', async ({ firstname, says }) => {
  setUpFakeApi();
  TestBed.configureTestingModule({ providers: [provideRouter([])] });
  signInAs(new User({ firstname }));

  expect((await openScreen(CustomNavbarComponent)).find(says)).toBeDefined();
});
