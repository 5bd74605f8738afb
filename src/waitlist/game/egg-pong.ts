import { Bodies, Body, Composite, Engine, Events } from 'matter-js';

const egg = { width: 60, height: 80, radius: 30 };
const paddle = { width: 160, height: 24, radius: 10 };
const wall = 200;

interface Placement {
  x: number;
  y: number;
  angle: number;
}

/**
 * The physics of the game: an egg bounces off the walls and the paddle, and gets faster with each
 * hit.
 */
export class EggPong {
  private readonly engine = Engine.create({ gravity: { x: 0.05, y: 0.05 } });
  private readonly egg: Body;
  private readonly paddle: Body;

  score = 0;
  isOver = false;

  /** Takes sizes in pixels. `bottomInset` is the height of the phone's own controls. */
  constructor(
    readonly width: number,
    readonly height: number,
    bottomInset = 0,
    random = Math.random,
  ) {
    const still = { isStatic: true, restitution: 1, friction: 0 };
    this.egg = Bodies.rectangle(width / 2, 50, egg.width, egg.height, {
      chamfer: { radius: egg.radius },
      friction: 0,
      frictionAir: 0,
      frictionStatic: 0,
      restitution: 1,
      inertia: Infinity,
      slop: 0,
    });
    const { width: long, height: thick, radius } = paddle;
    this.paddle = Bodies.rectangle(width / 2, 0.9 * height - bottomInset, long, thick, {
      ...still,
      chamfer: { radius },
    });
    Composite.add(this.engine.world, [
      this.egg,
      this.paddle,
      Bodies.rectangle(-wall / 2, height / 2, wall, 3 * height, still),
      Bodies.rectangle(width + wall / 2, height / 2, wall, 3 * height, still),
      Bodies.rectangle(width / 2, -wall / 2, 3 * width, wall, still),
    ]);
    Events.on(this.engine, 'collisionStart', ({ pairs }) => {
      const bodies = pairs.flatMap(({ bodyA, bodyB }) => [bodyA, bodyB]);
      if (bodies.includes(this.paddle)) this.countHit();
    });
    // Push the egg downward at a random angle.
    const direction = 1.1 + random();
    const push = { x: 0.08 * Math.cos(direction), y: 0.08 * Math.sin(direction) };
    Body.applyForce(this.egg, this.egg.position, push);
  }

  movePaddle(x: number): void {
    Body.setPosition(this.paddle, { x, y: this.paddle.position.y });
  }

  /** Advances the game by 1/60 of a second. */
  step(): void {
    if (this.isOver) return;
    Engine.update(this.engine, 1000 / 60);
    const lowest = this.paddle.position.y + paddle.height / 2 + 0.1 * this.height;
    this.isOver = this.egg.position.y + egg.height / 2 > lowest;
  }

  get eggPosition(): Placement {
    const { position, velocity } = this.egg;
    return { ...position, angle: Math.atan2(velocity.y, velocity.x) + 1.5 };
  }

  get paddlePosition(): Placement {
    return { ...this.paddle.position, angle: 0 };
  }

  private countHit(): void {
    this.score += 1;
    const faster = 1 + 0.15 / this.score;
    const { x, y } = this.egg.velocity;
    Body.setVelocity(this.egg, { x: x * faster, y: y * faster });
  }
}
