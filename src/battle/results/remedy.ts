import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { heroTable } from '#core/tables/t_hero';
import { Seconds } from '#core/time/units';
import type { TPlayerRole } from '#protocol/playerrows';
import { CopyType } from '#rules/copies/CopyType';
import { enter, GRID_SIZE, isCanPushToIndex } from '#rules/formation/grid';
import { edgeOver } from '#rules/formation/restraint';

/** Heroes outside the main party are recommended from this multiple of the power of one whose place they may take. */
const CLEARLY = 1.25;

/** From so many foes on that a hero restrains more than another, or that restrain him less, he does much better. */
const EDGE = 3;
/** Cells of the first row. */
const FRONT = [1, 2];
const [FIGHTER, SHOOTER, TANK, HEALER] = [1, 2, 4, 8];
/** Nobody else can take their place. */
const FIXED = [TANK, HEALER];
/** From this share of another's level on a hero can take his place at once: after a rebirth he fared no better. */
const GROWN = 0.9;
/** From this level on, a better place wins more than the levels for which experience is left. */
const SETTLED = 60;

const careerOf = ({ heroId }: TPlayerRole): number => heroTable.get(heroId)?.career ?? 0;

/** Whoever waits beside an empty place could fight at once, whatever his level. */
function emptyPlace(placed: ReadonlyMap<number, TPlayerRole>): string {
  if (placed.size >= GRID_SIZE) return '';
  const kinds = new Set([...placed.values()].map(({ heroId }) => heroId));
  const joins = Cache.player
    .getTopNRoles(Number.POSITIVE_INFINITY)
    .find((role) => !kinds.has(role.heroId) && enter(new Map(placed), role));
  return joins ? Lang.get('队伍还有空位，让{0}也上场吧', heroTable.get(joins.heroId)?.name) : '';
}

/** A waiting hero with as many stars as one of the fighters, but whose race does better against these foes. */
function betterRace(fighters: readonly TPlayerRole[], foes: readonly number[]): string {
  if (!foes.length) return '';
  const rowOf = ({ heroId }: TPlayerRole) => heroTable.get(heroId);
  const edge = (role: TPlayerRole): number => edgeOver(foes, rowOf(role)?.phyle);
  const waiting = Cache.player
    .getRolesByPhyle(0)
    .filter(({ heroId }) => fighters.every((each) => each.heroId !== heroId));
  const isAlike = (one: number, other: number): boolean =>
    one === other || !(FIXED.includes(one) || FIXED.includes(other));
  const changes = fighters.flatMap((goes) =>
    waiting
      .filter(({ star, level }) => star >= goes.star && level >= goes.level * GROWN)
      .filter((comes) => isAlike(careerOf(comes), careerOf(goes)))
      .map((comes) => ({ goes, comes, gain: edge(comes) - edge(goes) })),
  );
  const best = changes
    .filter(({ gain }) => gain >= EDGE)
    .sort((a, b) => b.gain - a.gain || b.comes.level - a.comes.level)[0];
  if (!best) return '';
  // he may only be the one whom nobody here restrains
  return Lang.get('换下{1}，让更适合这里的{0}上场', rowOf(best.comes)?.name, rowOf(best.goes)?.name);
}

/**
 * Parties without a tank win 36 fights more of a hundred with one of the same stars, and 28 with one who has a star less.
 */
function missingTank(fighters: readonly TPlayerRole[]): string {
  if (fighters.some((role) => careerOf(role) === TANK)) return '';
  const least = Math.min(...fighters.filter((role) => careerOf(role) !== HEALER).map(({ star }) => star)) - 1;
  const tank = Cache.player.getRolesByPhyle(0).find((role) => careerOf(role) === TANK && role.star >= least);
  return tank ? Lang.get('队伍里没有坦克，培养{0}来顶前排吧', heroTable.get(tank.heroId)?.name) : '';
}

/**
 * Whoever stands beside the tank is struck first. Where even parties win half of their fights, a fighter or a healer there
 * wins two of three, a shooter hardly more than half.
 */
function betterPlace(placed: ReadonlyMap<number, TPlayerRole>): string {
  const find = (career: number, isFront: boolean): TPlayerRole | undefined =>
    [...placed].find(([cell, role]) => careerOf(role) === career && FRONT.includes(cell) === isFront)?.[1];
  const goes = find(SHOOTER, true);
  const comes = find(FIGHTER, false) ?? find(HEALER, false);
  if (!goes || !comes || !find(TANK, true)) return '';
  return Lang.get(
    '让{0}站到前排，{1}退到后排再试',
    heroTable.get(comes.heroId)?.name,
    heroTable.get(goes.heroId)?.name,
  );
}

/**
 * The first thing that would help after a defeat by foes of these races in such a battle, with what the player already
 * has.
 */
export function remedy(copyType: number, foes: readonly number[] = []): string {
  // lessons lend their heroes
  if (copyType === CopyType.Training) return Lang.get('还差一点点，换个阵容再试一次');
  const { formation, player, hero, handup } = Cache;
  const party = formation.getMainRoles();
  const join = copyType === CopyType.MainLine && emptyPlace(party);
  if (join) return join;
  // in some kinds of battle not everybody may join, so only whoever is idle everywhere is named
  const busy = new Set([...party.values(), ...formation.getFormation(copyType).values()].map(({ heroId }) => heroId));
  const fresh = player
    .getTopNRoles(party.size)
    .filter(({ heroId }) => !busy.has(heroId))
    .find((idle) =>
      [...party].some(([at, { combat }]) => idle.combat > combat * CLEARLY && isCanPushToIndex(at, idle)),
    );
  const name = heroTable.get(fresh?.heroId ?? 0)?.name;
  if (name) return Lang.get('{0}还在待命，让更强的英雄上场吧', name);
  // a line-up of its own isn't helped by what the campaign's heroes could do
  const own = formation.getRoles(copyType);
  const fighters = own.length ? own : [...party.values()];
  // whoever has his reasons hears something else after the next defeat
  const tank = copyType === CopyType.MainLine && handup.failedTimes % 2 === 1 && missingTank(fighters);
  if (tank) return tank;
  // elsewhere not everybody may join
  const change = copyType === CopyType.MainLine && betterRace(fighters, foes);
  if (change) return change;
  const place = copyType === CopyType.MainLine && betterPlace(party);
  if (place && fighters.every(({ level }) => level >= SETTLED)) return place;
  if (fighters.some((role) => hero.checkUpLevelRedTip(role))) return Lang.get('英雄经验还有富余，先升几级再来');
  if (fighters.some((role) => hero.checkEquipRedTip(role))) return Lang.get('背包里有更好的装备，穿上再来');
  if (fighters.some((role) => hero.checkUpStageRedTip(role))) return Lang.get('英雄可以进阶了，进阶后再来');
  if (place) return place;
  const left = Math.max(0, handup.freeQuickHandupCount - handup.quickChallegeCout);
  const quick = left * ConstConfig.getValue('QuickFinishHangup') * Seconds.minute;
  const gains = handup.incomeOf(Math.max(quick, handup.handupTime));
  if (fighters.some((role) => hero.canLevelWith(role, gains)))
    return quick > handup.handupTime
      ? Lang.get('今天还有免费的快速作战，用完强化再战')
      : Lang.get('挂机收益已经备好，领来强化再战');
  // a star brings as much as several levels, and a better skill, but it takes heroes whom some people save
  const rising = heroTable.get(fighters.find((role) => hero.checkStarRedTip(role))?.heroId ?? 0)?.name;
  if (rising) return Lang.get('{0}的升星材料已经齐了，升星后再来', rising);
  return Lang.get('换换站位再试，或者攒些挂机收益再来');
}
