import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import type { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { GTextField } from '#engine/interface/GTextField';
import { timer } from '#engine/stage/Timer';
import { lastPress } from '#net/calls';
import { MoneyId } from '#rules/player/MoneyId';
import { GButton } from '#ui/parts/GButton';
import { ViewManager } from '#ui/ViewManager';
import { give } from '../../sandbox/game/goods/bag';
import { welcome } from '../../sandbox/game/stages';
import { DAY, HOUR, weekOf } from '../../sandbox/game/time/calendar';
import { Caller, testWorld } from '../../sandbox/testWorld';
import { delayFiles, openWorld } from '../../test/arrivals';
import { shownIn } from '../../test/openWidgets';
import { closeAll, loadPage, lots, pass, SEED, signIn, slow } from '../../test/page';
import { hearerAt, tap } from '../../test/presses';

/** So many of a hundred taps may be ignored, however often he has to tap on the same. */
const LIMIT = 3;
/** Levels of players, and milliseconds after which they press what has come: two know by heart where it lies. Each seed has one. */
const PLAYERS: [level: number, soonest: number][] = [
  [60, 200],
  [25, 200],
  [60, 300],
];
const [MOMENT, LINE, FILE, CALM] = [50, 30, 20, 1500];
/** The shortest time between two taps, and how long he looks for a thing that must come, or may. */
const [PACE, PATIENCE, GLANCE] = [250, 9000, 400];
const TRIES = 9;
const AGAIN = ', again';
/** So long he looks at new goods and heroes before he asks for others. */
const LOOK = 1000;
/** Letters for summons, and gift boxes: he knows these by their number. */
const LETTERS = [301001, 301002, 301003, 301004].map((id) => ({ id, count: 99 }));
const BOXES = [501012, 501013, 501014, 501015, 501016].map((id) => ({ id, count: 77 }));

const times = (count: number, way: string): string =>
  Array.from({ length: count }, (_, i) => way.replaceAll('#', `${i}`)).join(' ');
/**
 * What he presses on each screen: parts by name, words or class, and which of them from the top. A ? follows what may not
 * be there. BESIDE closes the window of gained items, wherever the finger lies; LOOK is no press.
 */
const ROUND = {
  march: `btn_zhandou rewardBtn btn_get fastFightBtn ${times(4, 'btn_fight btn_2? btn_get')} btn_close`,
  signIn: '2003 DailySignCell BESIDE BESIDE? btn_close',
  missions: `btn_achieve ${times(8, 'btn_claim BESIDE')} 日常 ${times(3, 'btn_claim? BESIDE?')} btn_close`,
  mail: 'btn_mail oneKeyGetBtn BESIDE delReadBtn btn_2? btn_close',
  heroes: `btn_yingxiong PlayerHeroItem ${times(10, '升级')} 英雄装备 btn_undress btn_dress btn_close`,
  forge: 'btn_forge btn_one BESIDE? btn_one BESIDE? btn_onekey btn_ok BESIDE btn_close',
  boss: times(3, 'btn_zhandou fightBossBtn btn_ok jump_btn btn_get BESIDE?'),
  copies: `btn_xuni ${times(3, 'dailyCopyEntrance clickBtn:# swapBtn? btn_get? swapBtn? btn_get? btn_close')}`,
  shop: `btn_shop ${times(5, 'btn_buy:# btn_ok BESIDE')} ${times(3, '免费刷新 LOOK')} btn_close`,
  points: `btn_shop 积分 竞技 ${times(4, 'btn_buy:# btn_ok BESIDE')} 友情 ${times(4, 'btn_buy:# btn_ok BESIDE')} btn_close`,
  voyages: `btn_zhandou btn_voyage ${times(4, 'btn_takeTask btn_oneKeyFill 出发 BESIDE?')} btn_close`,
  gold: `btn_addGold ${times(2, 'fc_btn_get:# BESIDE')} btn_close`,
  windows: times(
    2,
    'btn_mail btn_close btn_friend btn_close btn_rank btn_close btn_forge btn_close btn_arena btn_close',
  ),
  arena: `btn_arena ${times(3, 'btn_free:1 jump_btn btn_get')} btn_record btn_close btn_close`,
  tower: 'btn_xuni btn_trialTower btn_enter2 btn_challenge btn_ok jump_btn btn_challenge jump_btn btn_sure',
  summons: `btn_evocation once_btn BESIDE? ${times(2, 'LOOK 再召唤一次 BESIDE?')} btn_back btn_close`,
  gifts: `btn_cangku ${times(4, '77 使用 btn_ok BESIDE')}`,
  guild: 'btn_lianmeng guildSignEntrance btn_sign:1 btn_2? BESIDE? btn_close?',
};
const CLOSES = /点击(任意位置|空白区域)/;

vi.mock('#scene/cameras/CameraMoveScript', async () => ({
  CameraMoveScript: (await import('#engine/world/scene/Script3D')).Script3D,
}));
vi.mock('#scene/summonFilm', async (load) => ({ ...(await load<object>()), summonFilm: async () => {} }));
beforeAll(loadPage);

const [lot] = lots(SEED, 1) as [() => number];
const about = (least: number): number => least + MOMENT * Math.floor(lot() * 3);
/** The last tap. */
let last = { x: 0, y: 0, time: 0, step: '' };

const wordsOf = (part: GObject): string =>
  part instanceof GTextField ? part.text.replace(/<[^>]*>|\s|\(.*/g, '') : '';
const isWithin = (part: GObject | null, whole: GObject): boolean =>
  part === whole || (!!part && isWithin(part.parent, whole));
/** Where it can be pressed. */
function find(what: string, place = 0): { x: number; y: number } | undefined {
  const isBeside = what === 'BESIDE';
  const isIt = (part: GObject): boolean =>
    isBeside ? CLOSES.test(wordsOf(part)) : [part.name, part.constructor.name, wordsOf(part)].includes(what);
  const spots = shownIn(root)
    .filter(isIt)
    .flatMap((part) => {
      const spot = part.localToGlobal(part.width / 2, part.height / 2);
      const hearer = hearerAt(spot.x, spot.y);
      const isFree = hearer && hearer.parent !== root && (isWithin(hearer, part) || isWithin(part, hearer));
      return isBeside || isFree ? [spot] : [];
    });
  const isGround = !(hearerAt(last.x, last.y) instanceof GButton);
  return isBeside && spots.length && isGround ? last : spots.sort((a, b) => a.y - b.y || a.x - b.x)[place];
}

interface Round {
  heard: number;
  ignored: string[];
  missed: string[];
}
/** Waits for a thing, and presses it until somebody hears of it. */
async function press(step: string, soonest: number, { ignored, missed }: Round): Promise<number> {
  const [, what, place, isMaybe] = /^(.+?)(?::(\d))?(\?)?$/.exec(step)!;
  const look = () => find(what!, Number(place ?? 0));
  const began = timer.now;
  while (!look() && timer.now - began < (isMaybe ? GLANCE : PATIENCE)) await pass(MOMENT);
  const isNew = timer.now > began;
  if (look()) await pass(Math.max(isNew ? about(soonest) : 0, last.time + about(PACE) - timer.now));
  else if (!isMaybe) missed.push(`${step} after ${last.step}`);
  for (let tries = 0; tries < TRIES; tries++) {
    const spot = look();
    if (!spot) break;
    const before = lastPress();
    const hearer = hearerAt(spot.x, spot.y);
    // a button that still waits for an answer hears nothing either
    const isDeaf = hearer instanceof GButton && hearer.isDeaf;
    tap(spot.x, spot.y);
    const told = `${step}, ${timer.now - last.time} ms after ${last.step}${tries ? AGAIN : ''}`;
    last = { ...spot, time: timer.now, step };
    if (lastPress() > before && !isDeaf) return 1;
    ignored.push(told);
    await pass(about(PACE));
  }
  return 0;
}

test.each([PLAYERS[(SEED - 1) % PLAYERS.length]!])(
  'the daily round at level %i of somebody who presses things %i ms after they have come: he is heard',
  async (level, soonest) => {
    globalThis.isUndisturbed = true;
    const place = await testWorld(weekOf(Date.now()) + 8 * DAY + 14 * HOUR);
    place.conditions.seed = SEED;
    welcome(place.world, 'anna', level);
    const player = new Caller(place.world.session(place.world.players.of('anna')[0]!.id));
    const purse = Object.values(MoneyId).map((id) => ({ id, count: 1e7 }));
    place.world.act(() => give(player.session, [...purse, ...LETTERS, ...BOXES], true));
    slow(() => LINE);
    await signIn(player, () => {
      delayFiles(
        () => FILE,
        () => false,
      );
      openWorld();
    });
    // he has fought there so often that he may skip
    vi.spyOn(Cache.arena, 'count', 'get').mockReturnValue(100);
    const round: Round = { heard: 0, ignored: [], missed: [] };
    for (const way of Object.values(ROUND)) {
      closeAll();
      ViewManager.showView(ModuleType.Navbar);
      ViewManager.showView(ModuleType.Home);
      await pass(CALM);
      for (const step of way.split(' '))
        if (step === 'LOOK') await pass(LOOK);
        else round.heard += await press(step, soonest, round);
    }
    const { heard, ignored, missed } = round;
    const again = ignored.filter((told) => told.endsWith(AGAIN)).length;
    if (process.env.SEED)
      process.stdout.write(`level ${level}: ${heard} taps heard, ${ignored.length} ignored, ${again} of them again\n`);
    expect(ignored.length > (heard * LIMIT) / 100 ? ignored : []).toEqual([]);
    expect(missed.length > heard / 10 ? missed : []).toEqual([]);
  },
);
