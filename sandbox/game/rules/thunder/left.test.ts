/*
 * Puts players at different points of a run, lets the run end, and counts the letters about a
 * portal reward left behind.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Caller, type TestWorld, testWorld } from '../../../testWorld';
import { DAY } from '../../time/calendar';
import { runOf } from './state';

let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
  place.world.live(1);
});
afterAll(() => place.close());

// One letter is due when the next step could be onto a portal. Status 1 closes the way, and row 5
// is too far from it.
test.each([
  ['stands before the portal', { point: 11, index: 1, status: 2 }, 0, 1],
  ['has beaten the guard, but not chosen a skill', { point: 11, index: 1, status: 1 }, 0, 0],
  ['took its reward', { point: 12, index: 1, status: 1 }, 0, 0],
  ['is on the way', { point: 5, index: 1, status: 2 }, 0, 0],
  ['has done all floors', { point: 12, index: 1, status: 1 }, 3, 0],
])('a player who %s', (name, at, layer, wanted) => {
  const who: Caller = place.grown(`walker ${name}`, 60);
  place.world.act(() => Object.assign(runOf(who.session), { at, layer, path: [at] }));
  // Two days are the length of a run, so the wait passes its end whatever the hour at the start.
  who.wait(2 * DAY);
  place.world.act(() => runOf(who.session));
  const letters = who.letters.filter((title) => title.includes('传送门'));
  expect(letters.length).toBe(wanted);
});
