/*
 * Collects whatever rewards a simulated player can get without a fight, then opens what has landed
 * in the bag. Fixed rewards go through the player's once, which remembers successes, so a repeated
 * claim asks again only for what was refused. Refusals are no errors here: they skip one reward or
 * end the loop over its table. What comes in is booked in the ledger by source, and the complaints
 * about features that bring too much are later computed from that.
 */
import { activeAdventureDairyLevelTable } from '#core/tables/t_active_adventure_dairy_level';
import { arenaRewardTable } from '#core/tables/t_arena_reward';
import { copyEndlessTable } from '#core/tables/t_copy_endless';
import { copyTowerTable } from '#core/tables/t_copy_tower';
import { dailyActivityTable } from '#core/tables/t_daily_activity';
import { missionTable } from '#core/tables/t_mission';
import { onlineRewardTable } from '#core/tables/t_online_reward';
import { sevenDayLoginTable } from '#core/tables/t_seven_day_login';
import { targetRewardTable } from '#core/tables/t_target_reward';
import { xuebaRewardTable } from '#core/tables/t_xueba_reward';
import { CMD_NOTIFY_MAILBOX_STATUS } from '#protocol/mail';
import { BOXES } from '#rules/activities/sevenDays';
import { getCrossAwardList } from '#rules/campaign/CheckpointConfig';
import { quickBattlePrice } from '#rules/campaign/quickBattles';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemType } from '#rules/items/ItemType';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { MissionType } from '#rules/missions/MissionType';
import { bag, uses } from '../../../sandbox/game/goods/bag';
import { quick } from '../../../sandbox/game/rules/handup';
import { canTake, mission } from '../../../sandbox/game/rules/mission';
import { dayOf, weekOf } from '../../../sandbox/game/time/calendar';
import type { SensiblePlayer } from './SensiblePlayer';

/** The highest price at which a quick battle is worth its diamonds. */
const QUICK_PRICE = 50;
/** The item that brings the idle reward of some hours at once. */
const IDLE_CARD = 56;
const FREE_GIFTS = [1, 6, 11, 16];

/** Claims everything that is free. */
export function claim(player: SensiblePlayer): void {
  const { session } = player;
  player.tries('RPC_Checkpoint_Proxy.async_getHangupAward', true);
  // The price is read anew in each round, because every quick battle raises the number used. No
  // price counts as infinite and ends the loop; a refusal must end it too, since the price would
  // then stay the same forever.
  while ((quickBattlePrice(quick(session).used, false) ?? Infinity) <= QUICK_PRICE)
    if (!player.tries('RPC_Checkpoint_Proxy.async_quickFinishHangup', true)) break;
  // These become part of the key under which once remembers a claim, so daily and weekly rewards
  // are tried again in the next period. A key of 0 means once for good.
  const [day, week] = [dayOf(session.now), weekOf(session.now)];
  player.once(day, 'RPC_BenefitSystem_Proxy.async_getDailySignReward');
  player.tries('RPC_DianShiCoin_Proxy.async_takeDianShiCoin', 1);
  for (const id of FREE_GIFTS) player.once(day, 'RPC_Active_Proxy.async_getTimedFreeGift', 0, id);
  // Days taken earlier count as true and are passed over. With days 1 and 2 taken, day 3 is asked
  // for; if it is refused, the later ones aren't tried.
  for (const { day: number } of sevenDayLoginTable.all())
    if (!player.once(0, 'RPC_SevenDayLogin_Proxy.async_getSevenDayLoginReward', number)) break;
  for (const { id } of getCrossAwardList())
    if (id < player.checkpoint) player.once(0, 'RPC_Checkpoint_Proxy.async_getPassReward', id);

  missions(player);
  for (const { id } of dailyActivityTable.all())
    if (!player.once(day, 'RPC_DailyActivity_Proxy.async_getActivityRewards', id)) break;
  for (const { id } of onlineRewardTable.all())
    if (!player.once(0, 'RPC_OnlineReward_Proxy.async_getReward', id)) break;
  for (const { count } of arenaRewardTable.all())
    if (!player.once(week, 'RPC_Arena_Proxy.async_getChallengeCountReward', count)) break;
  for (const { id } of targetRewardTable.where({ type: BOXES }))
    if (!player.once(0, 'RPC_Active_Proxy.async_getSevenDayTargetActive', 0, id)) break;
  for (const { id } of activeAdventureDairyLevelTable.all())
    if (!player.once(0, 'RPC_Active_Proxy.async_getAdventureDairyLevelReward', 0, id)) break;
  // The break leaves only the inner loop, so a refusal in one pass type doesn't keep the others
  // from being claimed.
  for (const type of new Set(xuebaRewardTable.all().map(({ passType }) => passType)))
    for (const { id } of xuebaRewardTable.all().filter(({ passType }) => passType === type))
      if (!player.once(0, 'RPC_XueBa_Proxy.async_getTargetReward', id)) break;
  for (const { floor, targetRewards } of copyTowerTable.all())
    if (targetRewards && !player.once(0, 'RPC_CopyTower_Proxy.async_getTargetReward', floor)) break;
  for (const { floor, firstReward } of copyEndlessTable.all())
    if (firstReward && !player.once(0, 'RPC_Endless_Proxy.async_getFirstReward', floor)) break;

  letters(player);
  // Read after all claims, so that gifts they brought are opened at once. It is a copy because
  // using items changes the bag; new stacks that come out of them wait for the next claim.
  for (const { uid, id, num } of [...session.of(bag).stacks]) {
    const { type = 0, subtype = 0, contentsList = [], effectEx = 0 } = ItemConfig.getCfg(id) ?? {};
    const isOpened =
      type === ItemType.Gift || (type === ItemType.Prop && (contentsList.length > 0 || uses.has(subtype)));
    // Fragments need a full set: with an effectEx of 30, a stack of 29 stays and one of 30 is
    // used.
    if (type === ItemType.Fragment ? num < effectEx : !isOpened) continue;
    if (!player.asks('RPC_Bag_Proxy.async_use', 1, uid, num, contentsList[0]?.place ?? 0)) continue;
    // Idle rewards from a card are booked like those of the campaign, which the limit on a single
    // feature's share leaves out.
    player.ledger.note(subtype === IDLE_CARD ? 'Checkpoint' : 'Bag');
  }
}
/**
 * Main missions aren't accepted here, as the player's story takes them in order, but completed
 * ones are committed whatever their type.
 */
function missions(player: SensiblePlayer): void {
  const { session } = player;
  const known = new Set(session.of(mission).missions.map(({ id }) => id));
  for (const row of missionTable.all())
    if (row.type !== MissionType.MainLine && !known.has(row.id) && canTake(session, row))
      player.tries('RPC_Mission_Proxy.async_request', row.id);
  // The list is fetched again, so missions accepted just above are included if they are already
  // completed.
  for (const { id, status } of [...session.of(mission).missions])
    if (status === MissionStatus.Completed) player.tries('RPC_Mission_Proxy.async_commit', id);
}
/** Claims mails one by one, so that the records say which feature they came from. */
function letters(player: SensiblePlayer): void {
  player.ask(CMD_NOTIFY_MAILBOX_STATUS);
  for (const { id, hasAttach, title } of player.asks('RPC_Mail_Proxy.async_getMailList')?.[0] ?? [])
    if (hasAttach && player.asks('RPC_Mail_Proxy.async_fetchMailAttachment', [id])) player.ledger.note(title);
}
