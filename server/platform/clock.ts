/** The platform's only clock. Developers and tests can set it and change its speed. */
export class Clock {
  private start = { real: Date.now(), shown: Date.now() };
  private speed = 1;

  /** Returns milliseconds since 1970, like `Date.now()`. */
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

  /** Returns to normal speed, and to real time unless `now` is given. */
  reset(now = Date.now()): void {
    this.speed = 1;
    this.set(now);
  }
}
