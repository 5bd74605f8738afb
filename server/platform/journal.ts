/** Records requests, logs, texted codes and emails, for developers and tests. */
export class Journal {
  readonly requests: { url: string }[] = [];
  readonly logs: object[] = [];
  readonly codes: { phone: string; code: string; requestId: string }[] = [];
  readonly mails: { email: string; link: string }[] = [];

  constructor(private readonly print: (line: string) => void) {}

  addRequest(entry: { url: string }): void {
    append(this.requests, entry);
  }

  addLog(line: object): void {
    append(this.logs, line);
    this.print(`log ${JSON.stringify(line)}`);
  }

  /** Prints the code to the console, where developers find it to sign in. */
  addCode(message: { phone: string; code: string; requestId: string }): void {
    append(this.codes, message);
    this.print(`Texted to ${message.phone}: ${message.code}`);
  }

  /** Prints the link to the console, where developers find it to reset a password. */
  addMail(message: { email: string; link: string }): void {
    append(this.mails, message);
    this.print(`Mailed to ${message.email}: ${message.link}`);
  }

  clear(): void {
    for (const list of [this.requests, this.logs, this.codes, this.mails]) list.length = 0;
  }
}

/** Adds an entry at the end. Removes the oldest ones to limit memory. */
function append<Entry>(list: Entry[], entry: Entry): void {
  list.push(entry);
  if (list.length > 1000) list.shift();
}
