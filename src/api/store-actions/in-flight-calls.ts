/** Equal calls share one run while it is under way, so that a second tap changes nothing. */
export class InFlightCalls {
  private readonly running = new Map<string, Promise<unknown>>();

  /** `call` names the run, with everything that it depends on. */
  async share<Result>(call: unknown[], run: () => Promise<Result>): Promise<Result> {
    const key = JSON.stringify(call);
    const running = this.running.get(key) ?? run().finally(() => this.running.delete(key));
    this.running.set(key, running);
    return running as Promise<Result>;
  }
}
