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

  /** The channels that are written to when every operation is called once. */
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
  ])('lets $levels through', ({ levels, channels }) => {
    expect(written(levels)).toEqual(channels);
  });

  it('lets errors through where the build says nothing', () => {
    expect(written(loggerLevels)).toEqual(['error', 'error']);
  });

  it('names the class and passes further values on as they are', () => {
    const error = vi.spyOn(console, 'error').mockImplementation(() => undefined);
    const failure = new Error('refused');

    new LoggerService('ApiHelper').error('No answer', failure);

    const [head, ...rest] = error.mock.lastCall!;
    expect(head).toMatch(/^%c ERROR %c \[ApiHelper\] - .+ \n %cNo answer$/);
    expect(rest).toEqual(['color:lightred;', 'color:darkcyan;', 'color:lightred;', failure]);
    expect(rest.at(-1)).toBe(failure);
  });
});
