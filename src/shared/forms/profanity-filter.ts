import { computed, inject, Injectable } from '@angular/core';
import type { ValidatorFn } from '@angular/forms';
import { StoreHandle } from '../../core/state/root-state';
import { badWords, alwaysBadWords } from './bad-words';

/** Rejects offensive names, because restaurants call them out. */
@Injectable({ providedIn: 'root' })
export class ProfanityFilter {
  private readonly cmsOptions = inject(StoreHandle).localAppState.cmsOptions;

  private readonly badWord = computed(() => {
    const excluded = this.wordsOf('ExcludedBadWordsList').map((word) => word.toLowerCase());
    const words = [
      ...badWords.filter((word) => !excluded.includes(word)),
      ...alwaysBadWords,
      ...this.wordsOf('AddedBadWordsList'),
    ];
    const pattern = words.map((word) => word.replace(/[^\w\s]/g, '\\$&')).join('|');
    return new RegExp(`\\b(${pattern})\\b`, 'gi');
  });

  isProfaneText(text: string): boolean {
    return text.search(this.badWord()) >= 0;
  }

  /** Sets the error `isprofane`. */
  profanityValidator(): ValidatorFn {
    return ({ value }) => (value && this.isProfaneText(String(value)) ? { isprofane: true } : null);
  }

  /** Reads a list from the CMS, which stores it as a text with commas. */
  private wordsOf(option: string): string[] {
    const { value } = this.cmsOptions()?.find(({ name }) => name === option) ?? {};
    return String(value ?? '')
      .split(',')
      .map((word) => word.trim())
      .filter(Boolean);
  }
}
