import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { ConstConfig } from '#core/config/ConstConfig';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import { record } from '#net/records';
import { SGuildItem, type SGuildItemRecord, type SGuildWarehousePlayer } from '#protocol/guild';
import { LimitKind, type StoreTerms, termsOf } from '#rules/guild/guildStore';
import { ItemConfig } from '#rules/items/ItemConfig';

/** Tabs of the warehouse; what fits none of the first three is special. */
export const KINDS = [2, 3, 4, -1];
const RUNE = { group: 3, type: 2, subtype: 5 };
function isOfKind(itemId: number, kind: number): boolean {
  const row = ItemConfig.getCfg(itemId);
  const isRune = row?.type === RUNE.type && row.group === RUNE.group && row.subtype === RUNE.subtype;
  const own = !row || isRune || !KINDS.includes(row.type) ? -1 : row.type;
  return own === kind;
}

/** What lies in the guild's warehouse, who moved it, and what the player may still do. */
export class SecureAreaPackCache extends CacheBase {
  record: SGuildItemRecord[] = [];
  guildWareHousePlayerInfo?: SGuildWarehousePlayer;
  private batches: SGuildItem[] = [];

  addPackItem(batches: SGuildItem[]): void {
    this.batches = batches;
  }
  /** By item, and those of one item in their order. Nobody can take what is less than a group. */
  batchesOf(kind: number): SGuildItem[] {
    const now = ClockManager.inst.nowMillisecond;
    return this.batches
      .filter(
        ({ itemId, num, effectDt }) => isOfKind(itemId, kind) && effectDt > now && num >= termsOf(itemId).sold.size,
      )
      .sort((a, b) => a.itemId - b.itemId);
  }
  setDonateRecordInfo(donation: SGuildItemRecord): void {
    this.record = [...this.record, donation];
    const { playerId, records } = donation;
    // the server's own time comes with the next visit
    const days = ConstConfig.getValue2('GuildItemNumLimit');
    const effectDt = ClockManager.inst.nowMillisecond + days * Milliseconds.day;
    for (const { id, itemId, num, itemExtend } of records)
      this.batches.push(record(SGuildItem, { id, itemId, num, itemExtend, playerId, effectDt }));
  }
  setBuyRecordInfo(exchange: SGuildItemRecord): void {
    this.record = [...this.record, exchange];
    for (const { id, itemId, num } of exchange.records) {
      const batch = this.batches.find((each) => each.id === id && each.itemId === itemId);
      if (batch) batch.num -= num;
    }
    this.batches = this.batches.filter(({ num }) => num > 0);
  }

  getItemNumByItemId(itemId: number): number {
    return this.batches.reduce((sum, batch) => sum + (batch.itemId === itemId ? batch.num : 0), 0);
  }
  /** Groups that may still be bought in the running period; nothing where there is no limit. */
  leftOf(itemId: number, { limitKind, limit }: StoreTerms): number | undefined {
    if (!limitKind) return undefined;
    const { limitSellsDay = {}, limitSellsWeek = {} } = this.guildWareHousePlayerInfo ?? {};
    const bought = limitKind === LimitKind.Day ? limitSellsDay : limitSellsWeek;
    return Math.max(0, limit - (bought[itemId] ?? 0));
  }
  get donationsLeft(): number {
    return Math.max(0, ConstConfig.getValue('GuildItemNumLimit') - (this.guildWareHousePlayerInfo?.donateTimes ?? 0));
  }
  /** What the bag holds and the warehouse takes. */
  donatable(kind: number): ReturnType<typeof Cache.pack.itemPack.getItemsByFun> {
    return Cache.pack.itemPack
      .getItemsByFun(({ id }) => !!ItemConfig.getCfg(id)?.guildDonateMax && isOfKind(id, kind))
      .sort((a, b) => b.color - a.color || b.id - a.id);
  }
}
