import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { playApi, signInAs } from '../../../api/testing/play-api';
import { User } from '../../../core/user/user';
import { openScreen } from '../../../shared/testing/open-screen';
import { CustomNavbarComponent } from './custom-navbar.component';

it.each([
  { firstname: 'Bea', says: 'Hi, Bea!' },
  { firstname: null, says: 'Hi!' },
])('the bar at the top greets $firstname with "$says"', async ({ firstname, says }) => {
  playApi();
  TestBed.configureTestingModule({ providers: [provideRouter([])] });
  signInAs(new User({ firstname }));

  expect((await openScreen(CustomNavbarComponent)).find(says)).toBeDefined();
});
