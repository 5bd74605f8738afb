import { TestBed } from '@angular/core/testing';
import { FormControl } from '@angular/forms';
import { setCmsOptions } from '../../core/state/local-app-state/local-app-state.actions';
import { provideAppStore } from '../../core/state/provide-app-store';
import { StoreHandle } from '../../core/state/root-state';
import { ProfanityFilter } from './profanity-filter';

describe('the profanity filter', () => {
  it('rejects whole words only, and uses new lists of the CMS immediately', () => {
    TestBed.configureTestingModule({ providers: [provideAppStore()] });
    const filter = TestBed.inject(ProfanityFilter);
    const name = new FormControl('', filter.profanityValidator());
    const isRefused = (text: string) => {
      name.setValue(text);
      return name.hasError('isprofane');
    };

    expect(['', 'Dana Ho', 'Scunthorpe', 'Plonkwit'].filter(isRefused)).toEqual([]);
    expect(['Shit', 'Dana Crap', 'Dumbass'].filter(isRefused)).toHaveLength(3);

    TestBed.inject(StoreHandle).dispatch(
      setCmsOptions([
        { name: 'AddedBadWordsList', value: 'plonkwit, dringle' },
        { name: 'ExcludedBadWordsList', value: 'Crap, dumbass' },
      ]),
    );
    expect(['Plonkwit', 'a DRINGLE', 'Crap', 'dumbass'].filter(isRefused)).toEqual([
      'Plonkwit',
      'a DRINGLE',
      'dumbass',
    ]);
  });
});
