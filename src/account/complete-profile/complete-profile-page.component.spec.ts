import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { ProfileActions } from '../../api/store-actions/profile-actions';
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { signInDana } from '../../api/testing/local-platform';
import { Profile } from '../../core/user/profile';
import { openScreen } from '../../shared/testing/open-screen';
import { CompleteProfilePageComponent } from './complete-profile-page.component';

describe('the page that completes a profile', () => {
  const flows = setUpLocalPlatform();

  it('shows the saved restaurant and birthday after a failed load is retried', async () => {
    TestBed.configureTestingModule({ providers: [provideRouter([{ path: '**', children: [] }])] });
    await signInDana();
    await TestBed.inject(ProfileActions).updateUser(new Profile({ birthday: '1990-02-14' }));
    flows.refuse('GET /stores/by-id-ref-or-slug/*', 500, {});

    const page = await openScreen(CompleteProfilePageComponent);
    await page.press('Try again');

    await vi.waitFor(() => expect(page.text()).toContain('40 Market St'));
    expect(page.text()).toContain('02/14');
    expect(page.find('Edit birthday')).toBeUndefined();
  });
});
