import { DOCUMENT, inject, Injectable } from '@angular/core';
import { withTimeout } from '../../core/with-timeout';

/** Loads third-party scripts, each one only once. */
@Injectable({ providedIn: 'root' })
export class TemplateService {
  private readonly document = inject(DOCUMENT);
  private readonly scripts = new Map<string, Promise<boolean>>();

  /** Loads a script and returns whether that worked. The next call retries a failed one. */
  loadScript(address: string): Promise<boolean> {
    const loading = this.scripts.get(address) ?? this.add(address);
    this.scripts.set(address, loading);
    return loading;
  }

  private async add(address: string): Promise<boolean> {
    const script = this.document.createElement('script');
    script.src = address;
    const loaded = new Promise((resolve, reject) => {
      script.onload = resolve;
      script.onerror = reject;
    });
    this.document.head.append(script);
    try {
      await withTimeout(15, loaded);
      return true;
    } catch {
      script.remove();
      this.scripts.delete(address);
      return false;
    }
  }
}
