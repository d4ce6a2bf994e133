import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import type { TPlayerRole } from '#protocol/playerrows';
import { CopyType } from '#rules/copies/CopyType';
import { betterEquipment, income, moreLevels, nextStage, nextStar } from './growthAdvice';
import { anotherTry, betterPlace, betterRace, emptyPlace, missingTank, strongerHero } from './lineUpAdvice';

export interface Defeat {
  copyType: number;
  /** The races of the foes. */
  foes: readonly number[];
  /** The campaign's heroes by their cells. */
  party: ReadonlyMap<number, TPlayerRole>;
  /** Who fought: a line-up of its own isn't helped by what the campaign's heroes could do. */
  fighters: readonly TPlayerRole[];
}

interface Advice {
  /** A line for the player, or an empty text if it wouldn't help him. */
  says: (defeat: Defeat) => string;
  /** Only in these kinds of battle: not everybody may join in the others. */
  only?: readonly CopyType[];
  /** Only when all who fought have reached it. */
  fromLevel?: number;
  /** Whoever has his reasons not to follow it hears something else after the next defeat. */
  everyOther?: true;
}

const CAMPAIGN = [CopyType.MainLine];
/** Everybody may join there. Whoever is used up leaves a place empty in each of these line-ups. */
const FREE = [...CAMPAIGN, CopyType.Daily, CopyType.Temple, CopyType.TrialTower];

/** What helps most comes first: the player reads the first line that one of these has for him. */
const ADVICE: readonly Advice[] = [
  // lessons lend their heroes, so nothing else helps
  { says: anotherTry, only: [CopyType.Training] },
  { says: emptyPlace, only: FREE },
  { says: strongerHero },
  { says: missingTank, only: CAMPAIGN, everyOther: true },
  { says: betterRace, only: CAMPAIGN },
  // grown heroes win more by it than by the levels for which experience is left
  { says: betterPlace, only: CAMPAIGN, fromLevel: 60 },
  { says: moreLevels },
  { says: betterEquipment },
  { says: nextStage },
  { says: betterPlace, only: CAMPAIGN },
  { says: income },
  // as good as several levels, and a better skill, but it takes heroes whom some people save
  { says: nextStar },
];

/** What would help after a defeat by foes of these races in such a battle, with what the player already has. */
export function remedy(copyType: number, foes: readonly number[] = []): string {
  const { formation, handup } = Cache;
  const party = formation.getMainRoles();
  const own = formation.getRoles(copyType);
  const fighters = own.length ? own : [...party.values()];
  for (const { says, only, fromLevel, everyOther } of ADVICE) {
    const holds =
      (!only || only.includes(copyType)) &&
      (!fromLevel || fighters.every(({ level }) => level >= fromLevel)) &&
      (!everyOther || handup.failedTimes % 2 === 1);
    const line = holds && says({ copyType, foes, party, fighters });
    if (line) return line;
  }
  return Lang.get('换换站位再试，或者攒些挂机收益再来');
}
