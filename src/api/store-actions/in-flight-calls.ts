/** Joins identical calls while the first one is pending, so that a second tap does nothing. */
export class InFlightCalls {
  private readonly running = new Map<string, Promise<unknown>>();

  /**
   * Runs a function, or joins the pending run with the same `call`. That must list everything the
   * result depends on.
   */
  async share<Result>(call: unknown[], run: () => Promise<Result>): Promise<Result> {
    const key = JSON.stringify(call);
    const running = this.running.get(key) ?? run().finally(() => this.running.delete(key));
    this.running.set(key, running);
    return running as Promise<Result>;
  }
}
