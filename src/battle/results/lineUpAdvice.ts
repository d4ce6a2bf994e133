/** Who else could have fought in a lost battle, and where. Each piece of advice says its line, or nothing. */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { type HeroRow, heroTable } from '#core/tables/t_hero';
import type { TPlayerRole } from '#protocol/playerrows';
import { enter, GRID_SIZE, isCanPushToIndex, pushRole } from '#rules/formation/grid';
import { edgeOver } from '#rules/formation/restraint';
import type { Defeat } from './remedy';

/** Heroes outside the main party are recommended from this multiple of the power of one whose place they may take. */
const CLEARLY = 1.25;

/** From so many foes on that a hero restrains more than another, or that restrain him less, he does much better. */
const EDGE = 3;
/** From this share of another's level on a hero can take his place at once: after a rebirth he fared no better. */
const GROWN = 0.9;

/** Cells of the first row. */
const FRONT = [1, 2];
const [FIGHTER, SHOOTER, TANK, HEALER] = [1, 2, 4, 8];
/** Nobody else can take their place. */
const FIXED = [TANK, HEALER];

const rowOf = ({ heroId }: TPlayerRole): HeroRow | undefined => heroTable.get(heroId);
const careerOf = (role: TPlayerRole): number => rowOf(role)?.career ?? 0;

export const anotherTry = (): string => Lang.get('还差一点点，换个阵容再试一次');

/** Whoever waits beside an empty place could fight at once, whatever his level. */
export function emptyPlace({ copyType, party }: Defeat): string {
  const own = Cache.formation.getFormation(copyType);
  const placed = own.size ? own : party;
  if (placed.size >= GRID_SIZE) return '';
  const kinds = new Set([...placed.values()].map(({ heroId }) => heroId));
  const waiting = Cache.player.getTopNRoles(Number.POSITIVE_INFINITY).filter(({ heroId }) => !kinds.has(heroId));
  const find = (place: typeof enter): TPlayerRole | undefined => waiting.find((role) => place(new Map(placed), role));
  // the line-up refuses a tap on somebody for whom others would have to move
  const joins = find(pushRole) ?? find(enter);
  return joins ? Lang.get('队伍还有空位，让{0}也上场吧', rowOf(joins)?.name) : '';
}

export function strongerHero({ copyType, party }: Defeat): string {
  const { formation, player } = Cache;
  // in some kinds of battle not everybody may join, so only whoever is idle everywhere is named
  const busy = new Set([...party.values(), ...formation.getFormation(copyType).values()].map(({ heroId }) => heroId));
  const fresh = player
    .getTopNRoles(party.size)
    .filter(({ heroId }) => !busy.has(heroId))
    .find((idle) =>
      [...party].some(([cell, { combat }]) => idle.combat > combat * CLEARLY && isCanPushToIndex(cell, idle)),
    );
  const name = fresh && rowOf(fresh)?.name;
  return name ? Lang.get('{0}还在待命，让更强的英雄上场吧', name) : '';
}

/**
 * Parties without a tank win 36 fights more of a hundred with one of the same stars, and 28 with one who has a star less.
 */
export function missingTank({ fighters }: Defeat): string {
  if (fighters.some((role) => careerOf(role) === TANK)) return '';
  const least = Math.min(...fighters.filter((role) => careerOf(role) !== HEALER).map(({ star }) => star)) - 1;
  const tank = Cache.player.getRolesByPhyle(0).find((role) => careerOf(role) === TANK && role.star >= least);
  return tank ? Lang.get('队伍里没有坦克，培养{0}来顶前排吧', rowOf(tank)?.name) : '';
}

/** A waiting hero with as many stars as one of the fighters, but whose race does better against these foes. */
export function betterRace({ fighters, foes }: Defeat): string {
  if (!foes.length) return '';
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
 * Whoever stands beside the tank is struck first. Where even parties win half of their fights, a fighter or a healer there
 * wins two of three, a shooter hardly more than half.
 */
export function betterPlace({ party }: Defeat): string {
  const find = (career: number, isFront: boolean): TPlayerRole | undefined =>
    [...party].find(([cell, role]) => careerOf(role) === career && FRONT.includes(cell) === isFront)?.[1];
  const goes = find(SHOOTER, true);
  const comes = find(FIGHTER, false) ?? find(HEALER, false);
  if (!goes || !comes || !find(TANK, true)) return '';
  return Lang.get('让{0}站到前排，{1}退到后排再试', rowOf(comes)?.name, rowOf(goes)?.name);
}
