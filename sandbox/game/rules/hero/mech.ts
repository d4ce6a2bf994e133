/*
 * Keeps the god equipment of a player: which hero wears which piece, how its lines are rolled and
 * refined, and the plans that dress a hero in one go. A piece is either worn by one hero or lies
 * in the bag, and `dress` and `release` move it between the two. Refining goes through `work`,
 * which changes a copy of the piece's `extra` and stores it when the change went through. Calls
 * that touch heroes end in `changed`, which refreshes them and sends the plans; `bonus` turns worn
 * pieces and suits into attributes.
 */
import type { ItemRow } from '#core/tables/t_item';
import { mechAttrTable } from '#core/tables/t_mech_attr';
import { mechRefineCostTable } from '#core/tables/t_mech_refine_cost';
import { Filter } from '#core/values/Filter';
import { record } from '#net/records';
import { CMD_GET_ROLE_MECH_DATA, SRoleMech } from '#protocol/mech';
import { HeroGodEquipUtil } from '#rules/heroes/HeroGodEquipUtil';
import { GOD_STAR } from '#rules/heroes/mayWear';
import {
  FREE_PLANS,
  FULL,
  isRefined,
  type Kind,
  LEAST,
  LOCK_COST,
  limitOf,
  lockedLines,
  type MechExtra,
  MOST_PLANS,
  planPrice,
  takenApart,
} from '#rules/heroes/mechPieces';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemType } from '#rules/items/ItemType';
import { Oper } from '#rules/items/Oper';
import { MoneyId } from '#rules/player/MoneyId';
import { type Bonus, type Family, Refusal, readBonuses, tell } from '../../family';
import { bag, give, pay, pieceOf, rolls, takePiece, tellPiece } from '../../goods/bag';
import { type Hero, heroChanged, heroes, heroOf, type Piece, tellPower } from '../../people/heroes';
import type { Session } from '../../Session';
import { put, takeOff, tellWorn } from './equip';

/**
 * All three records are keyed by plan number, counted from 1. `plans` is how many plans are open,
 * `pieces` holds uids, and `users` holds the number of the hero who wears the plan. A uid may
 * outlive its piece, so readers have to check it.
 */
interface State {
  plans: number;
  pieces: Record<number, number[]>;
  names: Record<number, string>;
  users: Record<number, number>;
}
const LONGEST_NAME = 12;

const isMech = (row: ItemRow): boolean => row.type === ItemType.GodEquipment;
/**
 * Both ends are possible: from -400 to 800 there are 1201 values, and a roll of 0 gives -400.
 */
const between = (session: Session, least: number, most: number): number => least + session.roll(most - least + 1);
/**
 * The number of the line serves as the quality in the table. Without a matching row the result is
 * the kind 0, 0, and `|| 1` keeps the roll from being asked for none.
 */
function kindFor(session: Session, star: number, line: number): Kind {
  const kinds = mechAttrTable.where({ star, quality: line })[0]?.attributes ?? [];
  const [first = 0, second = 0] = kinds[session.roll(kinds.length || 1)] ?? [];
  return { first, second };
}
rolls.set(ItemType.GodEquipment, (session, { effect, itemLevel }) => {
  const lines = Array.from({ length: effect }, (_, i) => {
    const f = kindFor(session, itemLevel || 1, i + 1);
    return [i + 1, { f, s: between(session, LEAST, 3000) }] as const;
  });
  return { stage: effect, ...(lines.length && { stageAttr: Object.fromEntries(lines) }) };
});

/** What one piece adds by itself. */
function gainsOf({ id, extra }: Piece): Bonus[] {
  const row = ItemConfig.getCfg(id)!;
  const refined = Object.entries((extra as MechExtra | undefined)?.stageAttr ?? {}).map(([line, { f, s }]): Bonus => {
    // `s` is a share of the limit, measured against `FULL`: with a limit of 500 and `s` at half of
    // `FULL` the line adds 250.
    const most = limitOf(row.itemLevel || 1, Number(line), f.second);
    return [f.first, f.second, (most * s) / FULL];
  });
  return [...row.attributes, ...refined];
}

/** A plan counts as in use while its hero wears all of it. */
function plansOf(session: Session): SRoleMech {
  // Reading also tidies: users whose plan no longer holds are deleted from the state itself, so a
  // caller who wants to notice that must count them first.
  const state = session.of(mech);
  for (const [plan, roleId] of Object.entries(state.users)) {
    const hero = session.of(heroes).heroes.find((each) => each.roleId === roleId);
    const worn = Object.values(hero?.mech ?? {}).map(({ uid }) => uid);
    const pieces = state.pieces[Number(plan)] ?? [];
    // The length is checked because `every` is true for an empty list, which would keep an empty
    // plan in use.
    if (!pieces.length || !pieces.every((uid) => worn.includes(uid))) delete state.users[Number(plan)];
  }
  return record(SRoleMech, {
    slotNum: state.plans,
    plan: state.pieces,
    planName: state.names,
    usingPlan: state.users,
  });
}
/**
 * Call it last, when pieces and `users` are both in place, since `plansOf` drops a plan that is
 * not fully worn yet. The set is there because a hero who gave up two pieces is named twice.
 */
function changed(session: Session, ...of: Hero[]): void {
  for (const hero of new Set(of)) heroChanged(session, hero);
  tellPower(session);
  session.push(CMD_GET_ROLE_MECH_DATA, plansOf(session));
}
/**
 * Some callers want only the check that the plan is open. An open plan with nothing saved gives an
 * empty list.
 */
function planOf(session: Session, plan: number): number[] {
  if (plan < 1 || plan > session.of(mech).plans) throw new Refusal('BadParameter');
  return session.of(mech).pieces[plan] ?? [];
}
const ownerOf = (session: Session, uid: number): Hero | undefined =>
  session.of(heroes).heroes.find(({ mech = {} }) => Object.values(mech).some((piece) => piece.uid === uid));
/** Takes a piece off whoever wears it. */
function release(session: Session, uid: number): Hero[] {
  // Returns the former owner so that the caller can refresh him, or an empty list if nobody wears
  // the piece. Afterwards the piece is in the bag.
  const owner = ownerOf(session, uid);
  if (!owner) return [];
  const [slot] = Object.entries(owner.mech!).find(([, piece]) => piece.uid === uid)!;
  takeOff(session, owner, Number(slot), 'mech');
  return [owner];
}

/** Dresses a hero in pieces from the bag or from other heroes. */
function dress(session: Session, hero: Hero, uids: readonly number[]): Hero[] {
  if (hero.star < GOD_STAR) throw new Refusal('BadParameter');
  const others: Hero[] = [];
  for (const uid of uids) {
    // A piece the hero already wears stays where it is; it needs neither the bag nor a free slot.
    if (ownerOf(session, uid) === hero) continue;
    // Must come before `takePiece`, which finds only what is in the bag.
    others.push(...release(session, uid));
    const piece = takePiece(session, uid, isMech);
    const slot = ItemConfig.getCfg(piece.id)!.subtype;
    // Empties the slot first, so that the piece worn there goes back to the bag and is not
    // overwritten. The slot comes from the item and not from the caller.
    takeOff(session, hero, slot, 'mech');
    put(session, hero, slot, piece, 'mech');
  }
  return [hero, ...others];
}

/** Changes a piece, wherever it is. */
function work(session: Session, roleId: number, uid: number, change: (extra: MechExtra, star: number) => void): void {
  // Role 0 means a piece in the bag. With a hero only his own pieces are searched, so a wrong hero
  // is refused even if the uid exists.
  const hero = roleId ? heroOf(session, roleId) : undefined;
  const piece = hero ? Object.values(hero.mech ?? {}).find((each) => each.uid === uid) : pieceOf(session, uid);
  const row = piece && ItemConfig.getCfg(piece.id);
  if (!row || !isMech(row) || !(piece.extra as MechExtra)?.stage) throw new Refusal('BadParameter');
  // The copy is shallow: a change that throws leaves the piece as it was, but inner records are
  // shared, so a change should replace them and not write into them.
  const extra: MechExtra = { ...piece.extra };
  change(extra, row.itemLevel || 1);
  piece.extra = { ...extra };
  if (!hero) tellPiece(session, piece);
  else {
    // Only a worn piece counts towards power, so heroes and plans are refreshed in this branch
    // alone.
    tellWorn(session, hero, piece, Oper.Set, 'mech');
    changed(session, hero);
  }
}

/** God equipment: four pieces, their suits, their refining, and plans that dress a hero at once. */
export const mech: Family<State> = {
  name: 'mech',
  start: () => ({ plans: FREE_PLANS, pieces: {}, names: {}, users: {} }),
  data: [tell(CMD_GET_ROLE_MECH_DATA, plansOf)],
  after(session) {
    const { users } = session.of(mech);
    // Counted before `plansOf`, which deletes from this same object; afterwards the loss could not
    // be seen.
    const before = Object.keys(users).length;
    const plans = plansOf(session);
    // the hero has left, or may no longer wear it
    if (Object.keys(users).length < before) session.push(CMD_GET_ROLE_MECH_DATA, plans);
  },
  bonus(_, { mech: worn = {} }) {
    const pieces = Object.entries(worn);
    // Suits are judged over all worn pieces together, so each slot is first paired with the suit
    // and level of its item.
    const suited = pieces.map(([slot, { id }]) => {
      const row = ItemConfig.getCfg(id)!;
      return [Number(slot), { suit: Number(row.suit), itemLevel: row.itemLevel || 1 }] as const;
    });
    const suits = HeroGodEquipUtil.bonusesOf(HeroGodEquipUtil.getSuit2(new Map(suited))).flatMap((bonus) =>
      readBonuses(HeroGodEquipUtil.skillOf(bonus)?.suitBonus),
    );
    return [...pieces.flatMap(([, piece]) => gainsOf(piece)), ...suits];
  },
  calls: {
    'RPC_Mech_Proxy.async_dress': (session, roleId, slots) => {
      const hero = heroOf(session, roleId);
      // Slots with uid 0 are emptied first. For the others the key is not read: `{ 1: 0, 3: 57 }`
      // clears slot 1 and puts piece 57 wherever its item belongs.
      for (const [slot, uid] of Object.entries(slots)) if (!uid) takeOff(session, hero, Number(slot), 'mech');
      changed(session, ...dress(session, hero, Object.values(slots).filter(Boolean)));
    },
    'RPC_Mech_Proxy.async_decomposeMech': (session, uids) => {
      // Worn pieces may be taken apart too. They go to the bag first, because the next step takes
      // them from there.
      const owners = uids.flatMap((uid) => release(session, uid));
      const pieces = uids.map((uid) => takePiece(session, uid, isMech));
      give(
        session,
        takenApart(
          pieces.map(({ id, extra }) => ({ id, refines: (extra as MechExtra | undefined)?.totalRefineCount ?? 0 })),
        ),
      );
      changed(session, ...owners);
    },
    'RPC_Mech_Proxy.async_lockedRefineType': (session, roleId, uid, line, kind) =>
      work(session, roleId, uid, (extra) => {
        const own = extra.stageAttr?.[line]?.f;
        if (!own) throw new Refusal('BadParameter');
        // Of the caller's kind only the sign of `second` counts. Everything else stored is the
        // line's own, so a lock cannot bring in a kind that the piece does not have.
        const second = kind.second < 0 ? -1 : own.second;
        extra.lockedAttrType = { ...extra.lockedAttrType, [line]: { first: own.first, second } };
      }),
    'RPC_Mech_Proxy.async_refineMech': (session, roleId, uid) =>
      work(session, roleId, uid, (extra, star) => {
        if (isRefined(extra)) throw new Refusal('BadParameter');
        const locked = lockedLines(extra);
        // The price depends on how many lines are locked; a number without an entry costs no
        // diamonds.
        const diamonds = LOCK_COST[locked.length] ?? 0;
        pay(session, mechRefineCostTable.get(star)?.cost ?? '');
        if (diamonds) pay(session, [{ id: MoneyId.diamond, count: diamonds }]);
        extra.lastRefine = {};
        extra.attrType = {};
        for (const [line, { f, s }] of Object.entries(extra.stageAttr ?? {})) {
          // Stores the change and not the new strength. It is raised where needed so that the line
          // cannot fall below `LEAST`: 50 above it, a roll of -400 becomes -50.
          extra.lastRefine[line] = Math.max(LEAST - s, between(session, -400, 800));
          extra.attrType[line] = locked.includes(line) ? f : kindFor(session, star, Number(line));
        }
        // Counts each refining, saved or not, and decides later what taking the piece apart gives
        // back.
        extra.totalRefineCount = (extra.totalRefineCount ?? 0) + 1;
      }),
    'RPC_Mech_Proxy.async_saveRefineMech': (session, roleId, uid) =>
      work(session, roleId, uid, (extra) => {
        const { lastRefine, attrType, stageAttr = {} } = extra;
        if (!lastRefine || !attrType) throw new Refusal('BadParameter');
        // Only here does the result take effect. The upper end is cut at `FULL` now, since the
        // stored change may reach beyond it.
        extra.stageAttr = Object.fromEntries(
          Object.entries(stageAttr).map(([line, { s }]) => [
            line,
            { f: attrType[line]!, s: Math.max(LEAST, Math.min(FULL, s + lastRefine[line]!)) },
          ]),
        );
        // Without both of these the check above refuses, so one result cannot be added twice.
        extra.lastRefine = undefined;
        extra.attrType = undefined;
      }),
    'RPC_Mech_Proxy.async_expandMechRecordSlot': (session) => {
      const state = session.of(mech);
      // The price is that of the next plan: with two open it asks for the third.
      const price = planPrice(state.plans + 1);
      if (state.plans >= MOST_PLANS || !price) throw new Refusal('BadParameter');
      pay(session, [{ id: MoneyId.diamond, count: price }]);
      state.plans++;
      session.push(CMD_GET_ROLE_MECH_DATA, plansOf(session));
    },
    'RPC_Mech_Proxy.async_saveMechRecordSlot': (session, roleId, plan, items) => {
      planOf(session, plan);
      const uids = Object.keys(items).map(Number);
      const slots = uids.map((uid) => {
        // A plan may name pieces that any hero wears, so owners are searched before the bag.
        const piece =
          Object.values(ownerOf(session, uid)?.mech ?? {}).find((each) => each.uid === uid) ?? pieceOf(session, uid);
        const row = ItemConfig.getCfg(piece.id)!;
        if (!isMech(row)) throw new Refusal('BadParameter');
        return row.subtype;
      });
      // Each slot may occur once: two pieces for slot 1 make a set of one against a list of two.
      if (new Set(slots).size !== slots.length) throw new Refusal('BadParameter');
      const state = session.of(mech);
      state.pieces[plan] = uids;
      // Role 0 saves the list without dressing anyone. A user from before then stays only if he
      // wears all of the new list.
      const touched = roleId ? dress(session, heroOf(session, roleId), uids) : [];
      if (roleId && uids.length) state.users[plan] = roleId;
      changed(session, ...touched);
    },
    'RPC_Mech_Proxy.async_namedPlan': (session, plan, name) => {
      planOf(session, plan);
      if (name.length > LONGEST_NAME) throw new Refusal('TextTooLong', String(LONGEST_NAME));
      if (!Filter.ins.isClean(name)) throw new Refusal('TextForbidden');
      session.of(mech).names[plan] = name;
      session.push(CMD_GET_ROLE_MECH_DATA, plansOf(session));
    },
    'RPC_Mech_Proxy.async_assemble': (session, roleId, plan) => {
      const hero = heroOf(session, roleId);
      // Pieces may have gone since the plan was saved. If one of four is missing, the plan is cut
      // to the other three and stored so, because a plan counts as in use only when all its pieces
      // are worn.
      const known = planOf(session, plan).filter(
        (uid) => ownerOf(session, uid) || session.of(bag).stacks.some((stack) => stack.uid === uid),
      );
      if (!known.length) throw new Refusal('BadParameter');
      session.of(mech).pieces[plan] = known;
      const touched = dress(session, hero, known);
      session.of(mech).users[plan] = roleId;
      changed(session, ...touched);
    },
  },
};
