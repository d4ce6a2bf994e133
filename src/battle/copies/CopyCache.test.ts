import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { call, nothing, useSession } from '#net/calls';
import { G } from '#scene/G';
import { loadTables } from '../../../sandbox/game/loadTables';
import { CopyCache } from './CopyCache';
import { enterBy } from './entries';

const [ARENA, COPY, MAP] = [5, 401, 101];
let loaded: (() => void)[];
let answers: (() => void)[];

beforeAll(async () => {
  await loadTables();
  const load = (_map: number, handler?: () => void): void => void loaded.push(handler!);
  Object.assign(G, { sceneManager: { loadSceneById: load } });
  useSession({ send: (_method, _args, reply) => answers.push(() => reply(0, null)), showErrorMsg: vi.fn() });
  enterBy(ARENA, () => call(1, null as never, nothing, null, null, null));
});
beforeEach(() => {
  [loaded, answers] = [[], []];
});

test('whoever presses twice while the map is loading asks for one battle', () => {
  const copies = new CopyCache();
  for (let press = 0; press < 2; press++) copies.enterCopy(COPY, MAP, undefined, false);
  for (const done of loaded) done();
  expect(answers).toHaveLength(1);
});
test('what is settled behind the screen without a battle is no copy to come back to', () => {
  const copies = new CopyCache();
  copies.enterCopy(COPY, MAP, undefined, false, true);
  expect(copies.isInCopy(COPY)).toBe(true);
  answers[0]!();
  expect(copies.isInCopy(COPY)).toBe(false);
});
