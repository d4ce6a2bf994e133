/*
 * Gives each race a brain whose level, experience and advance strengthen the heroes of that race.
 * Both calls work out a new brain from the stored one and hand it to changed, which stores it,
 * pushes the state and reports the heroes if their gains differ. Heroes read the result through
 * bonus and skills, which find the brain by the hero's race.
 */
import { heroTable } from '#core/tables/t_hero';
import { record } from '#net/records';
import { CMD_DIGITAL_BRAIN_INFO, SBrain, SDigitalBrain } from '#protocol/brain';
import { BRAIN_STEP, BRAINS, type Brain, brainAttributes, brainStage, FRESH, getZhiNaoCfg } from '#rules/heroes/brains';
import { readRewards } from '#rules/items/rewardText';
import { type Family, Refusal, tell } from '../family';
import { canPay, pay } from '../goods/bag';
import { heroesChanged, idleHero } from '../people/heroes';
import type { Session } from '../Session';
import { consume } from './hero/equip';

const infoOf = (session: Session): SDigitalBrain =>
  record(SDigitalBrain, {
    brain: Object.fromEntries(Object.entries(session.of(zhinao)).map(([race, brain]) => [race, record(SBrain, brain)])),
  });
/** Told before the answer: the screens read the new state when the answer comes. */
function changed(session: Session, race: number, brain: Brain): void {
  // Read before the new brain takes its place. The comparison works because callers pass a new
  // object and leave the stored one, or the shared FRESH, untouched.
  const before = session.of(zhinao)[race] ?? FRESH;
  session.of(zhinao)[race] = brain;
  session.push(CMD_DIGITAL_BRAIN_INFO, infoOf(session));
  // experience strengthens, too
  const gains = (each: Brain): string => `${each.advance} ${brainAttributes(race, each)}`;
  if (gains(brain) !== gains(before)) heroesChanged(session);
}
/** Gives a player brains that are ready for their first advance. */
export function growBrains(session: Session): void {
  // The need of race 1's first stage serves as the level for all brains, or 0 if there is no such
  // stage.
  const { need: level = 0 } = brainStage(1, 1) ?? {};
  Object.assign(session.of(zhinao), Object.fromEntries(BRAINS.map((race) => [race, { ...FRESH, level }])));
}
const brainOf = (session: Session, heroId: number): [race: number, brain: Brain | undefined] => {
  // An unknown hero gets race 0; where no brain is stored the hero has neither bonus nor skill.
  const race = heroTable.get(heroId)?.phyle ?? 0;
  return [race, session.of(zhinao)[race]];
};

/** Each race has a brain that strengthens its heroes. */
export const zhinao: Family<Record<number, Brain>> = {
  name: 'brains',
  start: () => ({}),
  data: [tell(CMD_DIGITAL_BRAIN_INFO, infoOf)],
  bonus(session, { heroId }) {
    const [race, brain] = brainOf(session, heroId);
    return brain ? brainAttributes(race, brain) : [];
  },
  skills(session, { heroId }) {
    const [race, brain] = brainOf(session, heroId);
    const skill = brain && brainStage(race, brain.advance)?.skillId;
    return skill ? [skill] : [];
  },
  calls: {
    'RPC_DigitalBrain_Proxy.async_upgradeBrain': (session, race) => {
      const brain = session.of(zhinao)[race] ?? FRESH;
      const next = getZhiNaoCfg(race, brain.level + 1);
      if (!next) throw new Refusal('BadParameter');
      // The second price is used when there is one and the first cannot be paid.
      pay(session, next.cost2 && !canPay(session, next.cost) ? next.cost2 : next.cost);
      const exp = brain.exp + BRAIN_STEP;
      const isFull = exp >= next.need;
      // One call raises the level by one at most, and experience beyond the need is kept: 35
      // against a need of 30 leaves 5.
      changed(session, race, { ...brain, level: brain.level + Number(isFull), exp: isFull ? exp - next.need : exp });
    },
    'RPC_DigitalBrain_Proxy.async_evolveBrain': (session, race, roleIds) => {
      const brain = session.of(zhinao)[race] ?? FRESH;
      const next = brainStage(race, brain.advance + 1);
      if (!next || brain.level < next.need) throw new Refusal('ConditionNotMet');
      // This cost is read as heroes and not as items: the id is the star they must have, the count
      // how many are needed.
      const [{ id: star, count } = { id: 0, count: 0 }] = readRewards(next.cost2);
      // The set catches a hero named twice, which the length alone would let pass.
      if (new Set(roleIds).size !== count || roleIds.length !== count) throw new Refusal('HeroMaterialWrong');
      // All heroes are checked before anything is paid or consumed, so a wrong one among them
      // costs nothing.
      for (const roleId of roleIds) {
        const hero = idleHero(session, roleId);
        const fits = hero.star === star && heroTable.get(hero.heroId)?.phyle === race;
        if (!fits) throw new Refusal('HeroMaterialWrong');
      }
      // Takes the first entry of the cost alone, and does so before the heroes are used up.
      pay(session, readRewards(next.cost).slice(0, 1));
      consume(session, roleIds);
      // Level and experience stay as they are; an advance does not spend them.
      changed(session, race, { ...brain, advance: next.level });
    },
  },
};
