/** What would make the heroes stronger who have lost a battle. Each piece says its line, or nothing. */
import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { heroTable } from '#core/tables/t_hero';
import { Seconds } from '#core/time/units';
import type { Defeat } from './remedy';

export const moreLevels = ({ fighters }: Defeat): string =>
  fighters.some((role) => Cache.hero.checkUpLevelRedTip(role)) ? Lang.get('英雄经验还有富余，先升几级再来') : '';

export const betterEquipment = ({ fighters }: Defeat): string =>
  fighters.some((role) => Cache.hero.checkEquipRedTip(role)) ? Lang.get('背包里有更好的装备，穿上再来') : '';

export const nextStage = ({ fighters }: Defeat): string =>
  fighters.some((role) => Cache.hero.checkUpStageRedTip(role)) ? Lang.get('英雄可以进阶了，进阶后再来') : '';

/** Levels for which the experience only has to be fetched: from the march, or from free quick battles if they bring more. */
export function income({ fighters }: Defeat): string {
  const { handup, hero } = Cache;
  const left = Math.max(0, handup.freeQuickHandupCount - handup.quickChallegeCout);
  const quick = left * ConstConfig.getValue('QuickFinishHangup') * Seconds.minute;
  const gains = handup.incomeOf(Math.max(quick, handup.handupTime));
  if (!fighters.some((role) => hero.canLevelWith(role, gains))) return '';
  return quick > handup.handupTime
    ? Lang.get('今天还有免费的快速作战，用完强化再战')
    : Lang.get('挂机收益已经备好，领来强化再战');
}

export function nextStar({ fighters }: Defeat): string {
  const rising = fighters.find((role) => Cache.hero.checkStarRedTip(role));
  const name = heroTable.get(rising?.heroId ?? 0)?.name;
  return name ? Lang.get('{0}的升星材料已经齐了，升星后再来', name) : '';
}
