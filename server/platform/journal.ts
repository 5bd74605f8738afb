/** Records requests, logs, texted codes and emails, for developers and tests. */
export class Journal {
  readonly requests: { url: string }[] = [];
  readonly logs: object[] = [];
  readonly codes: { phone: string; code: string; requestId: string }[] = [];
  readonly mails: { email: string; link: string }[] = [];

  constructor(private readonly print: (line: string) => void) {}

  request(entry: { url: string }): void {
    keep(this.requests, entry);
  }

  log(line: object): void {
    keep(this.logs, line);
    this.print(`log ${JSON.stringify(line)}`);
  }

  /** Prints the code to the console, where developers find it to sign in. */
  texted(message: { phone: string; code: string; requestId: string }): void {
    keep(this.codes, message);
    this.print(`Texted to ${message.phone}: ${message.code}`);
  }

  /** Prints the link to the console, where developers find it to reset a password. */
  mailed(message: { email: string; link: string }): void {
    keep(this.mails, message);
    this.print(`Mailed to ${message.email}: ${message.link}`);
  }

  clear(): void {
    for (const list of [this.requests, this.logs, this.codes, this.mails]) list.length = 0;
  }
}

/** Adds an entry at the end. Removes the oldest ones to limit memory. */
function keep<Entry>(list: Entry[], entry: Entry): void {
  list.push(entry);
  if (list.length > 1000) list.shift();
}
