import { readdirSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { LogUtil } from '#core/device/LogUtil';
import { notices } from '#core/device/notices';
import { ModuleDef } from '#core/screens/ModuleDef';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import type { GComponent } from '#engine/interface/GComponent';
import { root } from '#engine/interface/GRoot';
import { stage } from '#engine/stage/Stage';
import { MoneyId } from '#rules/player/MoneyId';
import { ViewManager } from '#ui/ViewManager';
import type { BaseGUIView } from '#ui/views/BaseGUIView';
import { IconResId } from '#widgets/IconResId';
import { RedTip } from '#widgets/reddots/RedTip';
import { RedTipManager } from '#widgets/reddots/RedTipManager';
import { give } from '../../sandbox/game/goods/bag';
import { type Hero, heroes } from '../../sandbox/game/people/heroes';
import { setVip } from '../../sandbox/game/people/player';
import { prophetpalace } from '../../sandbox/game/rules/prophetpalace';
import { stele } from '../../sandbox/game/rules/stele';
import { voyage } from '../../sandbox/game/rules/voyage';
import { DAY } from '../../sandbox/game/time/calendar';
import { type Caller, type TestWorld, testWorld } from '../../sandbox/testWorld';
import { openPage, pass, signIn } from '../../test/pressPage';
import { findPressables } from '../../tools/show/pressables';
import { familyScreens } from '../../tools/show/screens';

/** Presses on each screen. */
const PRESSES = 60;
const FRAME = [ModuleType.Home, ModuleType.Navbar, PanelType.HomeBgView];
/** Parts of the frame, what needs the 3D scene or a browser, and screens that only open while their icon is there. */
const APART =
  /^(Home|Navbar|Handup|Copy|Login|CreateRole|Loading|ReConnect|Setting|Guide|Test|FightTest|Editor|Npc|OneRMBSnapped|OnlineDiamondReward)$/;
const LEAVES = /close|back|return|mask/i;
/**
 * What only the server knows: boards that are closed, and heroes whom others don't have any more. And dots that say
 * that something can be chosen.
 */
const FAIR =
  /async_leaveMessages 1410|async_showPlayerRoleInfo 1101|btn_fsion 材料不足|btn_upStar 英雄数量不足|btn_advance 请选择/;

// what needs the 3D scene fails, and the rest goes on
vi.mock('#engine/stage/contain', () => ({
  tellLater() {},
  wasContained: () => false,
  contain(run: () => void): boolean {
    try {
      run();
      return true;
    } catch {
      return false;
    }
  },
}));

let place: TestWorld;
let player: Caller;
const refusals: string[] = [];
let told = '';
let asked = 0;
const owned = (): Hero[] => player.session.of(heroes).heroes;

beforeAll(async () => {
  vi.spyOn(LogUtil, 'debug').mockReturnValue();
  await openPage();
  place = await testWorld();
  player = place.grown('anna', 100);
  const { session } = player;
  place.world.act(() => {
    for (const family of place.world.families) family.grown?.(session, 1e5);
    for (const id of Object.values(MoneyId)) give(session, [{ id, count: 1e5 }]);
    // most players pay nothing
    setVip(session, 0);
    // one hero in each place where heroes can be
    const [locked, sent, awaited, lifted, guest] = owned().slice(-5) as [Hero, Hero, Hero, Hero, Hero];
    locked.locked = 1;
    session.of(voyage).sent.push({ id: 1, ends: session.now + DAY, heroes: [sent.roleId], seconds: DAY / 1000 });
    session.of(prophetpalace).proposal = { roleId: awaited.roleId, heroId: awaited.heroId };
    session.of(stele).seats[1] = { roleId: lifted.roleId, oldLevel: 1, cool: 0 };
    session.of(stele).guests[guest.roleId] = session.now + DAY;
  });
  signIn(player, (call, refusal) => {
    asked++;
    if (refusal) refusals.push(`${call} ${refusal.code}`);
  });
  vi.spyOn(notices, 'roll').mockImplementation((text) => {
    told = String(text);
  });
});

test('heroes whom the page offers as material are free for the server, too', () => {
  const { session } = player;
  const holders = place.world.families.filter(({ holds }) => holds);
  expect(holders.filter(({ holds }) => !owned().some((hero) => holds!(session, hero)))).toEqual([]);
  const { arranges } = session.of(heroes);
  const free = owned().filter(
    (hero) =>
      !hero.locked && !place.world.heldBy(session, hero) && !arranges.some(({ roleId }) => roleId === hero.roleId),
  );
  const offered = Cache.player.lasting.filter((role) => !Cache.player.isLocked(role));
  expect(new Set(offered.map(({ roleId }) => roleId))).toEqual(new Set(free.map(({ roleId }) => roleId)));
});

/** Closes everything: some screens can only be closed by their own buttons. */
function clear(): void {
  ViewManager.closeAll(ViewIndex.One, ViewIndex.Three);
  const views = root.children.flatMap((layer) => [...((layer as GComponent).children ?? [])] as BaseGUIView[]);
  for (const view of views.filter(({ isShow }) => isShow)) {
    view.hide();
    ViewManager.removeFromShow(view.uuid ?? view.moduleType ?? 0);
  }
  pass(500);
}
/** All screens and tabs that open without data. */
async function doors(): Promise<[ModuleType, PanelType | null][]> {
  const sampled = new Set<string>();
  for (const family of readdirSync('src/features')) {
    if (!readdirSync(`src/features/${family}`).includes('samples.ts')) continue;
    const { default: samples } = (await import(`../features/${family}/samples.ts`)) as { default: object };
    for (const name of Object.keys(samples)) sampled.add(name);
  }
  return [...familyScreens().values()].flat().flatMap(({ module, name }) => {
    if (module === null || sampled.has(name) || APART.test(name)) return [];
    return (ModuleDef.moduleTabTypes[module] ?? [null]).map((tab): [ModuleType, PanelType | null] => [module, tab]);
  });
}
const presses = new Map<string, number>();
/** Presses what was pressed least so far; returns what is wrong, or nothing when there is nothing to press. */
function press(): { path: string; faults: string[] } | undefined {
  const found = findPressables(FRAME.filter((key) => ViewManager.getView(key)));
  const worth = (path: string): number => (presses.get(path) ?? 0) + (LEAVES.test(path) ? 3 : 0);
  const able = found.filter(({ path }) => !/^\/?UI_\w+$/.test(path)).sort((a, b) => worth(a.path) - worth(b.path));
  const rarest = able.filter(({ path }) => worth(path) === worth(able[0]!.path));
  const next = rarest[place.world.roll(rarest.length)];
  if (!next) return undefined;
  const { path } = next;
  presses.set(path, (presses.get(path) ?? 0) + 1);
  const { x, y } = stage.fromPage(next.x, next.y);
  let part = root.hit(x, y);
  while (part && !part.hasListener('click')) part = part.parent;
  const isLit = !!(part as GComponent | null)?.getChild?.('__redPoint__');
  [told, asked] = ['', 0];
  try {
    stage.pointer('down', x, y);
    stage.pointer('up', x, y);
  } catch (error) {
    // all others need a browser
    if (error instanceof RangeError) refusals.push(error.message);
  }
  pass(250);
  const faults = refusals.splice(0);
  // a dot promises more than a message
  if (isLit && told && !asked) faults.push(told);
  return { path, faults: faults.map((fault) => `${path} ${fault}`) };
}
const DOTS = [ModuleType, PanelType, RedTip, IconResId]
  .flatMap((ids) => Object.entries(ids))
  .filter((entry): entry is [string, number] => typeof entry[1] === 'number');
/** Red dots that would be different if they were judged now. */
function stale(): string[] {
  const dots = RedTipManager.instance;
  const isLit = (id: number): boolean => dots.getNum(id) > 0;
  const before = DOTS.map(([, id]) => isLit(id));
  for (const [, id] of DOTS) dots.updateByUuid(id);
  return DOTS.filter(([, id], i) => isLit(id) !== before[i]).map(([name]) => `the dot of ${name} is out of date`);
}

test('whatever can be pressed works: the server refuses nothing that the page offers', async () => {
  const faults = new Map<string, string>();
  for (const [module, tab] of await doors()) {
    const open = (): void => {
      clear();
      ViewManager.showView(module, tab, null as never);
      pass(900);
    };
    open();
    const trail = [`${ModuleType[module]} ${PanelType[tab!] ?? ''}`];
    for (let i = 0; i < PRESSES; i++) {
      const pressed = press();
      if (!pressed) {
        open();
        continue;
      }
      trail.push(pressed.path.replace(/.*\/\//, ''));
      for (const fault of pressed.faults) if (!FAIR.test(fault)) faults.set(fault, trail.slice(-6).join(' > '));
    }
    for (const fault of stale()) faults.set(fault, trail.join(' > '));
  }
  expect([...faults].map((fault) => fault.join(': '))).toEqual([]);
});
