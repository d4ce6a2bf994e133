/*
 * Plays short battles on the player's own side and checks whom the camera follows and what remains
 * of a fighter after a blow, a death or a revival. The tests build their side through join and
 * then move FightTimer by hand, so the second before a figure is removed passes without waiting.
 * Camera moves raised by the side collect in shifts.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { HeroRow } from '#core/tables/t_hero';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { Identity, Identity12 } from '#net/Identity';
import { FightTimer } from '../FightTimer';
import { GridMgr } from '../map/GridMgr';
import { Action } from '../models/AnimatorCtr';
import { Format } from './Format';
import { Hero } from './Hero';
import { Impression } from './Impression';

const TANK = 4;
const HEALER = 8;
let side: Format;
let shifts: number[];

function join(position: number, y: number, career: number): Hero {
  const hero = new Hero();
  hero.entityId = new Identity12(0, 0, 0, 0, position);
  hero.posIndex = position;
  hero.gridpos = { x: position, y };
  // The row has no phyle, so a death takes the first entry of DEATHS.
  hero.thero = { career } as HeroRow;
  // Until this call life and maximum are both 1, and any life set later would be cut to 1.
  hero.initHp(100, 100);
  side.addMember(hero);
  return hero;
}
beforeEach(() => {
  GridMgr.clear();
  shifts = [];
  side = new Format(new Identity(1, 1, 1, 1), new Sprite3D(), true);
  Dispatcher.on(LocalEventName.SetFollowZ, null, (by: number) => shifts.push(by));
  // Vitest runs the returned function after each test, so listeners don't pile up.
  return () => Dispatcher.off(LocalEventName.SetFollowZ);
});

test('the camera follows the rearmost who fights from afar, or the rearmost of all', () => {
  const tank = join(1, 0, TANK);
  expect(side.follow).toBe(tank);
  // The tank at y 0 stands further back, but career 8 is in BEHIND and takes precedence.
  const front = join(2, 2, HEALER);
  expect(side.follow).toBe(front);
  const healer = join(3, 1, HEALER);
  expect(side.follow).toBe(healer);
});

test('the dead stay known; the camera stays where it was', () => {
  join(1, 0, TANK);
  const healer = join(2, 1, HEALER);
  healer.hurt(100, 101, 0);
  // A blow that arrives after death is ignored: without a revival its 50 life isn't taken over.
  healer.hurt(10, 101, 50);
  expect([healer.isDead, healer.hp]).toEqual([true, 0]);
  FightTimer.timer.advance(1000);
  expect([healer.active, side.getMemberByPosIndex(2), side.follow?.posIndex]).toEqual([false, healer, 1]);
  expect(shifts).toEqual([-3]);
  healer.revive(40, healer.transform.localPosition.clone());
  expect([healer.isDead, healer.active, healer.hp]).toEqual([false, true, 40]);
});

test('who comes without life falls where he stands, and is gone after a second', () => {
  const hero = join(1, 0, TANK);
  const play = vi.spyOn(hero, 'play');
  hero.initHp(0, 100);
  expect([hero.isDead, hero.active, play.mock.calls]).toEqual([true, true, [[Action.Die]]]);
  FightTimer.timer.advance(1000);
  expect(hero.active).toBe(false);
});

test('life never exceeds its maximum, and a revival in time keeps the figure', () => {
  const hero = join(1, 0, TANK);
  hero.hurt(0, 102, 900);
  expect(hero.hp).toBe(100);
  hero.hp = 0;
  hero.revive(10, hero.transform.localPosition.clone());
  // The removal would have been due after 1000, but revive has cancelled it.
  FightTimer.timer.advance(2000);
  expect(hero.active).toBe(true);
});

test('blows are seen on the figure, burning is not', () => {
  const hit = vi.spyOn(Impression.prototype, 'hit');
  const hero = join(1, 0, TANK);
  hero.hurt(10, 7, 90);
  expect(hit).not.toHaveBeenCalled();
  hero.hurt(10, 1, 80);
  expect(hit).toHaveBeenCalledOnce();
  hit.mockRestore();
});

test('the fallen go on crumbling while the battle is paused', () => {
  const pass = vi.spyOn(Impression.prototype, 'pass');
  join(1, 0, TANK);
  join(2, 1, HEALER).hp = 0;
  FightTimer.timerBack.advance(16);
  side.backUpdate();
  // Both fighters get backUpdate, but only the dead one passes the 16 ms.
  expect(pass.mock.calls).toEqual([[16]]);
  pass.mockRestore();
});
