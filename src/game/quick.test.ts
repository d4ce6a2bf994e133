/*
 * Taps the same place again and again, faster than a patient player would, and reports buttons
 * that stay deaf. A seeded player opens a share of the screens with plenty of money, and the dice
 * of the world choose the places to tap. Whether a tap was heard is told by lastPress, which is
 * compared before and after it.
 */
import { beforeAll, expect, test } from 'vitest';
import { ModuleType } from '#core/screens/ModuleType';
import { GButton } from '#engine/interface/GButton';
import { lastPress } from '#net/calls';
import { MoneyId } from '#rules/player/MoneyId';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { give } from '../../sandbox/game/goods/bag';
import { testWorld } from '../../sandbox/testWorld';
import { closeAll, loadPage, pass, SEED, signIn } from '../../test/page';
import { choose, doors, hearerAt, tap } from '../../test/presses';

/** Places on each screen, and one in so many screens. */
const [PLACES, SHARE] = [6, 4];
/** A trial that finds less to press proves nothing. */
const LEAST = 50;
/** Milliseconds between the taps of somebody in a hurry, and how many of them may be ignored in a row. */
const [PACE, IGNORED] = [300, 3];

beforeAll(loadPage);

test('whoever taps on in a hurry is heard before long', async () => {
  const place = await testWorld();
  place.conditions.seed = SEED;
  const player = place.grown('anna', 45);
  await signIn(player);
  const dead = new Set<string>();
  let tried = 0;
  // The seed also picks the share: with a seed of 6 it takes the screens 2, 6, 10 and so on.
  for (const [module, tab] of (await doors()).filter((_, i) => i % SHARE === SEED % SHARE)) {
    if (!ModuleUtil.isModuleOpen(module, tab, false)) continue;
    place.world.act(() => Object.values(MoneyId).forEach((id) => give(player.session, [{ id, count: 1e5 }])));
    closeAll();
    ViewManager.showView(module, tab, null as never);
    await pass(900);
    for (let left = PLACES; left; left--) {
      const next = choose((limit) => place.world.roll(limit));
      if (!next) break;
      tried++;
      for (let taps = 0, ignored = 0; taps < 8; taps++) {
        // Looked up anew for each tap, as the one before may have changed the screen.
        const button = hearerAt(next.x, next.y);
        const before = lastPress();
        tap(next.x, next.y);
        // A press that was heard, or a place without a button, starts the count again. Three
        // ignored taps in a row are allowed, and the fourth, 900 ms after the first, is reported.
        ignored = button instanceof GButton && lastPress() === before ? ignored + 1 : 0;
        if (ignored > IGNORED)
          dead.add(`${ModuleType[module]} ${next.path}: ${button!.name} ${(button as GButton).title}`);
        await pass(PACE);
      }
    }
  }
  expect([...dead]).toEqual([]);
  expect(tried).toBeGreaterThan(LEAST);
});
