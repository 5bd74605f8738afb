import { libraryEnvironment } from '../config/environment';
import { clock } from '../time/clock';

const levels = {
  log: { channel: 'log', colour: 'green' },
  info: { channel: 'info', colour: 'green' },
  trace: { channel: 'trace', colour: 'green' },
  debug: { channel: 'log', colour: 'magenta' },
  warn: { channel: 'warn', colour: 'darkyellow' },
  error: { channel: 'error', colour: 'lightred' },
  fatal: { channel: 'error', colour: 'lightred' },
} as const;

type Level = keyof typeof levels;

/** Writes to the console what the configuration lets through; each class makes its own, by its name. */
export class LoggerService {
  constructor(private readonly name = 'LoggerService') {}

  log(message: unknown, ...values: unknown[]): void {
    this.write('log', message, values);
  }

  info(message: unknown, ...values: unknown[]): void {
    this.write('info', message, values);
  }

  trace(message: unknown, ...values: unknown[]): void {
    this.write('trace', message, values);
  }

  debug(message: unknown, ...values: unknown[]): void {
    this.write('debug', message, values);
  }

  warn(message: unknown, ...values: unknown[]): void {
    this.write('warn', message, values);
  }

  error(message: unknown, ...values: unknown[]): void {
    this.write('error', message, values);
  }

  fatal(message: unknown, ...values: unknown[]): void {
    this.write('fatal', message, values);
  }

  loggable(level: Level): boolean {
    const allowed = libraryEnvironment.loggerLevels ?? [];
    return allowed.includes('all') || allowed.includes(level);
  }

  format(message: unknown, level: Level): string[] {
    const now = new Date(clock.now());
    const head = `[${this.name}] - ${now.toDateString()} ${now.toTimeString()}`;
    const colour = `color:${levels[level].colour};`;
    return [
      `%c ${level.toUpperCase()} %c ${head} \n %c${message}`,
      colour,
      'color:darkcyan;',
      colour,
    ];
  }

  private write(level: Level, message: unknown, values: unknown[]): void {
    if (!this.loggable(level)) return;
    console[levels[level].channel](...this.format(message, level), ...values);
  }
}
