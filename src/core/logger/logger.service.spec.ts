import { libraryEnvironment } from '../config/environment';
import { LoggerService } from './logger.service';

describe('LoggerService', () => {
  const { loggerLevels } = libraryEnvironment;
  const channels = ['log', 'info', 'trace', 'warn', 'error'] as const;
  const operations = ['log', 'info', 'trace', 'debug', 'warn', 'error', 'fatal'] as const;

  afterEach(() => {
    libraryEnvironment.loggerLevels = loggerLevels;
    vi.restoreAllMocks();
  });

  /** Calls each method once and returns the console methods that were used. */
  function written(levels: string | string[] | undefined): string[] {
    libraryEnvironment.loggerLevels = levels;
    const used: string[] = [];
    for (const channel of channels) {
      vi.spyOn(console, channel).mockImplementation(() => used.push(channel));
    }
    const logger = new LoggerService('Test');
    for (const operation of operations) logger[operation]('A message');
    return used;
  }

  it.each([
    { levels: 'none', channels: [] },
    { levels: 'error, fatal', channels: ['error', 'error'] },
    { levels: ['debug', 'warn'], channels: ['log', 'warn'] },
    { levels: ['all'], channels: ['log', 'info', 'trace', 'log', 'warn', 'error', 'error'] },
  ])('with levels $levels, logs to $channels', ({ levels, channels }) => {
    expect(written(levels)).toEqual(channels);
  });

  it('without configured levels, logs only errors', () => {
    expect(written(loggerLevels)).toEqual(['error', 'error']);
  });

  it('a message includes the class name and passes other values unchanged', () => {
    const error = vi.spyOn(console, 'error').mockImplementation(() => undefined);
    const failure = new Error('refused');

    new LoggerService('ApiHelper').error('No answer', failure);

    const [head, ...rest] = error.mock.lastCall!;
    expect(head).toMatch(/^%c ERROR %c \[ApiHelper\] - .+ \n %cNo answer$/);
    expect(rest).toEqual(['color:lightred;', 'color:darkcyan;', 'color:lightred;', failure]);
    expect(rest.at(-1)).toBe(failure);
  });
});
