/** The one clock of the platform: it can be set, and it can run faster. */
export class Clock {
  private start = { real: Date.now(), shown: Date.now() };
  private speed = 1;

  /** Milliseconds since 1970, as `Date.now()` gives them. */
  now(): number {
    return Math.round(this.start.shown + (Date.now() - this.start.real) * this.speed);
  }

  set(now: number): void {
    this.start = { real: Date.now(), shown: now };
  }

  setSpeed(speed: number): void {
    this.set(this.now());
    this.speed = speed;
  }

  /** Real time again, or normal speed from the given moment on. */
  reset(now = Date.now()): void {
    this.speed = 1;
    this.set(now);
  }
}
