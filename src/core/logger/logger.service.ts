import { libraryEnvironment } from '../config/environment';
import { clock } from '../time/clock';

const levels = {
  log: { channel: 'log', color: 'green' },
  info: { channel: 'info', color: 'green' },
  trace: { channel: 'trace', color: 'green' },
  debug: { channel: 'log', color: 'magenta' },
  warn: { channel: 'warn', color: 'darkyellow' },
  error: { channel: 'error', color: 'lightred' },
  fatal: { channel: 'error', color: 'lightred' },
} as const;

type Level = keyof typeof levels;

/**
 * Logs to the console, if the configuration allows the level. Each class creates its own logger.
 */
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
    const color = `color:${levels[level].color};`;
    return [
      `%c ${level.toUpperCase()} %c ${head} \n %c${message}`,
      color,
      'color:darkcyan;',
      color,
    ];
  }

  private write(level: Level, message: unknown, values: unknown[]): void {
    if (!this.loggable(level)) return;
    console[levels[level].channel](...this.format(message, level), ...values);
  }
}
