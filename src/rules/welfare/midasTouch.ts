import { checkpointTable } from '#core/tables/t_checkpoint';
import { dropTable } from '#core/tables/t_drop';
import { stoneChangeGlodTable } from '#core/tables/t_stone_change_glod';
import { readRewards } from '../items/rewardText';
import { MoneyId } from '../player/MoneyId';
import { EPrivilege, VipConfig } from '../recharge/VipConfig';

/** The exchanges, by the hours of coins that they bring. */
export const EXCHANGES = [1, 2, 5];
/** The hours at which their counts begin anew. */
export const RENEWALS = [9, 19, 24];
const NEW_SERVER_DAYS = 7;
const SUBSCRIBED = 2;

/** How often an exchange may be made between two renewals. */
export function exchangesOf(type: number, serverDay: number, isSubscribed: boolean): number {
  const row = stoneChangeGlodTable.get(type);
  if (!row) return 0;
  return (serverDay <= NEW_SERVER_DAYS ? row.countNew : row.count) + (isSubscribed ? SUBSCRIBED : 0);
}
/** Coins that the party would gather in so many hours where it marches, with what VIP adds. */
export function coinsOf(hours: number, checkpoint: number, vipLevel: number): number {
  const drop = dropTable.get(checkpointTable.get(checkpoint)?.dropId ?? 0);
  const aMinute = readRewards(drop?.rewards).find(({ id }) => id === MoneyId.coin)?.count ?? 0;
  const more = VipConfig.getTimesByTypeLv(EPrivilege.MidasTouch, vipLevel);
  return Math.floor(aMinute * hours * 60 * (1 + more / 100));
}
