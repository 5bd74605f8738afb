import { EggPong } from './egg-pong';

describe('egg pong', () => {
  const speedOf = (game: EggPong) => {
    const { x, y } = game.eggPosition;
    game.step();
    return Math.hypot(game.eggPosition.x - x, game.eggPosition.y - y);
  };

  it('an egg that falls past the paddle ends the game', () => {
    const game = new EggPong(390, 780);
    game.movePaddle(-500);
    for (let steps = 0; steps < 2000 && !game.isOver; steps++) game.step();
    expect(game).toMatchObject({ isOver: true, score: 0 });
  });

  it('each hit makes the egg faster and the game continues', () => {
    const game = new EggPong(390, 780);
    const before = speedOf(game);
    for (let steps = 0; steps < 20_000 && game.score < 5; steps++) {
      game.movePaddle(game.eggPosition.x);
      game.step();
    }
    expect(game).toMatchObject({ isOver: false, score: 5 });
    expect(speedOf(game)).toBeGreaterThan(1.2 * before);
  });
});
