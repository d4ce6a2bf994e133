/*
 * Carries a party across floors of points, with everything that must outlast a call held in the
 * run that runOf returns. A call that acts on a point hands the place and the event kinds it
 * accepts to step, does the event's work, then has reach record a status: 0 for a fight begun, 1
 * for a point that is open, 2 for one that is finished. Fights span two moments: async_fightRival
 * sends the party off with a goal, and the settle callback brings wounds, rewards and skill
 * choices back into the run. A portal also takes two calls, reward first and transfer second.
 */
import { ConstConfig } from '#core/config/ConstConfig';
import { record } from '#net/records';
import { CMD_COMPLETE_THUNDER, SCompleteThunderCopy } from '#protocol/copyresult';
import type { SFightSide, SMapFightEntity } from '#protocol/fight';
import { SHeroLife } from '#protocol/pvp';
import {
  CMD_UPDATE_POINT_STATUS,
  SThunderInfo,
  SThunderLayer,
  SThunderPoint,
  SThunderPointStatus,
  SThunderShop,
} from '#protocol/thunder';
import { CopyType } from '#rules/copies/CopyType';
import { FLOORS, Lasting, shareOf, shopPrice, ThunderEvent, type ThunderPlace } from '#rules/copies/thunder';
import { readRewards } from '#rules/items/rewardText';
import { Deed } from '#rules/missions/Deed';
import { MoneyId } from '#rules/player/MoneyId';
import { ShopConfig } from '#rules/shops/ShopConfig';
import { type Family, Refusal } from '../../family';
import { enter, settle } from '../../fights/copies';
import { give, pay } from '../../goods/bag';
import { pick } from '../../goods/draws';
import { earn } from '../../goods/letters';
import { facts } from '../../people/facts';
import { combatOf } from '../../people/heroes';
import { foreigner } from '../../people/strangers';
import type { Session } from '../../Session';
import { lastOf } from '../../time/calendar';
import { drawSkills, forceOf, guardAt, plainPower, rivalAt } from './guards';
import { crewOf, employInfo, heal, hiresAt, keyIn, lifeOf, partyOf } from './party';
import {
  COPY,
  EVERY,
  eventOf,
  first,
  floorOf,
  GOODS,
  HIRED,
  keyOf,
  type Run,
  reach,
  rowsOf,
  runOf,
  SHOP,
  state,
  statusOf,
  step,
} from './state';

function infoOf(session: Session): SThunderInfo {
  const run = runOf(session);
  const points = rowsOf(run).map(({ point, index, eventId }) =>
    record(SThunderPoint, { point, index, eventId, status: statusOf(run, { point, index }) }),
  );
  // The current place and the places on the path must be among the rows of the current layer, or
  // the lookup finds nothing. The transfer call keeps this true by replacing layer, at and path
  // together.
  const find = (place: ThunderPlace): SThunderPoint => points.find((each) => keyOf(each) === keyOf(place))!;
  return record(SThunderInfo, {
    hasPlay: session.of(state).hasPlayed,
    resetTime: lastOf(session.now, EVERY) + EVERY,
    layer: run.layer,
    layerInfo: record(SThunderLayer, { points }),
    point: find(run.at),
    selectedPoints: run.path.map(find),
    rewards: run.rewards,
  });
}
/**
 * Pays rewards out and also adds them to the run's tally, which infoOf shows to the client.
 */
function gain(session: Session, run: Run, text: string, isSilent: boolean): void {
  const rewards = readRewards(text);
  // Sums by item id, so an id met again adds to its entry: 50 and later 30 of one item stand as
  // 80.
  for (const { id, count } of rewards) run.rewards[id] = (run.rewards[id] ?? 0) + count;
  earn(session, 'BagFull', rewards, isSilent);
}
/**
 * Draws the merchant's goods on first need and keeps them in the run under the place's key. Later
 * calls get the same array back, which is why a sold mark set by buy lasts and why asking again
 * doesn't change the offer.
 */
const goodsAt = (session: Session, run: Run, place: ThunderPlace): Run['goods'][string] =>
  (run.goods[keyOf(place)] ??= (() => {
    // Copied because the draws below splice rows out, and the list handed out by ShopConfig must
    // not lose them.
    const all = ShopConfig.getSellsByCode(SHOP).slice();
    return Array.from({ length: Math.min(GOODS, all.length) }, () => {
      const row = pick(session, all, () => 1);
      // Removing the drawn row keeps it from being drawn twice. The Math.min above stops the draws
      // before the list runs dry: with 3 rows and room for 5 goods, 3 are offered.
      all.splice(all.indexOf(row), 1);
      return { sellId: row.sellId, isSold: false };
    });
  })());

/** Three floors to cross: each step closes other ways, and wounds last for the whole run. */
export const thunder: Family<{ hasPlayed: boolean }> = {
  ...state,
  // A life entry is enough, whatever its blood, so a fallen hero still counts.
  knows: (session, roleId) => roleId in runOf(session).lives,
  calls: {
    'RPC_Thunder_Proxy.async_getThunderInfo': (session) => [infoOf(session)],
    'RPC_Thunder_Proxy.async_getRivalInfo': (session, point, index) => {
      const run = runOf(session);
      const own = partyOf(session, run).reduce((sum, hero) => sum + combatOf(hero), 0);
      const rival = rivalAt(session, run, { point, index });
      return [rival, own, plainPower(run, { point, index }, rival)];
    },
    'RPC_Thunder_Proxy.async_setEmployArrange': (session, employs) => {
      const run = runOf(session);
      // A hired hero's entity tag is HIRED plus his id, so a tag of HIRED + 7 stands for id 7.
      // Keys that match nobody hired in this run are dropped without a refusal.
      const known = employs.filter(({ entityKey }) => run.hired.some(({ id }) => id === entityKey.tag - HIRED));
      // The whole arrangement is replaced: a hired hero who is missing from the request loses his
      // place, and if one is listed twice the later position wins.
      run.places = Object.fromEntries(known.map(({ entityKey, pos }) => [entityKey.tag - HIRED, pos]));
      return [partyOf(session, run).reduce((sum, hero) => sum + combatOf(hero), 0)];
    },
    'RPC_Thunder_Proxy.async_fightRival': (session, point, index) => {
      const run = runOf(session);
      const place = { point, index };
      step(run, place, ThunderEvent.Guard, ThunderEvent.Captain, ThunderEvent.Master);
      // The fallen stay out. The order of this list matters from here on, because fighters and the
      // goal's roleIds are both built from it and settle matches lives to heroes by index.
      const own = partyOf(session, run).filter((hero) => lifeOf(run, hero).blood > 0);
      const fighters = own.map((hero) => {
        // Undefined for a hero with no recorded life, and lifeShare is then undefined too.
        // Otherwise 300 blood of 1200 goes in as a share of 0.25.
        const left = run.lives[hero.roleId];
        return {
          ...hero,
          // he may have grown since the last battle
          lifeShare: left && left.blood / left.max,
          isFresh: run.isFresh,
          extras: [...hero.extras, ...run.kept],
        };
      });
      const rival = rivalAt(session, run, place).publicPlayer;
      const force = forceOf(session, guardAt(session, run, place));
      const { name, level, combat, dressShows: dress, entityId: owner } = rival;
      // Comes back in settle once the fight is over. Place and floor let it notice that the run
      // has moved on, and roleIds tell whose life each result is.
      const goal = { place, roleIds: own.map(({ roleId }) => roleId), floor: floorOf(run) };
      enter(session, COPY, {
        foe: { name, level, combat, dress, owner, force },
        own: fighters,
        goal,
        isUnlimited: true,
      });
      // Cleared after enter, so a fight that was refused there leaves the flag for the next
      // attempt. The paid recovery sets it again.
      run.isFresh = false;
      // after a fight has begun, the step can't be changed any more
      reach(run, place, 0);
      session.of(state).hasPlayed = true;
    },
    'RPC_Thunder_Proxy.async_getEmployInfo': (session, point, index) => {
      const run = runOf(session);
      // Looking at the hires doesn't go through step, so the party stays where it is and only the
      // kind of the event is checked.
      if (eventOf(run, { point, index }).kind !== ThunderEvent.Hire) throw new Refusal('BadParameter');
      return [hiresAt(session, run, { point, index }).map((hire) => employInfo(session, hire))];
    },
    'RPC_Thunder_Proxy.async_employ': (session, point, index, who) => {
      const run = runOf(session);
      const place = { point, index };
      step(run, place, ThunderEvent.Hire);
      const hire = hiresAt(session, run, place).find(({ id }) => id === who.tag - HIRED);
      if (!hire) throw new Refusal('HeroNotExist');
      // From now on the arrangement and query calls can find him by id in run.hired, which a
      // transfer to the next floor leaves alone.
      run.hired.push(hire);
      reach(run, place, 2);
    },
    'RPC_Thunder_Proxy.async_queryEmploy': (session, who) => {
      const hire = runOf(session).hired.find(({ id }) => id === who.tag - HIRED);
      if (!hire) throw new Refusal('HeroNotExist');
      return [employInfo(session, hire)];
    },
    'RPC_Thunder_Proxy.async_getHeroLife': (session) => {
      const run = runOf(session);
      return [
        crewOf(session, run).map((hero) => {
          const { blood, max: maxLife } = lifeOf(run, hero);
          const { heroId, star, level } = hero;
          return record(SHeroLife, { entityKey: keyIn(session, hero.roleId), blood, maxLife, heroId, star, level });
        }),
      ];
    },
    'RPC_Thunder_Proxy.async_spring': (session, point, index) => {
      const run = runOf(session);
      const { effect } = step(run, { point, index }, ThunderEvent.Spring);
      // The effect is in ten-thousandths: 3000 heals by a share of 0.3.
      heal(run, effect / 10_000);
      reach(run, { point, index }, 2);
    },
    'RPC_Thunder_Proxy.async_recover': (session, point, index) => {
      const run = runOf(session);
      const { effect } = step(run, { point, index }, ThunderEvent.Revival);
      const crew = crewOf(session, run).map((hero) => ({ hero, life: lifeOf(run, hero) }));
      const fallen = crew.filter(({ life }) => life.blood <= 0);
      // Compares shares, not blood: 400 of 1000 is weaker than 300 of 600. On a tie the earlier
      // hero stays. The reduce has no start value, so the crew must not be empty.
      const weakest = crew.reduce((low, each) =>
        each.life.blood / each.life.max < low.life.blood / low.life.max ? each : low,
      );
      const { hero, life } = fallen.length ? pick(session, fallen, () => 1) : weakest;
      // A fallen hero rises with the event's share, while a living one is healed in full. With a
      // maximum of 1000 and an effect of 5000, the first gets 500 and the second 1000.
      const share = fallen.length ? effect / 10_000 : 1;
      if (life.blood < life.max) run.lives[hero.roleId] = { blood: Math.round(life.max * share), max: life.max };
      reach(run, { point, index }, 2);
    },
    'RPC_Thunder_Proxy.async_getTransferReward': (session, point, index) => {
      const run = runOf(session);
      const event = step(run, { point, index }, ThunderEvent.Portal);
      // A layer of FLOORS marks a run that is over, and its last portal pays once.
      if (run.layer >= FLOORS) throw new Refusal('RewardTaken');
      gain(session, run, event.rewards, false);
      session.report(Deed.ThunderCrossing, floorOf(run));
      reach(run, { point, index }, 1);
      // There is no further floor to transfer to, so the end is marked here. After that the
      // transfer call returns without moving and the paid recovery is refused.
      if (floorOf(run) === FLOORS) run.layer = FLOORS;
    },
    'RPC_Thunder_Proxy.async_transfer': (session, point, index) => {
      const run = runOf(session);
      // Status 1 is what async_getTransferReward leaves behind, so the reward has to be taken
      // before the party can move on.
      const isHere = keyOf(run.at) === keyOf({ point, index }) && run.at.status === 1;
      if (!isHere || eventOf(run, run.at).kind !== ThunderEvent.Portal) throw new Refusal('ConditionNotMet');
      if (run.layer >= FLOORS) return;
      const { at, path } = first();
      // Goods are stored by point and index without the floor, so old entries would turn up again
      // at the same place of the next floor; what belongs to the old floor is emptied with them.
      // Lives, hired heroes, kept skills and the reward tally carry over.
      Object.assign(run, { layer: run.layer + 1, at, path, hires: {}, guards: {}, goods: {}, skills: [] });
    },
    'RPC_Thunder_Proxy.async_getSkills': (session) => [runOf(session).kept],
    'RPC_Thunder_Proxy.async_getRandomSkills': (session) => [runOf(session).skills],
    'RPC_Thunder_Proxy.async_chooseSkill': (session, skill) => {
      const run = runOf(session);
      // Settle sets status 1 and draws the skills after a win, so a choice is possible just
      // between that win and the next step.
      if (run.at.status !== 1 || !run.skills.includes(skill)) throw new Refusal('BadParameter');
      // Kept skills join the extras of the fighters in later battles, and they also enter the shop
      // price and the healing after a fight.
      run.kept.push(skill);
      run.skills = [];
      reach(run, { point: run.at.point, index: run.at.index }, 2);
    },
    'RPC_Thunder_Proxy.async_propRecover': (session) => {
      const run = runOf(session);
      const hurt = crewOf(session, run).filter((hero) => lifeOf(run, hero).blood < lifeOf(run, hero).max);
      // Checked before paying, so the item isn't spent on a crew without wounds or on a finished
      // run.
      if (!hurt.length || run.layer >= FLOORS) throw new Refusal('ConditionNotMet');
      pay(session, [{ id: ConstConfig.getValue('CopyThunder'), count: 1 }]);
      for (const { roleId } of hurt) run.lives[roleId]!.blood = run.lives[roleId]!.max;
      run.isFresh = true;
    },
    'RPC_Thunder_Proxy.async_getShopInfo': (session, point, index) => {
      const run = runOf(session);
      if (eventOf(run, { point, index }).kind !== ThunderEvent.Shop) throw new Refusal('BadParameter');
      // A first look already draws the goods, and the visit then sells these same ones.
      const goods = goodsAt(session, run, { point, index });
      return [goods.map(({ sellId, isSold }) => record(SThunderShop, { shopSellId: sellId, buy: Number(isSold) }))];
    },
    'RPC_Thunder_Proxy.async_goToShop': (session, point, index) => {
      const run = runOf(session);
      step(run, { point, index }, ThunderEvent.Shop);
      // Status 1 opens the shop: buy refuses until it is set, and async_shopEnd turns it into 2.
      reach(run, { point, index }, 1);
    },
    'RPC_Thunder_Proxy.async_shopEnd': (session) => {
      const run = runOf(session);
      if (eventOf(run, run.at).kind !== ThunderEvent.Shop) throw new Refusal('ConditionNotMet');
      // Ending a visit that is already finished changes nothing and isn't refused.
      if (run.at.status === 1) reach(run, { point: run.at.point, index: run.at.index }, 2);
    },
    'RPC_Thunder_Proxy.async_shopBuy': (session, pos) => buy(session, (goods) => goods[pos - 1]),
    'RPC_Thunder_Proxy.async_buy': (session, _merchant, id) =>
      buy(session, (goods) => goods.find(({ sellId }) => sellId === id)),
  },
};

type Goods = ReturnType<typeof goodsAt>;
/** Buys from the merchant with whom the party stands. */
function buy(session: Session, choose: (goods: Goods) => Goods[number] | undefined): void {
  const run = runOf(session);
  const isInside = run.at.status === 1 && eventOf(run, run.at).kind === ThunderEvent.Shop;
  // Goods are looked up just for a party inside the shop. Elsewhere, or for a position or id that
  // isn't on offer, the result is undefined and the purchase is refused.
  const good = isInside ? choose(goodsAt(session, run, run.at)) : undefined;
  if (!good) throw new Refusal('BadParameter');
  if (good.isSold) throw new Refusal('SoldOut');
  const row = ShopConfig.getShopSellById(good.sellId)!;
  pay(session, [{ id: MoneyId.diamond, count: shopPrice(row.price, run.kept) }]);
  give(session, [{ id: row.itemId, count: row.count }]);
  // Set last, so a payment that is refused leaves the good for sale. The object belongs to
  // run.goods, so the mark stays with the run.
  good.isSold = true;
}

interface Goal {
  place: ThunderPlace;
  roleIds: number[];
  floor: number;
}
// Writes the outcome of a fight into the run. Wounds on both sides are kept whether the fight was
// won or lost; rewards, skills and the new status need a win.
settle<SCompleteThunderCopy, Goal>(CopyType.Thunder, CMD_COMPLETE_THUNDER, (session, fought) => {
  const { place, roleIds, floor } = fought.goal;
  const run = runOf(session);
  // the run may have begun anew while the battle was watched: then it brings nothing
  if (floorOf(run) !== floor || keyOf(run.at) !== keyOf(place) || run.at.status)
    return record(SCompleteThunderCopy, place);
  const event = eventOf(run, place);
  const done = record(SCompleteThunderCopy, { eventId: event.id, ...place });
  const [own] = fought.info.sides as SFightSide[];
  // Lives come in the order of roleIds. They are rounded and kept at 0 or above, so 12.4 is stored
  // as 12 and the fallen check can rely on 0.
  for (const [i, roleId] of roleIds.entries())
    run.lives[roleId] = {
      blood: Math.max(0, Math.round(fought.lives[i]!)),
      max: (own!.entities[i] as SMapFightEntity).maxLife,
    };
  const guard = guardAt(session, run, place);
  // Team slots of guards who can still fight; a slot without a recorded wound counts as standing.
  // Foe lives are listed without the fallen, so this maps them back: with wounds of 0, none and
  // 40, slots 1 and 2 take the first and second foe life.
  const standing = foreigner(session.world, guard.who)
    .team(CopyType.Thunder)
    .map((_, i) => i)
    .filter((i) => guard.wounds[i] !== 0);
  for (const [i, at] of standing.entries()) guard.wounds[at] = Math.max(0, Math.round(fought.foeLives[i]!));
  // Comes after the lives are stored, or they would overwrite the healing, and before the check
  // for a win, so a lost fight heals as well.
  heal(run, shareOf(run.kept, Lasting.Rain));
  if (!fought.won) return done;
  gain(session, run, event.rewards, true);
  // The third argument counts event kinds from Guard: Guard itself gives 1, the next kind 2.
  run.skills = drawSkills(session, run, event.kind - ThunderEvent.Guard + 1);
  run.at.status = 1;
  run.beaten = (run.beaten ?? 0) + 1;
  session.push(CMD_UPDATE_POINT_STATUS, record(SThunderPointStatus, { ...place, status: 1 }));
  return done;
});
// a run lasts two days: whoever has beaten all guards on the first one finds none on the second
facts.set(Deed.ThunderGuard, (session) => runOf(session).beaten ?? 0);
