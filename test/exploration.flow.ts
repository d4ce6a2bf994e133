/*
 * One account at stage 60 plays both modes in a single page, and its progress is checked against
 * the role the sandbox keeps. The first mode has to leave highestLayer at 2. For the second, a way
 * is planned from the places the client holds before any of them is pressed; each place is then
 * answered by its kind, and the next one waits until the cache shows status 2. The kept run is
 * handed in as a function, so each look at it fetches it afresh.
 */
import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { copyThunderEventTable } from '#core/tables/t_copy_thunder_event';
import { skillTable } from '#core/tables/t_skill';
import { GATE, GUARDS, ShenJieEvent } from '#rules/copies/shenjie';
import { canStepTo, ThunderEvent } from '#rules/copies/thunder';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

/**
 * The point is a row of the floor, the index tells places of one row apart, and the kind is looked
 * up from the event, as the client's own points lack it here.
 */
interface Place {
  point: number;
  index: number;
  status: number;
  kind: number;
}
interface Run {
  skills: number[];
  /** The places of hired heroes in the line-up. */
  places: object;
}
interface Kept {
  shenjieexplore: { highestLayer: number };
  periods: { thunder: { state: Run } };
}

/** Clears a layer with its quiz and its chest, and enters the next one. */
async function clearLayer(player: Player): Promise<void> {
  const { page } = player;
  const cellOf = (event: ShenJieEvent): Promise<string | undefined> =>
    page.evaluate((wanted) => {
      const { shenjieInfo } = theGame.Cache.shenjieExplore;
      // Cells are the keys of positionEvents, so a string comes back. Without such an event it is
      // undefined, and the press would look for btn_boxundefined.
      return Object.entries(shenjieInfo!.positionEvents).find(([, each]) => each.event === wanted)?.[0];
    }, event);

  await player.press('btn_copy');
  await player.press('btn_shenjie');
  await player.press('btn_camp');
  await player.press('btn_risk');
  // GATE is fought last, wherever GUARDS lists it. The filter makes a new array, so the shared
  // list keeps its order.
  for (const guard of [...GUARDS.filter((each) => each !== GATE), GATE]) {
    await player.press(`btn_boss${guard}`);
    // one fight is watched, the others run in the background
    if (guard === GUARDS[1]) await player.press('cb_continuousFight');
    await player.press('btn_fight');
    if (guard === GUARDS[0]) await player.skipBattle();
    // Only a value of exactly 0 ends the wait. While the info or the entry of this cell is
    // missing, undefined is compared and the wait goes on.
    await player.until((cell) => theGame.Cache.shenjieExplore.shenjieInfo?.monsterBloods[cell] === 0, guard);
    await player.reaches('btn_rank');
  }
  await player.press(`btn_box${await cellOf(ShenJieEvent.Quiz)}`);
  await player.press('btn_ok');
  for (const question of [1, 2, 3]) {
    await player.reads(`第${question}/3题`);
    await player.pressText('A、');
  }
  await player.press(`btn_box${await cellOf(ShenJieEvent.Chest)}`);
  await player.press('btn_ok');
  await player.closeGains();
  await player.press('btn_enter');
  await player.press('btn_2');
  await player.reads('本层收获');
}

/** The places from here to the portal, with as few fights as possible. */
function wayOf(places: readonly Place[], from: Place): Place[] {
  const width = (row: number): number => places.filter(({ point }) => point === row).length;
  const { length } = places;
  const walk = (at: Place): Place[] => {
    // Planning treats each place as done, with the status 2 that crossFloor awaits before it moves
    // on. It relies on canStepTo leading onward: a step back to an earlier place would make the
    // recursion endless.
    const next = places.filter((each) => canStepTo({ ...at, status: 2 }, each, width)).map(walk);
    const fights = (way: readonly Place[]): number =>
      way.length ? way.filter(({ kind }) => kind >= ThunderEvent.Guard).length : length;
    // The way with the fewest fights is sorted to the front: for ways with 3 and 2 fights the
    // difference is 1, so the second one wins. Equal ways keep the order of the places, as the
    // sort is stable. Where no step is possible, the way ends.
    return [at, ...(next.sort((a, b) => fights(a) - fights(b))[0] ?? [])];
  };
  // Each way begins with the place it was asked for, so the start is cut off and isn't pressed.
  return walk(from).slice(1);
}

/** Crosses a floor with a hired hero. On the way the page is loaded again, which must change nothing. */
async function crossFloor(player: Player, sandbox: Sandbox, runOf: () => Promise<Run>): Promise<void> {
  const { page } = player;
  const enter = async (): Promise<void> => {
    await player.press('btn_xuni');
    await player.press('btn_thunder');
  };
  const placesOf = async (): Promise<Place[]> => {
    // What evaluate returns is serialised on its way out of the page, so plain copies of the
    // points are sent. The kind is added afterwards, on this side, where the table is imported.
    const points = await page.evaluate(() => {
      const { Cache } = theGame;
      return Cache.thunder.thunderInfo!.layerInfo.points.map((each) => ({ ...each }));
    });
    return points.map((each) => ({ ...each, kind: copyThunderEventTable.get(each.eventId)!.kind }));
  };
  const livesOf = (): Promise<number[]> => page.evaluate(() => theGame.Cache.thunder.crew.map(({ value }) => value));
  /** Whether a place to heal or to revive would help a hero now. */
  const canHelp = (isSpring: boolean): Promise<boolean> =>
    page.evaluate((needsLife) => {
      const { crew } = theGame.Cache.thunder;
      // A spring needs a wounded hero who still lives: 40 of 100 counts, 0 of 100 doesn't. For a
      // revival both count.
      return crew.some(({ value, max }) => value < max && (value > 0 || !needsLife));
    }, isSpring);
  const stands = (row: number, status: number): Promise<unknown> =>
    player.until(
      ([row, status]) => {
        // Only the row is compared, not the index. Both numbers come in as an argument, because a
        // function run in the page can't see the variables around it here.
        const { currentThunderPoint: at } = theGame.Cache.thunder;
        return at?.point === row && at.status === status;
      },
      [row, status],
    );
  let isReloaded = false;

  await enter();
  await player.press('btn_shop');
  await player.until((shop) => ViewManager.isShow(shop), ModuleType.ShopMarket);
  await player.press('btn_close');
  await player.reaches('btn_skill');
  const places = await placesOf();
  for (const place of wayOf(places, places.find(({ point }) => point === 1)!)) {
    const { point, kind } = place;
    const spot = `place_${point}_${place.index}`;
    // with other luck, one in ten of the hired heroes is too weak for the line-up, and some parties lose
    await sandbox.pretend({ seed: 1 });
    await player.press(spot);
    if (kind === ThunderEvent.Hire) {
      await player.pressFirst('checkBox');
      await player.press('btn_ok');
    } else if (kind === ThunderEvent.Shop) {
      await player.press('btn_ok');
      await player.reads('放 弃');
      await player.press('btn_ok');
    } else if (kind === ThunderEvent.Spring || kind === ThunderEvent.Revival) {
      await player.reaches('btn_ok');
      // Has to be found out before the press, which may change the very lives it looks at.
      const isHelp = await canHelp(kind === ThunderEvent.Spring);
      await player.press('btn_ok');
      // a question opens when no hero needs it
      if (!isHelp) await player.press('btn_2');
    } else if (kind === ThunderEvent.Portal) {
      // The portal takes two presses: the first one ends here with status 1, the second leads to
      // the next floor. The loop is left at once, without the wait for status 2 below.
      await stands(point, 1);
      // the floor's reward
      await player.closeGains();
      await player.press(spot);
      await player.reads('第2层');
      break;
    } else {
      // somebody may have fallen in the last fight
      await player.press('btn_formation');
      await player.press('btn_onekey');
      await player.press('btn_ok');
      await player.reaches('btn_battle');
      await player.press('btn_battle');
      await player.skipBattle();
      await player.reaches('btn_get');
      await player.press('btn_get');
      await player.reaches(spot);
      if (!isReloaded) {
        isReloaded = true;
        // Both are read before the page is loaded again, while the choice of a skill is still
        // open. The first fight must come after a hire, or the places would be empty.
        const [before, lives] = [await runOf(), await livesOf()];
        assert.ok(Object.keys(before.places).length, 'the hired hero fought');
        await page.reload();
        await player.enter();
        await player.seesHome();
        await enter();
        await player.reaches(spot);
        assert.deepEqual(await livesOf(), lives);
        assert.deepEqual(await runOf(), before);
      }
      await player.press(spot);
      // The names on the screen must match the skill ids in the kept run, which also shows that
      // the offer has outlived the reload.
      for (const { name } of skillTable.pick((await runOf()).skills)) await player.reads(name);
      await player.press('btn_select');
    }
    await stands(point, 2);
  }
}

/** Explores two modes alone: layer by layer, and floor by floor. */
export default async function exploration(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  const player = await Player.visit(browser, `${address}?account=wanderer&stage=60`);
  const kept = async (): Promise<Kept> => (await sandbox.roles('wanderer'))[0]!.families as unknown as Kept;
  await player.enter();
  await player.seesHome();
  await clearLayer(player);
  assert.equal((await kept()).shenjieexplore.highestLayer, 2);
  await player.press('btn_close');
  await crossFloor(player, sandbox, async () => (await kept()).periods.thunder.state);
}
