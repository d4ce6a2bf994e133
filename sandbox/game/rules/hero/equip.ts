/*
 * Handles what heroes wear, the weapon that grows in the MONENG slot, and the raising of stars by
 * using up other heroes. A worn piece is held by the hero, not the bag: takePiece and put move it
 * one way, takeOff with putBack the other, and each step on the hero is told to the client. The
 * weapon's level and star are in its extra record, from which skills and bonus work out what is
 * unlocked. A star raise matches all offered heroes and items against the needs first, and only
 * then pays, uses them up and changes the hero.
 */
import { heroTable } from '#core/tables/t_hero';
import { heroStarTable } from '#core/tables/t_hero_star';
import { itemEquipTable } from '#core/tables/t_item_equip';
import { moNengEquipStarTable } from '#core/tables/t_mo_neng_equip_star';
import { moNengEquipUpgradeTable } from '#core/tables/t_mo_neng_equip_upgrade';
import { record } from '#net/records';
import { CMD_PLAYER_BAG_ITEM_OPER_LIST, SPlayerBagItemOper, SPlayerBagItemOperList } from '#protocol/bag';
import { CMD_PLAYER_ROLE_DEL, SDeleteRole } from '#protocol/player';
import { canReach } from '#rules/heroes/canReach';
import { suitSteps } from '#rules/heroes/equipSuits';
import { HeroMoNengUtil } from '#rules/heroes/HeroMoNengUtil';
import { MONENG, mayWear, RUNE_LEFT, RUNE_RIGHT } from '#rules/heroes/mayWear';
import { spentOn } from '#rules/heroes/spentOn';
import { starNeeds } from '#rules/heroes/starNeeds';
import { talentRow } from '#rules/heroes/talents';
import { LAST_HERO } from '#rules/items/BagKey';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemType, PropKind } from '#rules/items/ItemType';
import { Oper } from '#rules/items/Oper';
import { type Reward, readRewards, sumRewards, writeRewards } from '#rules/items/rewardText';
import { type Family, Refusal, readBonuses } from '../../family';
import { bag, dropPiece, give, pay, pieceOf, putBack, takePiece, tellPiece, uses } from '../../goods/bag';
import { earn } from '../../goods/letters';
import { announce } from '../../people/announce';
import {
  freeHero,
  type Gear,
  growing,
  type Hero,
  heroChanged,
  heroes,
  heroOf,
  type Piece,
  raiseBest,
  tellPower,
  wornRecord,
} from '../../people/heroes';
import { vacate } from '../../people/lineUps';
import type { Session } from '../../Session';

/** Limit for stand-ins from one stack: more than any raise needs. */
const MOST_STAND_INS = 99;
const SUPPLIES = 99;
/**
 * Pieces in these two slots carry their slot as extra.pos while they are worn.
 */
const RUNES = [RUNE_LEFT.slot, RUNE_RIGHT.slot];

/**
 * A missing entry counts as 0. A weapon that was never raised thus has level 0 here, which callers
 * treat as level 1 where it matters.
 */
const numberOf = ({ extra }: Piece, name: string): number => Number(extra?.[name] ?? 0);
/** The weapon that a hero wears, if it is the one meant. */
function weaponOf(hero: Hero, uid: number): Piece {
  const weapon = hero.worn?.[MONENG.slot];
  // Also refuses when the slot is empty, because undefined differs from the uid that was asked
  // for.
  if (weapon?.uid !== uid) throw new Refusal('BadParameter');
  return weapon;
}
/** Items that count as heroes when a star is raised, one by one, with the star and races that they stand for. */
function standIns(
  session: Session,
  counts: readonly Record<number, number>[],
): { uid: number; star: number; races: number[] }[] {
  // Both lists are flattened to one uid per item used: [{7: 2}, {7: 1}] becomes [7, 7, 7].
  const uids = counts.flatMap((each) =>
    Object.entries(each).flatMap(([uid, count]) => {
      // Checked before the array is filled, so a fraction, a negative number or a huge count never
      // reaches Array.
      if (!Number.isInteger(count) || count < 1 || count > MOST_STAND_INS) throw new Refusal('BadParameter');
      return Array<number>(count).fill(Number(uid));
    }),
  );
  return uids.map((uid) => {
    const stack = session.of(bag).stacks.find((each) => each.uid === uid);
    const row = stack && ItemConfig.getCfg(stack.id);
    // The stack must cover the uses from both lists together; for [7, 7, 7] stack 7 needs at least
    // 3 items.
    const isThere = stack && stack.num >= uids.filter((each) => each === uid).length;
    if (!isThere || row?.type !== ItemType.Prop || row.subtype !== PropKind.StandIn) throw new Refusal('BadParameter');
    return { uid, star: row.effectEx, races: row.suitList };
  });
}

/** From this star on the whole server is told. */
const TOLD_STAR = 6;

/** Equipment, weapons that grow, and stars. */
export const equip: Family<object> = {
  name: 'equip',
  start: () => ({}),
  skills: (_, hero) => {
    const weapon = hero.worn?.[MONENG.slot];
    if (!weapon) return [];
    const unlocked = moNengEquipUpgradeTable.all().filter((row) => row.unlockLevel <= numberOf(weapon, 'level'));
    // An unlock text with an underscore turns into NaN and is dropped here; bonus reads those rows
    // instead.
    return unlocked.map((row) => Number(row.unlock)).filter(Boolean);
  },
  bonus: (_, hero) => {
    // Suits count whatever is worn, even without a weapon; the weapon's unlocked bonuses are added
    // on top.
    const worn = Object.values(hero.worn ?? {}).map(({ id }) => ItemConfig.getCfg(id)!);
    const suits = suitSteps(worn).flatMap(({ attributes }) => attributes);
    const weapon = hero.worn?.[MONENG.slot];
    if (!weapon) return suits;
    const unlocked = moNengEquipUpgradeTable
      .all()
      .filter((row) => row.unlock.includes('_') && row.unlockLevel <= numberOf(weapon, 'level'));
    return [...suits, ...unlocked.flatMap((row) => readBonuses(row.unlock))];
  },
  calls: {
    'RPC_Equip_Proxy.async_equip': (session, roleId, pieces) => {
      const hero = heroOf(session, roleId);
      for (const [key, uid] of Object.entries(pieces)) {
        const slot = Number(key);
        // The new piece leaves the bag before the old one comes off, so a refusal here keeps the
        // slot as it was. A uid of 0 only empties the slot.
        const piece = uid ? takePiece(session, uid, (row) => mayWear(hero, slot, row)) : undefined;
        takeOff(session, hero, slot);
        if (!piece) continue;
        if (RUNES.includes(slot)) piece.extra = { ...piece.extra, pos: slot };
        put(session, hero, slot, piece);
      }
      heroChanged(session, hero);
      tellPower(session);
    },
    'RPC_Equip_Proxy.async_upgradeMoNengEquip': (session, roleId, uid) => {
      const hero = heroOf(session, roleId);
      const weapon = weaponOf(hero, uid);
      const level = numberOf(weapon, 'level') || 1;
      const star = moNengEquipStarTable.where({ star: numberOf(weapon, 'star') + 1 })[0];
      const [cost] = readRewards(moNengEquipUpgradeTable.where({ level })[0]?.cost);
      // A weapon may not outgrow its next star. If that star needs level 20, the raise from 19 to
      // 20 passes, but 20 to 21 is refused until the star is gained. Without a row for the
      // following level the weapon is at its end.
      if (!cost || !moNengEquipUpgradeTable.where({ level: level + 1 })[0] || (star && star.needLevel <= level))
        throw new Refusal('BadParameter');
      pay(session, [cost]);
      weapon.extra = { ...weapon.extra, level: level + 1 };
      changed(session, hero, weapon);
    },
    'RPC_Equip_Proxy.async_starMoNengEquip': (session, roleId, uid) => {
      const hero = heroOf(session, roleId);
      const weapon = weaponOf(hero, uid);
      const star = numberOf(weapon, 'star') + 1;
      const next = moNengEquipStarTable.where({ star })[0];
      if (!next || next.needLevel > (numberOf(weapon, 'level') || 1)) throw new Refusal('BadParameter');
      const row = ItemConfig.getCfg(weapon.id)!;
      // Only for weapons with an effect and no effectEx can the general piece stand in; otherwise
      // any stays undefined and matches no stack.
      const any = row.effect && !row.effectEx ? HeroMoNengUtil.tongYongEquip?.id : undefined;
      // Leaves out weapons already raised above level 1, so they aren't used up as material.
      const fresh = session.of(bag).stacks.filter((stack) => numberOf(stack, 'level') <= 1);
      // The same weapon is preferred, and the general piece is taken only when there is none.
      const material = fresh.find(({ id }) => id === weapon.id) ?? fresh.find(({ id }) => id === any);
      if (!material) throw new Refusal('NotEnoughItem');
      dropPiece(session, material.uid);
      weapon.extra = { ...weapon.extra, star };
      changed(session, hero, weapon);
    },
    'RPC_Equip_Proxy.async_resetMoNengEquip': (session, uid) => {
      const weapon = pieceOf(session, uid);
      const level = numberOf(weapon, 'level');
      if (ItemConfig.getCfg(weapon.id)?.subtype !== MONENG.slot || level <= 1) throw new Refusal('BadParameter');
      const spent = new Map<number, number>();
      // Adds up the steps from level 1 to the present one, with just the first cost entry of each,
      // as the upgrade charges it. For level 4 with costs of 100, 200 and 300 that is 600, of
      // which half, 300, is returned, rounded down per item.
      for (let i = 1; i < level; i++)
        for (const { id, count } of readRewards(moNengEquipUpgradeTable.where({ level: i })[0]?.cost).slice(0, 1))
          spent.set(id, (spent.get(id) ?? 0) + count);
      // Must be read before extra is cleared. Stars come back in full as copies of this weapon.
      const stars = numberOf(weapon, 'star');
      weapon.extra = undefined;
      tellPiece(session, weapon);
      give(session, [
        ...[...spent].map(([id, count]) => ({ id, count: Math.floor(count / 2) })),
        ...(stars ? [{ id: weapon.id, count: stars }] : []),
      ]);
    },
    'RPC_Role_Proxy.async_starRole': (session, roleId, same, ofRace, raceProps, any, anyProps) => {
      const hero = heroOf(session, roleId);
      // The key joins hero and star: hero 12 with star 5 reads row 1205.
      const row = heroStarTable.get(hero.heroId * 100 + hero.star);
      if (!row || !canReach(hero.heroId, hero.star + 1)) throw new Refusal('BadParameter');
      // The set drops repeats, so a hero named in two lists can meet only one need.
      const given = new Set([...same, ...ofRace, ...any]);
      if (given.has(roleId)) throw new Refusal('BadParameter');
      if (session.world.heldBy(session, hero) === 'HeroForATime') throw new Refusal('HeroForATime');
      const free = [...given].map((id) => freeHero(session, id));
      const props = standIns(session, [raceProps, anyProps]);
      const used: number[] = [];
      for (const need of starNeeds(hero.heroId, hero.star))
        for (let i = 0; i < need.num; i++) {
          const at = free.findIndex(
            (each) =>
              each.star === need.star &&
              (!need.heroId || each.heroId === need.heroId) &&
              (!need.phyle || heroTable.get(each.heroId)?.phyle === need.phyle),
          );
          // Items can't replace a need that names a particular hero; they match only by star and
          // race.
          const prop = props.findIndex(
            ({ star, races }) => !need.heroId && star === need.star && races.includes(need.phyle),
          );
          if (at >= 0) free.splice(at, 1);
          else if (prop >= 0) used.push(props.splice(prop, 1)[0]!.uid);
          else throw new Refusal('BadParameter');
        }
      // refuses heroes and items that the raise doesn't need
      if (free.length || props.length) throw new Refusal('BadParameter');
      pay(session, row.cost);
      // used repeats a uid for each item taken from the same stack, so one is removed per round.
      for (const uid of used) takePiece(session, uid, () => true);
      consume(session, [...given]);
      growing(session, hero, () => hero.star++);
      if (hero.star >= TOLD_STAR) announce(session, 1003, heroTable.get(hero.heroId)?.name ?? '', hero.star);
      raiseBest(session, hero);
    },
  },
};

/** Uses up heroes. The player gets back their equipment and what was spent on them. */
export function consume(session: Session, roleIds: readonly number[]): void {
  // Checks all heroes before the first is removed, so one that is held stops the whole step with
  // nothing lost.
  for (const id of roleIds) {
    const why = session.world.heldBy(session, heroOf(session, id));
    if (why) throw new Refusal(why);
  }
  // The removed heroes are returned as objects, because their level, stage and talents are still
  // needed for the refund.
  const gone = leave(session, roleIds);
  const spent = gone.flatMap((hero) => [...spentOn(hero.level, hero.stage), ...talentsBack(hero)]);
  earn(session, 'BagFull', sumRewards([writeRewards(spent)]), true);
}
const talentsBack = ({ talents = {} }: Hero): Reward[] =>
  Object.values(talents).flatMap((id) => readRewards(talentRow(id)?.refund));
/** Removes heroes for good: they leave all line-ups, and their equipment goes into the bag. */
export function leave(session: Session, roleIds: readonly number[]): Hero[] {
  const state = session.of(heroes);
  // Repeated ids are merged; otherwise the same hero would be refunded twice.
  const gone = [...new Set(roleIds)].map((id) => heroOf(session, id));
  for (const hero of gone) {
    undress(session, hero);
    for (const slot of Object.keys(hero.mech ?? {})) takeOff(session, hero, Number(slot), 'mech');
  }
  vacate(session, roleIds);
  state.heroes = state.heroes.filter((hero) => !gone.includes(hero));
  // Only numbers up to LAST_HERO are noted as left; higher ones are the kind that renumber in
  // growth.ts replaces.
  state.left = [...(state.left ?? []), ...gone.map(({ roleId }) => roleId).filter((roleId) => roleId <= LAST_HERO)];
  session.push(CMD_PLAYER_ROLE_DEL, record(SDeleteRole, { delRoleIds: gone.map(({ roleId }) => roleId) }));
  tellPower(session);
  return gone;
}
export function undress(session: Session, hero: Hero): void {
  for (const slot of Object.keys(hero.worn ?? {})) takeOff(session, hero, Number(slot));
}
export function takeOff(session: Session, hero: Hero, slot: number, kind: Gear = 'worn'): void {
  const worn = hero[kind]?.[slot];
  // An empty slot is no error and sends nothing, so callers needn't look first.
  if (!worn) return;
  delete hero[kind]![slot];
  tellWorn(session, hero, worn, Oper.Remove, kind);
  // The rune slot belongs to being worn and is dropped: {pos: 5, level: 3} becomes {level: 3}, and
  // {pos: 5} alone becomes undefined.
  const { pos: _, ...extra } = worn.extra ?? {};
  putBack(session, { ...worn, extra: Object.keys(extra).length ? extra : undefined });
}
export function put(session: Session, hero: Hero, slot: number, piece: Piece, kind: Gear = 'worn'): void {
  // Overwrites whatever is in the slot without returning it to the bag, so call takeOff first.
  hero[kind] = { ...hero[kind], [slot]: piece };
  tellWorn(session, hero, piece, Oper.Add, kind);
}
export function tellWorn(session: Session, hero: Hero, piece: Piece, operType: Oper, kind: Gear = 'worn'): void {
  const opers = [record(SPlayerBagItemOper, { operType, operNum: 0, item: wornRecord(hero, piece, kind) })];
  session.push(CMD_PLAYER_BAG_ITEM_OPER_LIST, record(SPlayerBagItemOperList, { source: 1, opers }));
}
/**
 * For a weapon that stays in its slot: the client gets a Set for it rather than a Remove and an
 * Add.
 */
function changed(session: Session, hero: Hero, weapon: Piece): void {
  tellWorn(session, hero, weapon, Oper.Set);
  heroChanged(session, hero);
  tellPower(session);
}

// a box gives a random piece of the first grade of its colour
uses.set(SUPPLIES, (session, { color }, count) => {
  const pieces = itemEquipTable
    .where({ type: ItemType.Equipment, color })
    .filter((row) => row.subtype < RUNE_LEFT.slot && row.itemLevel === 1);
  // Each box draws on its own, so the same piece can come up several times.
  const drawn = Array.from({ length: count }, () => ({ id: pieces[session.roll(pieces.length)]!.id, count: 1 }));
  give(session, sumRewards([writeRewards(drawn)]));
});
