import { type HeroRow, heroTable } from '#core/tables/t_hero';
import { type PrephetTempleCardPoolRow, prephetTempleCardPoolTable } from '#core/tables/t_prephet_temple_card_pool';
import type { PrephetTempleLotteryRow } from '#core/tables/t_prephet_temple_lottery';
import { record } from '#net/records';
import {
  CMD_FIRST_SUMMON,
  CMD_HERO_CONVERT_INFO,
  CMD_NEW_HERO_INFO,
  SAwardHeroInfo,
  SBool,
  SConvertInfo,
  SHeroInfo,
} from '#protocol/prophet';
import { readRewards } from '#rules/items/rewardText';
import { Deed } from '#rules/missions/Deed';
import { campsOf, dropsOf, getExchangeHeroPoolCfg, goodsOf } from '#rules/prophet/pools';
import { type Family, Refusal, tell } from '../family';
import { give, pay } from '../goods/bag';
import { pick } from '../goods/draws';
import { growing, type Hero, heroes, idleHero, raiseBest } from '../people/heroes';
import type { Session } from '../Session';
import { outgrow } from './heropalace';

interface State {
  hasDrawn?: boolean;
  /** The hero that would be changed, and into which one, until the player answers. */
  proposal?: { roleId: number; heroId: number; told?: string };
}

const describe = ({ roleId, heroId, star, level, stage }: Hero, id = heroId): SHeroInfo =>
  record(SHeroInfo, { roleid: roleId, id, star, level, stage });
/** Draws the star, then whole or fragments, then the hero: the order in which the windows show the odds. */
export function drawPrize(
  session: Session,
  { id, starWeightsList }: PrephetTempleCardPoolRow,
): PrephetTempleLotteryRow {
  const { star } = pick(session, starWeightsList, ({ weight }) => weight);
  const { camp } = pick(session, campsOf(id, star), ({ weight }) => weight);
  return pick(session, dropsOf(id, star, camp), ({ weight }) => weight);
}
/** The star at which a hero begins. Each race has only one hero of one star, and one of two: they count as alike. */
const rankOf = (row?: HeroRow): number => Math.max(2, row?.star ?? 0);
/** Heroes of the same race that begin at the same star, all equally likely. */
function likes(heroId: number): number[] {
  const own = heroTable.get(heroId);
  return heroTable
    .all()
    .filter((row) => row !== own && row.phyle === own?.phyle && rankOf(row) === rankOf(own))
    .map(({ id }) => id);
}
/** Both heroes are 0 while there is no proposal. */
function proposalOf(session: Session): SConvertInfo {
  const { proposal } = session.of(prophetpalace);
  const hero = session.of(heroes).heroes.find(({ roleId }) => roleId === proposal?.roleId);
  if (!proposal || !hero) return new SConvertInfo();
  return record(SConvertInfo, { oldHero: describe(hero), newHero: describe(hero, proposal.heroId) });
}

const isProposed = (session: Session, roleId: number): boolean => session.of(prophetpalace).proposal?.roleId === roleId;

/** Fragments by card pool, and heroes that become others. */
export const prophetpalace: Family<State> = {
  name: 'prophetpalace',
  start: () => ({}),
  data: [
    tell(CMD_FIRST_SUMMON, (session) => record(SBool, { value: !session.of(prophetpalace).hasDrawn })),
    tell(CMD_HERO_CONVERT_INFO, proposalOf),
  ],
  /** The page hears when a hero grows while he waits for the answer: the new one inherits it. */
  after(session) {
    const { proposal } = session.of(prophetpalace);
    const hero = session.of(heroes).heroes.find(({ roleId }) => roleId === proposal?.roleId);
    if (!proposal || !hero) return;
    const now = `${hero.star}#${hero.level}`;
    if (proposal.told && proposal.told !== now) session.push(CMD_HERO_CONVERT_INFO, proposalOf(session));
    proposal.told = now;
  },
  knows: isProposed,
  holds: (session, { roleId }) => (isProposed(session, roleId) ? 'HeroConverting' : undefined),
  calls: {
    'RPC_PrephetTemple_Proxy.async_draw': (session, poolId) => {
      const pool = prephetTempleCardPoolTable.where({ id: poolId })[0];
      if (!pool?.starWeights) throw new Refusal('RowMissing');
      pay(session, pool.costList.slice(0, 1));
      const [prize] = readRewards(drawPrize(session, pool).reward);
      const all = [prize!, ...goodsOf(pool)];
      give(session, all, true);
      const state = session.of(prophetpalace);
      if (!state.hasDrawn) session.push(CMD_FIRST_SUMMON, new SBool());
      state.hasDrawn = true;
      session.report(Deed.ProphetDraw);
      return [
        record(SAwardHeroInfo, { id: prize!.id, num: prize!.count }),
        Object.fromEntries(all.map(({ id, count }) => [id, count])),
      ];
    },
    /** The crystals are spent even if the proposal is declined. */
    'RPC_PrephetTemple_Proxy.async_heroConvert': (session, _phyle, roleId) => {
      const state = session.of(prophetpalace);
      if (state.proposal) throw new Refusal('HeroConverting');
      const hero = idleHero(session, roleId);
      const row = heroTable.get(hero.heroId);
      const pool = getExchangeHeroPoolCfg(row?.phyle, hero.star)[0];
      const others = likes(hero.heroId);
      if (!pool || !others.length) throw new Refusal('NoConversion', row?.name);
      pay(session, pool.costList.slice(0, 1));
      const heroId = others[session.roll(others.length)]!;
      state.proposal = { roleId, heroId };
      return [describe(hero, heroId)];
    },
    'RPC_PrephetTemple_Proxy.async_convertConfirm': (session, isAccepted) => {
      const state = session.of(prophetpalace);
      const { proposal } = state;
      if (!proposal) throw new Refusal('ConditionNotMet');
      state.proposal = undefined;
      if (!isAccepted) return;
      // locked, or sent into a line-up where the new one may stand already, while the proposal waited, which it still does
      const hero = idleHero(session, proposal.roleId);
      growing(session, hero, () => {
        hero.heroId = proposal.heroId;
        outgrow(session, hero);
      });
      raiseBest(session, hero);
      session.signal(CMD_NEW_HERO_INFO);
    },
  },
};
