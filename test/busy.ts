import { itemTable } from '#core/tables/t_item';
import { GuildPosition, JoinAgreeType } from '#rules/guild/GuildPosition';
import { ItemType } from '#rules/items/ItemType';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { PayType } from '#rules/recharge/PayType';
import { bag, give } from '../sandbox/game/goods/bag';
import { send } from '../sandbox/game/goods/letters';
import { guildOf } from '../sandbox/game/people/guilds';
import { giveHero } from '../sandbox/game/people/heroes';
import { identityOf } from '../sandbox/game/people/player';
import { lifeOf } from '../sandbox/game/rules/guild/life';
import { complete } from '../sandbox/game/rules/mission';
import type { Caller } from '../sandbox/testWorld';
import { voyages } from './soak/player/modes';
import { Habit, SensiblePlayer } from './soak/player/SensiblePlayer';

/** Missions that bring red packets for the guild. */
const PACKETS = [303, 9005];
/** A hero who can be swapped, and the race of those that are wanted for him. */
const [TRADED, WANTED] = [10505, 5];
const PACKAGE = [PayType.Diamonds, 60, 0, 701] as const;
const ASK = 1;

/**
 * Puts a player in the middle of much: voyages are under way, an egg is being hatched, heroes lie on the market, letters
 * are unread, an order waits for its payment, and somebody asks for his friendship and for a place in his guild. What is
 * closed on this day is left out.
 */
export function keepBusy(player: Caller, friend: Caller): void {
  const { session } = player;
  const { world } = session;
  const all = itemTable.all().map(({ id }) => ({ id, count: 20 }));
  world.act(() => {
    give(session, all, true);
    complete(session, PACKETS, MissionStatus.Committed);
    send(session, 'TradeBack', '110010001#100');
    const guild = guildOf(session);
    if (!guild) return;
    guild.agreeType = JoinAgreeType.President;
    guild.members[session.player.id]!.position = GuildPosition.President;
    lifeOf(session, guild).applies[friend.session.player.id] = session.now;
  });
  voyages(new SensiblePlayer(player, Habit.Free));
  const eggs = session.of(bag).stacks.filter(({ id }) => itemTable.get(id)?.type === ItemType.Machine);
  eggs.some(({ uid }) => player.tries('RPC_Machine_Proxy.async_setMachineEgg', uid));
  player.buy(...PACKAGE);
  player.tries('RPC_Recharge_Proxy.async_prepareRecharge', ...PACKAGE);
  const { roleId } = world.act(() => giveHero(session, TRADED));
  player.tries('RPC_MarketPlace_Proxy.async_publish', roleId, [WANTED], '');
  friend.tries('RPC_Friend_Proxy.async_oper', ASK, identityOf(session));
}
