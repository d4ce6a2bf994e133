import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { heroTable } from '#core/tables/t_hero';
import { Seconds } from '#core/time/units';
import { CopyType } from '#rules/copies/CopyType';
import { isCanPushToIndex } from '#rules/formation/grid';

/** Heroes outside the main party are recommended from this multiple of the power of one whose place they may take. */
const CLEARLY = 1.25;

/** The first thing that would help after a defeat in such a battle, with what the player already has. */
export function remedy(copyType: number): string {
  // lessons lend their heroes
  if (copyType === CopyType.Training) return Lang.get('还差一点点，换个阵容再试一次');
  const { formation, player, hero, handup } = Cache;
  const party = formation.getMainRoles();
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
  if (fighters.some((role) => hero.checkUpLevelRedTip(role))) return Lang.get('英雄经验还有富余，先升几级再来');
  if (fighters.some((role) => hero.checkEquipRedTip(role))) return Lang.get('背包里有更好的装备，穿上再来');
  if (fighters.some((role) => hero.checkUpStageRedTip(role))) return Lang.get('英雄可以进阶了，进阶后再来');
  const left = Math.max(0, handup.freeQuickHandupCount - handup.quickChallegeCout);
  const quick = left * ConstConfig.getValue('QuickFinishHangup') * Seconds.minute;
  const gains = handup.incomeOf(Math.max(quick, handup.handupTime));
  if (fighters.some((role) => hero.canLevelWith(role, gains)))
    return quick > handup.handupTime
      ? Lang.get('今天还有免费的快速作战，用完强化再战')
      : Lang.get('挂机收益已经备好，领来强化再战');
  return Lang.get('换个阵容试试，或者攒些挂机收益再来');
}
