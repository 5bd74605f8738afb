const walk = 'assets/lottie/egg-walk-cycle/Egg_Walk_';

/** The animated eggs of the waitlist. Signed-in users get one of their own. */
export const EggmojiType = {
  Chef: `${walk}Chef.json`,
  Cowboy: `${walk}Cowboy.json`,
  Unicorn: `${walk}Unicorn.json`,
  Default: `${walk}White.json`,
} as const;

export type EggmojiType = (typeof EggmojiType)[keyof typeof EggmojiType];
