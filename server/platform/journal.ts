/** What happened here, for people who try things out: requests, log lines, texted codes and e-mails. */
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

  /** A person signs in by reading the code here. */
  texted(message: { phone: string; code: string; requestId: string }): void {
    keep(this.codes, message);
    this.print(`Texted to ${message.phone}: ${message.code}`);
  }

  /** Who has forgotten a password goes on with the link here. */
  mailed(message: { email: string; link: string }): void {
    keep(this.mails, message);
    this.print(`Mailed to ${message.email}: ${message.link}`);
  }

  clear(): void {
    for (const list of [this.requests, this.logs, this.codes, this.mails]) list.length = 0;
  }
}

/** Newest last; a long day of trying things out does not fill the memory. */
function keep<Entry>(list: Entry[], entry: Entry): void {
  list.push(entry);
  if (list.length > 1000) list.shift();
}
