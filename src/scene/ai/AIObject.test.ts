/*
 * Checks how a fighter runs its actions, one after another or side by side, and where it stands on
 * the grid. Steps that only write their name to a log make the order visible, and pass() moves the
 * time of the battle by hand, so no test waits for a real clock.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Animator } from '#engine/world/animation/Animator';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { FightTimer } from '../FightTimer';
import { GridMgr } from '../map/GridMgr';
import { Pool3D } from '../models/Pool3D';
import { AIBase } from './AIBase';
import { AIObject } from './AIObject';
import { AIUtils } from './AIUtils';
import { MoveAI } from './MoveAI';

/**
 * With a delay of 0 it is over within its own start().
 */
class Step extends AIBase {
  constructor(
    private readonly name: string,
    private readonly delay = 0,
  ) {
    super();
  }
  override start(): void {
    // Has to come first: it sets isStop to false, and a step without delay stops further down.
    super.start();
    log.push(this.name);
    if (this.delay) FightTimer.timer.once(this.delay, this, this.stop);
    else this.stop();
  }
  override dispose(): void {
    FightTimer.timer.clearAll(this);
    super.dispose();
  }
}

let log: string[] = [];
let fighter: AIObject;
beforeEach(() => {
  log = [];
  fighter = new AIObject();
  FightTimer.timer.scale = 1;
  GridMgr.clear();
});
/**
 * The timer goes first, so an action that is due has stopped before the fighter updates.
 */
const pass = (milliseconds: number): void => {
  FightTimer.timer.advance(milliseconds);
  fighter.update();
};

test('actions follow one another; others run beside them, once', () => {
  for (const step of [new Step('a', 100), new Step('b'), new Step('c', 100)]) fighter.addAI(step);
  fighter.runtimeAI(new Step('beside', 300));
  expect(log).toEqual([]);
  fighter.start();
  expect(log).toEqual(['a', 'beside']);
  fighter.runtimeAI(new Step('late'));
  expect(log).toEqual(['a', 'beside', 'late']);
  pass(100);
  expect(log.slice(3)).toEqual(['b', 'c']);
  fighter.start();
  // 200 have passed and "beside" takes 300, so isAIStop doesn't wait for actions that run
  // alongside. The second start() has begun nothing anew.
  pass(100);
  expect([log.length, fighter.isAIStop]).toEqual([5, true]);
});

test('a paused fighter goes on with the next action when it may', () => {
  fighter.addAI(new Step('a', 100));
  fighter.addAI(new Step('b'));
  fighter.start();
  fighter.pause();
  pass(100);
  expect(log).toEqual(['a']);
  fighter.resume();
  expect(log).toEqual(['a', 'b']);
});

test.each([
  ['a faster battle', 2, false, 2],
  ['a pause', 2, true, 0],
])('a figure that loads late joins in %s', async (_, speed, isPaused, expected) => {
  const model = new Sprite3D('late');
  const animator = model.addComponent(Animator);
  // Hands over the model within the call, when speed and pause are already set.
  vi.spyOn(Pool3D, 'get').mockImplementationOnce((_url, _wanted, done) => done(model));
  fighter.timeSpeed = speed;
  if (isPaused) fighter.pause();
  fighter.load('late');
  expect(animator.speed).toBe(expected);
  fighter.resume();
  expect(animator.speed).toBe(speed);
});

test('what was stopped never happens', () => {
  fighter.runtimeAI(new Step('hurt', 100));
  fighter.addAI(new Step('a', 50));
  fighter.addAI(new Step('b'));
  fighter.start();
  fighter.stop();
  pass(1000);
  expect(log).toEqual(['a', 'hurt']);
});

test('a runner arrives on time, and stands beside whoever is there already', () => {
  const cell = { x: 2, y: 1 };
  // Takes the cell, so the runner has to end beside it, at x -0.75.
  GridMgr.getPos(cell);
  const move = new MoveAI();
  Object.assign(move, { time: 200, gridPos: cell });
  fighter.addAI(move);
  fighter.addAI(new Step('strike'));
  fighter.start();
  pass(100);
  expect(fighter.transform.localPosition.toArray()).toEqual([-0.375, 0, 2.25]);
  pass(100);
  expect(fighter.transform.localPosition.toArray()).toEqual([-0.75, 0, 4.5]);
  expect(log).toEqual(['strike']);
});

test.each([
  [false, { x: 2, y: 0 }, 0, [0, 0, 0]],
  [false, { x: 0, y: 1 }, 10, [3, 0, 13]],
  [false, { x: 4, y: 2 }, -6, [-3, 0, 0]],
  [true, { x: 0, y: 1 }, 10, [8.7, 0, 4.4]],
])('cells of the grid (sideways %s, %o, from %i)', (isMoveX, cell, start, place) => {
  AIUtils.isMoveX = isMoveX;
  const at = AIUtils.sgposToCpos(cell, start).toArray();
  // Set back before the expectation, which may throw and would leave the flag to other tests.
  AIUtils.isMoveX = false;
  // Adding 0 turns -0 into 0, as toEqual tells the two apart.
  expect(at.map((value) => Math.round(value * 10) / 10 + 0)).toEqual(place);
});
