/*
 * Raises heroes in level and stage, resets them for a refund, previews their attributes and sells
 * room for more of them. Level and stage calls go through ownHero, since a guest or a hero lifted
 * by the stele doesn't grow by its own level. The extension count is stored here, while heroes,
 * line-ups, stele seats and mech users belong to other modules and are changed in place. The daily
 * step also gives heroes with too high a number a new one, which must be carried into all those
 * places together.
 */
import { constTable } from '#core/tables/t_const';
import { heroBagTable } from '#core/tables/t_hero_bag';
import { heroLevelTable } from '#core/tables/t_hero_level';
import { heroStageTable } from '#core/tables/t_hero_stage';
import { record } from '#net/records';
import { CMD_HERO_BAG_SIZE, CMD_HERO_REBRITH, SHeroBag } from '#protocol/player';
import { SInt } from '#protocol/value';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { spentOn } from '#rules/heroes/spentOn';
import { LAST_HERO } from '#rules/items/BagKey';
import { Deed } from '#rules/missions/Deed';
import { MoneyId } from '#rules/player/MoneyId';
import { type Family, Refusal, tell } from '../../family';
import { canPay, give, pay } from '../../goods/bag';
import {
  attributesOf,
  codedAttributes,
  combatOf,
  freeNumber,
  growing,
  grown,
  type Hero,
  heroChanged,
  heroes,
  heroOf,
  isKnown,
  learnedBy,
  tellPower,
} from '../../people/heroes';
import type { Session } from '../../Session';
import { dayOf } from '../../time/calendar';
import { period } from '../../time/periods';
import { isGuest, isLifted, ownLevel, setOwnLevel, stele } from '../stele';
import { undress } from './equip';
import { mech } from './mech';

const PLACES = 200;
const MORE = 5;

interface State {
  /** How often more places for heroes were bought. */
  extensions?: number;
}
/**
 * Keyed by the day, so the count begins at 0 again when dayOf(now) changes.
 */
const rebirths = period({ name: 'rebirths', start: ({ now }) => dayOf(now), first: () => ({ count: 0 }) });
export const placesOf = (session: Session): SHeroBag => {
  const { extensions = 0 } = session.of(growth);
  return record(SHeroBag, { bagSize: PLACES + extensions * MORE, extendCount: extensions });
};
/** Refuses when there is no room for so many more heroes. */
export function needPlaces(session: Session, count: number): void {
  // With 198 heroes, 5 more and 200 places, 3 are missing, and the refusal carries that number.
  // Filling the bag exactly is allowed.
  const missing = session.of(heroes).heroes.length + count - placesOf(session).bagSize;
  if (missing > 0) throw new Refusal('HeroBagFull', String(missing));
}

/** A hero whose levels are its own: neither lifted by the stele, nor a guest. */
function ownHero(session: Session, roleId: number): Hero {
  const hero = heroOf(session, roleId);
  if (isGuest(session, hero)) throw new Refusal('HeroForATime');
  if (isLifted(session, hero)) throw new Refusal('HeroInStele');
  return hero;
}

/**
 * Heroes who came when numbers had no end yet get one for which there are bags. Those with whom something goes on keep
 * the old one until it is over.
 */
function renumber(session: Session): void {
  const { heroes: own, arranges } = session.of(heroes);
  // Holds the line-up and seat objects themselves, not copies, so setting roleId below changes the
  // stored state.
  const places = [...arranges, ...Object.values(session.of(stele).seats)];
  const { users } = session.of(mech);
  for (const hero of own) {
    if (hero.roleId <= LAST_HERO || isKnown(session, hero.roleId)) continue;
    const roleId = freeNumber(session);
    // Without a free number the remaining heroes can't get one either; they keep theirs until a
    // later day.
    if (!roleId) return;
    // References are moved while the hero still has its old number, because that is what they are
    // compared with.
    for (const place of places) if (place.roleId === hero.roleId) place.roleId = roleId;
    for (const [plan, user] of Object.entries(users)) if (user === hero.roleId) users[Number(plan)] = roleId;
    hero.roleId = roleId;
  }
}

/** Levels and stages of heroes, and room for more of them. */
export const growth: Family<State> = {
  name: 'growth',
  start: () => ({}),
  data: [
    tell(CMD_HERO_BAG_SIZE, placesOf),
    tell(CMD_HERO_REBRITH, (session) => record(SInt, { value: rebirths(session).count })),
  ],
  day(session) {
    // an open page knows them by their numbers
    if (!session.isOnline) renumber(session);
    // Sent with each new day, since the count the client holds belongs to the day before.
    session.push(CMD_HERO_REBRITH, record(SInt, { value: rebirths(session).count }));
  },
  calls: {
    'RPC_Role_Proxy.async_extendHeroBag': (session) => {
      const state = session.of(growth);
      const extensions = state.extensions ?? 0;
      const price = heroBagTable.get(extensions)?.price;
      if (!price) throw new Refusal('BadParameter');
      pay(session, [{ id: MoneyId.diamond, count: price }]);
      state.extensions = extensions + 1;
      session.push(CMD_HERO_BAG_SIZE, placesOf(session));
    },
    'RPC_Role_Proxy.async_upgradeRole': (session, roleId, count) => {
      const hero = ownHero(session, roleId);
      // Kept so that the report counts the levels gained in this call; it is 0 for a hero already
      // at its limit.
      const before = hero.level;
      for (let i = 0; i < count; i++) {
        const cost = heroLevelTable.get(hero.level)?.cost ?? '';
        // rises as far as possible; only when not even one level can be paid it is refused
        if (hero.level >= HeroConfig.getMaxLevel(hero.star, hero.stage) || (i > 0 && !canPay(session, cost))) break;
        pay(session, cost);
        hero.level++;
      }
      heroChanged(session, hero);
      tellPower(session);
      session.report(Deed.HeroLevelUp, 0, hero.level - before);
    },
    'RPC_Role_Proxy.async_stageRole': (session, roleId) => {
      const hero = ownHero(session, roleId);
      const stage = heroStageTable.get(hero.stage);
      // The level must equal that of the stage row, neither less nor more.
      if (!stage || hero.level !== stage.level) throw new Refusal('BadParameter');
      pay(session, stage.cost);
      growing(session, hero, () => hero.stage++);
    },
    'RPC_Role_Proxy.async_rebirthHero': (session, roleId) => {
      const hero = heroOf(session, roleId);
      const day = rebirths(session);
      const rule = constTable.get('HeroRebrith');
      // value3 limits the rebirths per day, and value2 below is the least player level.
      if (!rule || day.count >= rule.value3) throw new Refusal('TimesUsedUp');
      // Uses the hero's own level, which can differ from hero.level while the stele lifts it.
      const level = ownLevel(session, hero);
      if (isGuest(session, hero)) throw new Refusal('HeroForATime');
      if (level <= 1 || session.player.level < rule.value2) throw new Refusal('BadParameter');
      // Counted only after the last refusal above, so a refused call doesn't use up a rebirth.
      day.count++;
      undress(session, hero);
      // Must be worked out before the reset, which sets the level to 1 and the stage to 0. The
      // star stays as it is.
      const spent = spentOn(level, hero.stage);
      growing(session, hero, () => {
        setOwnLevel(session, hero, 1);
        hero.stage = 0;
      });
      give(session, spent);
      session.push(CMD_HERO_REBRITH, record(SInt, { value: day.count }));
    },
    'RPC_Role_Proxy.async_getStarNumTujianAttr': (_, heroId, star) => {
      // Describes an imagined hero at the highest level and stage for this star, so the player
      // needn't own it.
      const level = HeroConfig.getLevelLimit(star);
      const stage = HeroConfig.getMaxStage(heroId, star);
      const ripe = { heroId, star, level, stage };
      return [codedAttributes(attributesOf(ripe)), combatOf(ripe), learnedBy(ripe, stage)];
    },
    'RPC_Role_Proxy.async_getNextStageAttr': (session, roleId) => {
      const hero = heroOf(session, roleId);
      // Both sides of the comparison start from the grown hero, so the differences come from the
      // stage alone. The spread copy keeps the real stage unchanged.
      const whole = grown(session, hero);
      const now = attributesOf(whole);
      const next = attributesOf({ ...whole, stage: hero.stage + 1 });
      return [{ 0: next.maxLife - now.maxLife, 1: next.attack - now.attack, 2: next.defence - now.defence, 3: 0 }];
    },
  },
};
