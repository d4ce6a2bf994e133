/*
 * Checks for a row of game activities that the goods shown beforehand are just what the player
 * then receives. Each entry of the table pairs a way to show rewards with a way to earn them; the
 * test refreshes the page's caches from the sandbox, adds up the goods on show, runs the earning
 * calls and compares the change. World and player are set up once and shared by the whole table,
 * so its order matters: later entries build on what earlier ones have won, and the last one moves
 * the clock on by almost twelve hours.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { LogUtil } from '#core/device/LogUtil';
import { copyDailyTable } from '#core/tables/t_copy_daily';
import { copyValhallaTable } from '#core/tables/t_copy_valhalla';
import type { GObject } from '#engine/interface/GObject';
import { UIPackage } from '#engine/interface/UIPackage';
import { useSession } from '#net/calls';
import { CMD_PLAYER_COPY_DATA_LIST } from '#protocol/copyresult';
import { CMD_GET_GUILD_REALM_COPY_INFO } from '#protocol/guildbattle';
import { CMD_PLAYER_PALACE_INFO } from '#protocol/palace';
import { CMD_GET_SHEN_JIE_EXPLORE_DATA } from '#protocol/shenjie';
import { CMD_PLAYER_STAR_CONQUER_DATA } from '#protocol/starconquer';
import { CMD_GET_TIAN_JIE_COPY_DATA } from '#protocol/tianjie';
import { CMD_PLAYER_TOWER_INFO } from '#protocol/tower';
import { CrossTeamConfig } from '#rules/copies/CrossTeamConfig';
import { getRankReward } from '#rules/copies/magicField';
import { GUARDS } from '#rules/copies/shenjie';
import { getSection } from '#rules/copies/tianjie';
import { MoneyId } from '#rules/player/MoneyId';
import type { GList } from '#ui/parts/GList';
import type { ListRenderer } from '#ui/parts/ListRenderer';
import type { BaseGUIView } from '#ui/views/BaseGUIView';
import { give } from '../../sandbox/game/goods/bag';
import { needGuild } from '../../sandbox/game/people/guilds';
import { copyhall } from '../../sandbox/game/rules/copyhall';
import { state as expedition } from '../../sandbox/game/rules/crossteam/state';
import { guildcopy } from '../../sandbox/game/rules/guildcopy';
import { mail } from '../../sandbox/game/rules/mail';
import { secureareacopy } from '../../sandbox/game/rules/secureareacopy';
import { runOf } from '../../sandbox/game/rules/shenjieexplore/layer';
import { tianjie } from '../../sandbox/game/rules/tianjie';
import { trail } from '../../sandbox/game/rules/trail';
import { trialtower } from '../../sandbox/game/rules/trialtower';
import { DAY, dayOf, HOUR, weekOf } from '../../sandbox/game/time/calendar';
import { type Caller, type TestWorld, testWorld } from '../../sandbox/testWorld';
import { goodsIn, openGame } from '../../test/openWidgets';
import { CrossTeamFloorDetailWindow } from '../features/crossteam/views/floorWindows';
import { GuildCopyView } from '../features/guildcopy/views/GuildCopyView';
import { SecureAreaCopyView } from '../features/secureareacopy/views/SecureAreaCopyView';
import { ThunderBossWindow } from '../features/thunder/views/ThunderBossWindow';
import type { TianJieSectionView } from '../features/tianjie/views/TianJieSectionView';
import { TrailRewardWindow } from '../features/trail/views/TrailRewardWindow';
import { TrialTowerChallengeWindow } from '../features/trialtower/views/TrialTowerChallengeWindow';

/**
 * Each name serves twice: as a package to open and, in lower case, as a folder, so CopyHall leads
 * to ../features/copyhall/screens.ts. A folder spelled otherwise makes the import fail.
 */
const PACKAGES = [
  'CopyHall',
  'TrialTower',
  'ElementTemple',
  'TianJie',
  'CrossTeam',
  'GuildCopy',
  'SpiritGodTemple',
  'Thunder',
  'Trail',
  'ShenJieExplore',
  'SecureAreaCopy',
  'MagicBoss',
];

let place: TestWorld;
let player: Caller;
beforeAll(async () => {
  await openGame(PACKAGES);
  useSession({ send() {}, showErrorMsg() {} });
  vi.spyOn(LogUtil, 'debug').mockReturnValue();
  for (const name of PACKAGES) await import(`../features/${name.toLowerCase()}/screens.ts`);
  // a Monday at noon
  place = await testWorld(weekOf(Date.now()) + 7.5 * DAY);
  // while Valhalla is open
  place.world.server(1).opened = dayOf(place.world.now) - 10 * DAY;
  place.world.act(() => place.world.live(1));
  player = place.grown('anna', 45);
  place.world.act(() => {
    const { session } = player;
    give(session, `${MoneyId.diamond}#9000`);
    // With three floors passed, floor 4 is the next one to win, while floor 2 lies behind and can
    // be swept.
    session.of(trialtower).floor = 3;
    session.of(copyhall).passed = {};
    session.of(expedition).layer = 0;
    session.of(trail).best = 0;
    session.of(tianjie).stars = { 1: { 1: [1, 2, 3] } };
    // A run that is already open, since the entry for the guild's realm challenges without opening
    // one.
    const run = { opened: place.world.now, type: 1, layer: 1, blood: 1e9, hurt: {} };
    session.shared(secureareacopy).realms[needGuild(session).id] = { layers: { 1: 1 }, run };
  });
});
afterAll(() => place.close());

/** Gives the page the player's current data. */
function tell(): void {
  // The state is read afresh for each entry, as the fights and sweeps before have changed it.
  // Other data is filled in by the entry's own shown.
  const { session } = player;
  Cache.copy.initCopyData(place.current(CMD_PLAYER_COPY_DATA_LIST, session));
  Cache.elementTemple.elementPalaceInfo = place.current(CMD_PLAYER_PALACE_INFO, session);
  Cache.trailTower.baseInfo = place.current(CMD_PLAYER_TOWER_INFO, session);
  Cache.tianJie.tianJieData = place.current(CMD_GET_TIAN_JIE_COPY_DATA, session);
  Cache.crossTeam.starConquerData = place.current(CMD_PLAYER_STAR_CONQUER_DATA, session);
}
function row(pkg: string, name: string, data: object): GObject {
  const item = UIPackage.createObject(pkg, name) as ListRenderer<object>;
  item.setData(data, 0);
  return item;
}
/** The named parts of a window. */
function partsOf(View: new () => BaseGUIView, data: unknown, ...names: string[]): GObject[] {
  const window = new View();
  window.show(data as never);
  return names.map((name) => window.view.getChild(name)!);
}
/**
 * Ends the fight that an earlier call has opened, so the number must belong to the same copy: a
 * challenge in tower 1201 goes with finish(1201).
 */
const finish = (copyId: number): void => void player.call('RPC_Copy_Proxy.async_finishCopy', copyId);

/**
 * Both are functions because the table is built while the module loads, before beforeAll has set
 * place and player. The test calls shown before enter, and some entries rely on that.
 */
interface Visit {
  /** What shows the rewards. */
  shown: () => GObject[];
  enter: () => void;
}
const daily = (enter: () => void): Visit => ({
  shown: () => {
    Cache.dailyCopy.limitCombats.set(...player.call('RPC_Copy_Proxy.async_getDailyCopyCombatLimit', 201));
    return [row('CopyHall', 'DailyCopyLvCell', copyDailyTable.where({ copyGroup: 201, floor: 1 })[0]!)];
  },
  enter,
});
/**
 * The floor must be the one that enter plays, 4 for the win and 2 for the sweeps, or the rewards
 * of two different floors would be compared.
 */
const tower = (floor: number, enter: () => void): Visit => ({
  shown: () => partsOf(TrialTowerChallengeWindow, floor, 'rewardList1', 'rewardList2'),
  enter,
});
/**
 * Serves the free and the paid entry alike; its enter is also what the test repeats until the free
 * sweeps are gone.
 */
const sweepTower = tower(2, () => player.call('RPC_CopyTower_Proxy.async_sweepTowerCopy', 1201, 2));
const temple = (enter: () => void): Visit => ({
  shown: () => {
    Cache.elementTemple.curType = 1;
    return [row('ElementTemple', 'ElementTempleViewItem', Cache.elementTemple.floors[0]!)];
  },
  enter,
});
const sweepTemple = temple(() => player.call('RPC_ElementPalace_Proxy.async_sweepPalaceCopy', 1501, 1, 1));
const sky = (enter: () => void): Visit => ({
  shown: () => {
    const view = UIPackage.createObject('TianJie', 'TianJieSectionView') as TianJieSectionView;
    view.updateAll(getSection(1, 1)!);
    return [view.view.list_item];
  },
  enter,
});
const sweepSky = sky(() => player.call('RPC_TianJie_Proxy.async_sweepTianJieCopy', 1, 1));
const team = (enter: () => void): Visit => ({
  shown: () => partsOf(CrossTeamFloorDetailWindow, CrossTeamConfig.getFloor(1, 1), 'list_rewards'),
  enter,
});
const sweepTeam = team(() => player.call('RPC_StarConquer_Proxy.async_sweepCopy', 1));

/**
 * The lives are cleared in shown and not in the setup, because earlier attacks may have hurt the
 * boss, among them the tries that use up the free sweeps. Those come before shown, so the measured
 * attack meets a fresh boss.
 */
const boss = (enter: () => void): Visit => ({
  shown: () => {
    // its killer gets more
    place.world.act(() => Object.assign(player.session.shared(guildcopy), { lives: {} }));
    return partsOf(GuildCopyView, null, 'guildCopyHeartList');
  },
  enter,
});
const sweepBoss = boss(() => player.call('RPC_Guild_Proxy.async_sweepGuildCopy', 1));

const buyFor = (code: number) => () => player.call('RPC_Copy_Proxy.async_buyCopyNum', code, 1);

/** In this order: what was won first is swept then. `buy` pays for one more sweep when the free ones are used up. */
const VISITS: [what: string, visit: Visit, buy?: () => void][] = [
  [
    'a daily copy',
    daily(() => {
      // No copy counts as passed at first, so this call opens a fight and finish must follow. The
      // next entry makes the same call alone: the copy is won by then, and it is swept.
      player.call('RPC_Copy_Proxy.async_enterDailyCopy', 201, 1);
      finish(201);
    }),
  ],
  ['its sweep', daily(() => player.call('RPC_Copy_Proxy.async_enterDailyCopy', 201, 1))],
  [
    'a floor of the tower',
    tower(4, () => {
      player.call('RPC_CopyTower_Proxy.async_challengeTowerCopy', 1201, 4);
      finish(1201);
    }),
  ],
  ['its sweep', sweepTower],
  ['its paid sweep', sweepTower, () => player.call('RPC_CopyTower_Proxy.async_buyChallenge', 1)],
  [
    'a floor of a temple',
    temple(() => {
      player.call('RPC_ElementPalace_Proxy.async_challengePalaceCopy', 1501, 1, 1);
      finish(1501);
    }),
  ],
  ['its sweep', sweepTemple],
  ['its paid sweep', sweepTemple, () => player.call('RPC_ElementPalace_Proxy.async_buyChallenge', 1)],
  [
    'a section of the sky',
    sky(() => {
      player.call('RPC_TianJie_Proxy.async_challengeTianJieCopy', 1, 1);
      finish(1601);
    }),
  ],
  ['its sweep', sweepSky],
  ['its paid sweep', sweepSky, buyFor(1601)],
  [
    'a floor of the expedition',
    team(() => {
      player.call('RPC_Team_Proxy.async_createTeam');
      player.call('RPC_StarConquer_Proxy.async_challengeCopy');
      finish(2501);
    }),
  ],
  ['its sweep', sweepTeam],
  ['its paid sweep', sweepTeam, buyFor(2501)],
  [
    'a boss of the guild',
    boss(() => {
      player.call('RPC_Guild_Proxy.async_challengeGuildCopy', 1);
      finish(501);
    }),
  ],
  ['its sweep', sweepBoss],
  ['its paid sweep', sweepBoss, () => player.call('RPC_Guild_Proxy.async_buyGuildCopyNum')],
  [
    'a floor of Valhalla',
    {
      shown: () => [row('SpiritGodTemple', 'SpiritGodTempleCell', copyValhallaTable.where({ floor: 1 })[0]!)],
      enter: () => {
        player.call('RPC_Valhalla_Proxy.async_challengeCopy', 1, 1);
        finish(1901);
      },
    },
  ],
  [
    'a guard in the thunder',
    {
      shown: () => {
        const [info] = player.call('RPC_Thunder_Proxy.async_getThunderInfo');
        Cache.thunder.thunderInfo = info;
        // Point 2 with index 2 is the rival that enter fights by its arguments 2, 2. Within this
        // function the name place hides the test world.
        const place = info.layerInfo.points.find(({ point, index }) => point === 2 && index === 2);
        return partsOf(ThunderBossWindow, place, 'list_item');
      },
      enter: () => {
        player.call('RPC_Thunder_Proxy.async_fightRival', 2, 2);
        finish(801);
      },
    },
  ],
  [
    'a floor of the trail',
    {
      shown: () => {
        Cache.trail.parseCopyData();
        const [list] = partsOf(TrailRewardWindow, null, 'list_reward') as [GList];
        list.layoutNow();
        return [list.getChildAt(0)!];
      },
      enter: () => {
        player.call('RPC_Endless_Proxy.async_enterCopy', 0, 0);
        finish(301);
        // The reward on show is claimed by this call, after the fight. All three calls lie in
        // enter, so goods from the fight itself would count too.
        player.call('RPC_Endless_Proxy.async_getLayerReward', false);
      },
    },
  ],
  [
    "the guild's realm",
    {
      shown: () => {
        Cache.secureArea.guildRealmCopyInfo = place.current(CMD_GET_GUILD_REALM_COPY_INFO, player.session);
        return partsOf(SecureAreaCopyView, null, 'baseList');
      },
      enter: () => {
        player.call('RPC_GuildRealm_Proxy.async_challengeGuildRealmCopy');
        finish(701);
      },
    },
  ],
  [
    "five guards of the gods' realm",
    {
      shown: () => {
        place.world.act(() => {
          // Takes the guards' blood away without fighting them, so the target is reached before
          // its row is built and no fight adds goods of its own.
          for (const guard of GUARDS) runOf(player.session).monsterBloods[guard] = 0;
        });
        Cache.shenjieExplore.shenjieInfo = place.current(CMD_GET_SHEN_JIE_EXPLORE_DATA, player.session);
        return [row('ShenJieExplore', 'ShenJieExploreRewardItem', Cache.shenjieExplore.targets[0]!)];
      },
      // Takes the target from the cache that shown has filled, so it cannot run before it.
      enter: () => player.call('RPC_ShenJieExplore_Proxy.async_getTargetReward', Cache.shenjieExplore.targets[0]!.id),
    },
  ],
  [
    'a place among those who hurt a boss of the magic field',
    {
      shown: () => {
        player.call('RPC_MagicField_Proxy.async_challengeMagicField', 1);
        finish(901);
        // From Monday noon this leads to about 23:45 on the same day, as 12 + 11.75 = 23.75. The
        // letter that enter opens must have come by then.
        player.wait(11.75 * HOUR);
        const [{ rank }] = player.call('RPC_MagicField_Proxy.async_getMagicFieldTypeRankInfo', 1, 0);
        // The index counts from 0 and ranks from 1: whoever leads the list is found at 0 and is
        // shown the reward for rank 1.
        const place = rank.findIndex(({ playerId }) => playerId === player.session.player.id);
        return [row('MagicBoss', 'MagicBossRewardItem', getRankReward(1, place + 1)!)];
      },
      enter: () => {
        // The fight belongs to shown because the rank is known only after it; what is measured
        // here is the letter's attachment alone. Without such a letter this line throws and the
        // entry fails.
        const { id } = player.session.of(mail).letters.find(({ title }) => title.endsWith('的伤害排名'))!;
        player.call('RPC_Mail_Proxy.async_fetchMailAttachment', [id]);
      },
    },
  ],
];

test.each(VISITS)('%s brings what was shown before', (_what, { shown, enter }, buy) => {
  // Uses up the free tries: enter is repeated until it is refused, nine times at most, and the
  // entry fails if no refusal comes. With three free tries the fourth call throws and ends the
  // loop.
  if (buy) expect(() => Array.from({ length: 9 }, enter)).toThrow();
  tell();
  // Goods shown more than once are added up: 100 of an item in one list and 50 in another promise
  // 150.
  const promised: Record<number, number> = {};
  for (const { itemData } of shown().flatMap(goodsIn))
    promised[itemData!.itemId] = (promised[itemData!.itemId] ?? 0) + itemData!.itemAmount;
  // Paid before the change is measured, so the price is not set against the goods.
  buy?.();
  // Works both ways: goods that come without having been shown fail the test as much as goods that
  // were shown and do not come.
  expect(player.changeBy(enter)).toEqual(promised);
});
