/*
 * Three players with different habits live through a first day in a sandbox world, at hours 8 and
 * 20. At hour 32 the page is opened for one after the other, and whatever it asks is refused. Each
 * player who was asked adds the screen he is left on to one list, which must name nothing but
 * Home. The first day runs without the page, by moving the world's clock.
 */
import { beforeAll, expect, test } from 'vitest';
import { ModuleType } from '#core/screens/ModuleType';
import { stage } from '#engine/stage/Stage';
import { ViewManager } from '#ui/ViewManager';
import { Alert } from '#ui/views/Alert';
import { BaseGUIView } from '#ui/views/BaseGUIView';
import { DAY, HOUR, MINUTE, weekOf } from '../../sandbox/game/time/calendar';
import { type Caller, testWorld } from '../../sandbox/testWorld';
import { press } from '../../test/openWidgets';
import { loadPage, pass, SEED, signIn } from '../../test/page';
import { Habit, SensiblePlayer } from '../../test/soak/player/SensiblePlayer';

const SERVER = 3;
/** Hours at which they play on their first day, and at which they come again. */
const [VISITS, NEXT] = [[8, 20], 32];
const [LOOK, LOOKS] = [500, 30];

beforeAll(loadPage);

/** Opens the page, and refuses or closes whatever opens by itself; tells where he is then, if he was asked anything. */
async function refuseAll(player: Caller): Promise<string[]> {
  await signIn(player);
  let isAsked = false;
  for (let looks = LOOKS; looks; looks--) {
    // Thirty looks with 500 between them make 15000 in all. One look deals with one thing, an
    // alert before a popup, so a stack of popups goes from the top down.
    await pass(LOOK);
    if (Alert.instance?.isShow) {
      isAsked = true;
      stage.within(() => press(Alert.instance!.view.btn_1));
    } else BaseGUIView.popupList.at(-1)?.dismiss();
  }
  return isAsked ? [ModuleType[ViewManager.ground!]!] : [];
}

test('whoever comes on his second day and refuses what he is asked stays where he is', async () => {
  const { world, conditions, join } = await testWorld(weekOf(Date.now()) + 7 * DAY);
  Object.assign(conditions, { settled: false, seed: SEED });
  const start = world.now;
  world.live(SERVER);
  const callers = [Habit.Free, Habit.Few, Habit.Cards].map((habit) => [join(habit, SERVER), habit] as const);
  const people = callers.map((each) => new SensiblePlayer(...each));
  // Counts the hour from the start, not from now: the ten minutes added after each visit at 8
  // shorten the jump to 20 and do not pile up.
  const wait = (hour: number): void => void (conditions.clockAhead += start + hour * HOUR - world.now);
  for (const hour of VISITS) {
    wait(hour);
    for (const player of people) {
      player.visit();
      conditions.clockAhead += 10 * MINUTE;
    }
  }
  wait(NEXT);
  const places: string[] = [];
  for (const [caller] of callers) places.push(...(await refuseAll(caller)));
  expect(places.length).toBeGreaterThan(0);
  expect(new Set(places)).toEqual(new Set(['Home']));
});
