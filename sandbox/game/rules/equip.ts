/*
 * Dresses heroes and raises their stars at the cost of other heroes. A worn piece is held by the
 * hero under its slot and not in the bag, so it has to pass through `takeOff` to get back there,
 * both when it is replaced and when its hero is used up. Both calls end by refreshing the hero and
 * telling the player's power.
 */
import { heroTable } from '#core/tables/t_hero';
import { heroStarTable } from '#core/tables/t_hero_star';
import { record } from '#net/records';
import { CMD_PLAYER_BAG_ITEM_OPER_LIST, SPlayerBagItemOper, SPlayerBagItemOperList } from '#protocol/bag';
import { CMD_PLAYER_ROLE_DEL, SDeleteRole } from '#protocol/player';
import { starNeeds } from '#rules/heroes/starNeeds';
import { give, Oper, pay, takePiece } from '../bag';
import { type Family, Refusal } from '../family';
import { type Hero, heroChanged, heroes, heroOf, type Piece, tellPower, wornRecord } from '../heroes';
import type { Session } from '../Session';

const NOT_POSSIBLE = 31;

/** Equipment and stars. */
export const equip: Family<object> = {
  name: 'equip',
  start: () => ({}),
  calls: {
    'RPC_Equip_Proxy.async_equip': (session, roleId, pieces) => {
      const hero = heroOf(session, roleId);
      for (const [slot, uid] of Object.entries(pieces)) {
        // The new piece is fetched before the old one comes off, so if that throws, the slot is
        // still as it was. An empty uid only clears the slot.
        const piece = uid ? takePiece(session, uid, Number(slot)) : undefined;
        takeOff(session, hero, Number(slot));
        if (!piece) continue;
        hero.worn = { ...hero.worn, [slot]: piece };
        tellWorn(session, hero, piece, Oper.Add);
      }
      heroChanged(session, hero);
      tellPower(session);
    },
    'RPC_Role_Proxy.async_starRole': (session, roleId, same, ofRace, _props, any) => {
      const hero = heroOf(session, roleId);
      // Rows are keyed by hero and star: hero 1203 with 5 stars has row 120305. If there is no
      // 120306, he is at his highest star and is refused.
      const id = hero.heroId * 100 + hero.star;
      const row = heroStarTable.get(id);
      if (!row || !heroStarTable.get(id + 1)) throw new Refusal(NOT_POSSIBLE);
      const given = new Set([...same, ...ofRace, ...any]);
      // Only these can fill a need. The set counts a hero once even if he stands in several of the
      // lists, and the one being raised and locked ones drop out.
      const free = [...given].map((id) => heroOf(session, id)).filter((each) => each !== hero && !each.locked);
      for (const need of starNeeds(hero.heroId, hero.star))
        for (let i = 0; i < need.count; i++) {
          // Takes the first hero that fits; a need without `heroId` or `phyle` accepts any hero of
          // the right star. Splicing him out keeps him from filling two needs. Up to here nothing
          // has changed, so a refusal costs nothing.
          const at = free.findIndex(
            (each) =>
              each.star === need.star &&
              (!need.heroId || each.heroId === need.heroId) &&
              (!need.phyle || heroTable.get(each.heroId)?.phyle === need.phyle),
          );
          if (at < 0) throw new Refusal(NOT_POSSIBLE);
          free.splice(at, 1);
        }
      pay(session, row.cost);
      consume(session, [...given]);
      hero.star++;
      const { best } = session.of(heroes);
      // Kept by kind of hero, not by single hero, and not lowered when one of them is used up.
      best[hero.heroId] = Math.max(hero.star, best[hero.heroId] ?? 0);
      heroChanged(session, hero);
      tellPower(session);
    },
  },
};

/** What they wore stays with the player. */
export function consume(session: Session, delRoleIds: number[]): void {
  const state = session.of(heroes);
  // Undressing has to come first: once the hero is filtered out of the state, his pieces would be
  // gone with him.
  for (const id of delRoleIds) {
    const hero = heroOf(session, id);
    for (const slot of Object.keys(hero.worn ?? {})) takeOff(session, hero, Number(slot));
  }
  state.heroes = state.heroes.filter(({ roleId }) => !delRoleIds.includes(roleId));
  state.arranges = state.arranges.filter(({ roleId }) => !delRoleIds.includes(roleId));
  session.push(CMD_PLAYER_ROLE_DEL, record(SDeleteRole, { delRoleIds }));
}
function takeOff(session: Session, hero: Hero, slot: number): void {
  const worn = hero.worn?.[slot];
  // An empty slot is no error, so callers needn't look before they call.
  if (!worn) return;
  delete hero.worn![slot];
  tellWorn(session, hero, worn, Oper.Remove);
  give(session, [{ id: worn.id, count: 1 }], true);
}
function tellWorn(session: Session, hero: Hero, piece: Piece, operType: Oper): void {
  const opers = [record(SPlayerBagItemOper, { operType, operNum: 0, item: wornRecord(hero, piece) })];
  session.push(CMD_PLAYER_BAG_ITEM_OPER_LIST, record(SPlayerBagItemOperList, { source: 1, opers }));
}
