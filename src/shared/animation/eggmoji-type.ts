const walk = 'assets/lottie/egg-walk-cycle/Egg_Walk_';

/** The eggs that walk with the guests of the waitlist; signed-in guests get one of their own. */
export const EggmojiType = {
  Chef: `${walk}Chef.json`,
  Cowboy: `${walk}Cowboy.json`,
  Unicorn: `${walk}Unicorn.json`,
  Default: `${walk}White.json`,
} as const;

export type EggmojiType = (typeof EggmojiType)[keyof typeof EggmojiType];
