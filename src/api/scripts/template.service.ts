import { DOCUMENT, inject, Injectable } from '@angular/core';

/** Brings the scripts of other makers into the document, each one once. */
@Injectable({ providedIn: 'root' })
export class TemplateService {
  private readonly document = inject(DOCUMENT);
  private readonly scripts = new Map<string, Promise<boolean>>();

  /** Answers whether the script can be used, once that is known. One that failed is tried again. */
  loadScript(address: string): Promise<boolean> {
    const loading = this.scripts.get(address) ?? this.add(address);
    this.scripts.set(address, loading);
    return loading;
  }

  private add(address: string): Promise<boolean> {
    const script = this.document.createElement('script');
    script.src = address;
    this.document.head.append(script);
    return new Promise((resolve) => {
      script.onload = () => resolve(true);
      script.onerror = () => {
        script.remove();
        this.scripts.delete(address);
        resolve(false);
      };
    });
  }
}
