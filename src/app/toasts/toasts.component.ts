/*
 * Renders the toasts that the service holds, with icon, message and, where there is one, a link.
 * Toasts are tracked by identity, so a new object with the same text counts as another toast and
 * is animated in.
 */
import { Component, inject } from '@angular/core';
import { RouterLink, RouterLinkActive } from '@angular/router';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { ToastService } from '../../shared/toasts/toast.service';

/**
 * Shows the toasts of `ToastService`. The element always exists, so that screen readers announce
 * them.
 */
@Component({
  selector: 'app-toasts',
  template: `
    @for (toast of toasts(); track toast) {
      <p animate.enter="enter" animate.leave="leave">
        <svg class="icon-size--md" [type]="toast.icon"></svg>
        <span [innerHTML]="toast.message"></span>
        @if (toast.link; as link) {
          <a
            class="linkbtn--sm"
            [routerLink]="link.opens"
            routerLinkActive="here"
            (click)="overlays.closeAll()"
            >{{ link.text }}</a
          >
        }
      </p>
    }
  `,
  styleUrl: './toasts.component.scss',
  imports: [RouterLink, RouterLinkActive, SvgIconComponent],
  host: { role: 'status' },
})
export class ToastsComponent {
  /**
   * Messages go into `innerHTML`, where Angular sanitises them: simple markup shows, scripts don't
   * run.
   */
  protected readonly toasts = inject(ToastService).toasts;
  /**
   * A toast can appear over an open modal, so its link closes the overlays as well as navigating.
   */
  protected readonly overlays = inject(OverlayService);
}
