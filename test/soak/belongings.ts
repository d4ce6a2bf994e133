/*
 * Makes plausible calls for one of a player's heroes, and later looks for states that no call can
 * undo. doWithHero draws a hero and a deed with the caller's roll, and the deed builds its
 * arguments from the session's current bag, seats or heroes. A refusal code of 0 means that the
 * call went through, and only then is the deed named. stuckOf reads the same session afterwards,
 * and checks worn pieces and the arena line-up against the rules that the deeds rely on.
 */
import { heroTable } from '#core/tables/t_hero';
import { CopyType } from '#rules/copies/CopyType';
import { getHeroIndexes } from '#rules/formation/grid';
import { mayWear } from '#rules/heroes/mayWear';
import { Oper } from '#rules/heroes/stele';
import { ItemConfig } from '#rules/items/ItemConfig';
import { getExchangeHeroPoolCfg } from '#rules/prophet/pools';
import { bag, give } from '../../sandbox/game/goods/bag';
import { type Hero, heroes } from '../../sandbox/game/people/heroes';
import { stele } from '../../sandbox/game/rules/stele';
import type { Caller } from '../../sandbox/testWorld';

const SLOTS = 7;
/** One in so many heroes is taken, again and again: rules meet sooner on him. */
const CHOSEN = 7;
const TEAM = 0;

/**
 * Has to give a whole number from 0 to limit - 1, because the results are used as array indexes.
 */
type Roll = (limit: number) => number;
type Deed = (player: Caller, hero: Hero, roll: Roll) => number;
/** What players do with a hero: random numbers hardly ever make such calls. Each answers why it was refused, or 0. */
const DEEDS: Record<string, Deed> = {
  levels: (player, { roleId }) => player.refusal('RPC_Role_Proxy.async_upgradeRole', roleId, 200),
  stage: (player, { roleId }) => player.refusal('RPC_Role_Proxy.async_stageRole', roleId),
  rebirth: (player, { roleId }) => player.refusal('RPC_Role_Proxy.async_rebirthHero', roleId),
  wears(player, hero, roll) {
    const slot = 1 + roll(SLOTS);
    const fitting = player.session.of(bag).stacks.filter(({ id }) => mayWear(hero, slot, ItemConfig.getCfg(id)!));
    // When nothing in the bag fits, uid is 0 and the call is made all the same.
    const uid = fitting[roll(fitting.length)]?.uid ?? 0;
    return player.refusal('RPC_Equip_Proxy.async_equip', hero.roleId, { [slot]: uid });
  },
  sits(player, { roleId }, roll) {
    // Read before the unlocking: with 3 open, slot 4 is requested and the hero then goes to one of
    // 1 to 4, so the new slot can be drawn at once.
    const { opened } = player.session.of(stele);
    player.tries('RPC_ResonanceStele_Proxy.async_unlockSlot', opened + 1);
    return player.refusal('RPC_ResonanceStele_Proxy.async_operSteleSquad', roleId, 1 + roll(opened + 1), Oper.PutIn);
  },
  rises(player, _hero, roll) {
    const seats = Object.entries(player.session.of(stele).seats).filter(([, { roleId }]) => roleId);
    // With no seat taken, slot 0 and hero 0 are sent.
    const [slot, { roleId }] = seats[roll(seats.length)] ?? ['0', { roleId: 0 }];
    return player.refusal('RPC_ResonanceStele_Proxy.async_operSteleSquad', roleId, Number(slot), Oper.TakeOut);
  },
  asks(player, { roleId, heroId, star }) {
    const { session } = player;
    const [pool] = getExchangeHeroPoolCfg(heroTable.get(heroId)?.phyle, star);
    // else the crystals would soon be gone
    if (pool) session.world.act(() => give(session, pool.costList.slice(0, 1), true));
    return player.refusal('RPC_PrephetTemple_Proxy.async_heroConvert', 0, roleId);
  },
  agrees: (player) => player.refusal('RPC_PrephetTemple_Proxy.async_convertConfirm', true),
  fights(player, hero, roll) {
    const own = player.session.of(heroes).heroes;
    // The second hero may be the first again: [70, 2] and [70, 5] become { 70: 5 }, a line-up of
    // one.
    const cells = [hero, own[roll(own.length)]!].map(({ roleId, heroId }) => {
      const places = getHeroIndexes(heroTable.get(heroId)?.career);
      return [roleId, places[roll(places.length)]!];
    });
    const teams = { [TEAM]: Object.fromEntries(cells) as Record<number, number> };
    return player.refusal('RPC_Role_Proxy.async_setArrange', CopyType.Arena, 1, teams);
  },
};

/** One of these deeds with one of a few heroes; nothing when it is refused. */
export function doWithHero(player: Caller, roll: Roll): string | undefined {
  // Heroes 14 and 21 qualify, 15 doesn't. The player must own at least one such hero.
  const few = player.session.of(heroes).heroes.filter(({ roleId }) => roleId % CHOSEN === 0);
  const hero = few[roll(few.length)]!;
  const names = Object.keys(DEEDS);
  const name = names[roll(names.length)]!;
  return DEEDS[name]!(player, hero, roll) ? undefined : `${name} ${hero.roleId}`;
}

/** What nobody could undo any more: pieces in places that are closed, and line-ups that can't be saved again. */
export function stuckOf(player: Caller): string[] {
  const { heroes: own, arranges } = player.session.of(heroes);
  const worn = own.flatMap((hero) =>
    Object.entries(hero.worn ?? {})
      .filter(([slot, { id }]) => !mayWear(hero, Number(slot), ItemConfig.getCfg(id)!))
      .map(([slot, { id }]) => `hero ${hero.roleId} can't take ${id} out of place ${slot}`),
  );
  const places = arranges.filter(({ copyType }) => copyType === CopyType.Arena);
  // Rebuilds the shape that fights sends, such as { 0: { 70: 2, 77: 5 } }. Without saved places
  // the team is empty and the arrangement number falls back to 1.
  const teams = { [TEAM]: Object.fromEntries(places.map(({ roleId, pos }) => [roleId, pos])) };
  const refused = player.refusal('RPC_Role_Proxy.async_setArrange', CopyType.Arena, places[0]?.arrangeId ?? 1, teams);
  return refused ? [...worn, `the line-up ${JSON.stringify(teams)} is refused: ${refused}`] : worn;
}
