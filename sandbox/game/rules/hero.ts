/*
 * Answers a player's calls to level a hero, move it to its next stage, preview that stage and buy
 * room for more heroes. Heroes come from heroOf and are changed in place; the only state kept here
 * is the number of bought extensions. The calls that change something take payment before they
 * raise a number, then push the new values to the client.
 */
import { heroBagTable } from '#core/tables/t_hero_bag';
import { heroLevelTable } from '#core/tables/t_hero_level';
import { heroStageTable } from '#core/tables/t_hero_stage';
import { record } from '#net/records';
import { CMD_HERO_BAG_SIZE, SHeroBag } from '#protocol/player';
import { CMD_PLAYER_SKILL_UPDATE, SUpdateSkill } from '#protocol/role';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { MoneyId } from '#rules/player/Money';
import { canPay, pay } from '../bag';
import { type Family, Refusal, tell } from '../family';
import { attributesOf, heroChanged, heroOf, skillsOf, tellPower } from '../heroes';
import type { Session } from '../Session';

const NOT_POSSIBLE = 31;
const PLACES = 200;
const MORE = 5;

interface State {
  /** How often more places for heroes were bought. */
  extensions?: number;
}
const placesOf = (session: Session): SHeroBag => {
  const { extensions = 0 } = session.of(hero);
  // Without a stored count the bag has 200 places; after 3 extensions it has 200 + 3 * 5 = 215.
  return record(SHeroBag, { bagSize: PLACES + extensions * MORE, extendCount: extensions });
};

/** Levels and stages of heroes, and room for more of them. */
export const hero: Family<State> = {
  name: 'growth',
  start: () => ({}),
  data: [tell(CMD_HERO_BAG_SIZE, placesOf)],
  calls: {
    'RPC_Role_Proxy.async_extendHeroBag': (session) => {
      const state = session.of(hero);
      const extensions = state.extensions ?? 0;
      // Rows are keyed by the extensions already bought, so the first purchase reads row 0. A
      // missing row or a price of 0 ends the sale.
      const price = heroBagTable.get(extensions)?.price;
      if (!price) throw new Refusal(NOT_POSSIBLE);
      pay(session, [{ id: MoneyId.diamond, count: price }]);
      state.extensions = extensions + 1;
      session.push(CMD_HERO_BAG_SIZE, placesOf(session));
    },
    'RPC_Role_Proxy.async_upgradeRole': (session, roleId, count) => {
      const hero = heroOf(session, roleId);
      for (let i = 0; i < count; i++) {
        // Looked up anew in each round, because the level that was just gained leads to another
        // row.
        const cost = heroLevelTable.get(hero.level)?.cost ?? '';
        // as far as it goes: the first level alone can be refused
        if (hero.level >= HeroConfig.getMaxLevel(hero.star, hero.stage) || (i > 0 && !canPay(session, cost))) break;
        pay(session, cost);
        hero.level++;
      }
      heroChanged(session, hero);
      tellPower(session);
      session.report(10, hero.level);
    },
    'RPC_Role_Proxy.async_stageRole': (session, roleId) => {
      const hero = heroOf(session, roleId);
      const stage = heroStageTable.get(hero.stage);
      // The level must match exactly: a hero below or above the level of its stage row is refused.
      if (!stage || hero.level !== stage.level) throw new Refusal(NOT_POSSIBLE);
      pay(session, stage.cost);
      hero.stage++;
      heroChanged(session, hero);
      const skills = skillsOf(session, hero);
      session.push(CMD_PLAYER_SKILL_UPDATE, record(SUpdateSkill, { skills, oper: 0 }));
      tellPower(session);
    },
    'RPC_Role_Proxy.async_getNextStageAttr': (session, roleId) => {
      const hero = heroOf(session, roleId);
      const now = attributesOf(hero);
      // Works on a copy, so the preview leaves the real hero at its stage.
      const next = attributesOf({ ...hero, stage: hero.stage + 1 });
      return [{ 0: next.maxLife - now.maxLife, 1: next.attack - now.attack, 2: next.defence - now.defence, 3: 0 }];
    },
  },
};
