/*
 * Replaces the text of its host element once, on initialisation, with the translation of the key
 * written there, ignoring whitespace around it.
 */
import { Directive, ElementRef, inject, OnInit } from '@angular/core';
import { translate } from '../../core/texts/translate';

/** `<span translate>Common.Labels.Or</span>` */
@Directive({ selector: '[translate]' })
export class TranslateDirective implements OnInit {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  ngOnInit(): void {
    this.element.textContent = translate(this.element.textContent.trim());
  }
}
