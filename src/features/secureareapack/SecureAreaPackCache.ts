import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { ConstConfig } from '#core/config/ConstConfig';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import { record } from '#net/records';
import { SGuildItem, type SGuildItemRecord, type SGuildMiniRecord, type SGuildWarehousePlayer } from '#protocol/guild';
import { LimitKind, type StoreTerms } from '#rules/guild/guildStore';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemType, RUNE } from '#rules/items/ItemType';

/** Tabs of the warehouse; items of other kinds are under the last one, "special". */
export const KINDS = [ItemType.Equipment, ItemType.Prop, ItemType.Fragment, -1];
function isOfKind(itemId: number, kind: number): boolean {
  const row = ItemConfig.getCfg(itemId);
  const isRune = row?.type === ItemType.Equipment && row.subtype === RUNE;
  const own = !row || isRune || !KINDS.includes(row.type) ? -1 : row.type;
  return own === kind;
}

/** The guild's warehouse, its log, and how much the player can still take and give. */
export class SecureAreaPackCache extends CacheBase {
  record: SGuildItemRecord[] = [];
  guildWareHousePlayerInfo?: SGuildWarehousePlayer;
  private batches: SGuildItem[] = [];

  addPackItem(batches: SGuildItem[]): void {
    this.batches = batches;
  }
  /** The batches of a kind, ordered by item and then by age. */
  batchesOf(kind: number): SGuildItem[] {
    return this.batches.filter(({ itemId }) => isOfKind(itemId, kind)).sort((a, b) => a.itemId - b.itemId);
  }
  setDonateRecordInfo(donation: SGuildItemRecord): void {
    this.record = [...this.record, donation];
    for (const line of donation.records) this.addPackItemRecord(donation.playerId, line);
  }
  addPackItemRecord(playerId: number, { id, itemId, num, itemExtend }: SGuildMiniRecord): void {
    // the server's exact time comes when the warehouse is opened again
    const days = ConstConfig.getValue2('GuildItemNumLimit');
    const effectDt = ClockManager.inst.nowMillisecond + days * Milliseconds.day;
    this.batches.push(record(SGuildItem, { id, itemId, num, itemExtend, playerId, effectDt }));
  }
  setBuyRecordInfo(exchange: SGuildItemRecord): void {
    this.record = [...this.record, exchange];
    for (const line of exchange.records) this.delPackItemRecord(line);
  }
  delPackItemRecord({ id, itemId, num }: SGuildMiniRecord): void {
    const batch = this.batches.find((each) => each.id === id && each.itemId === itemId);
    if (!batch) return;
    batch.num -= num;
    if (batch.num <= 0) this.batches = this.batches.filter((each) => each !== batch);
  }

  getItemNumByItemId(itemId: number): number {
    return this.batches.reduce((sum, batch) => sum + (batch.itemId === itemId ? batch.num : 0), 0);
  }
  /** What the player has bought in the present day or week. */
  getDailyLimitNumByItemId(itemId: number, kind: LimitKind): number {
    const { limitSellsDay, limitSellsWeek } = this.guildWareHousePlayerInfo ?? {};
    const bought = { [LimitKind.None]: undefined, [LimitKind.Day]: limitSellsDay, [LimitKind.Week]: limitSellsWeek };
    return bought[kind]?.[itemId] ?? 0;
  }
  /** How many groups can still be taken in the present period; undefined if there is no limit. */
  leftOf(itemId: number, { limitKind, limit }: StoreTerms): number | undefined {
    return limitKind ? Math.max(0, limit - this.getDailyLimitNumByItemId(itemId, limitKind)) : undefined;
  }
  get donationsLeft(): number {
    return Math.max(0, ConstConfig.getValue('GuildItemNumLimit') - (this.guildWareHousePlayerInfo?.donateTimes ?? 0));
  }
  /** The items of the bag that can be given to the warehouse. */
  donatable(kind: number): ReturnType<typeof Cache.pack.itemPack.getItemsByFun> {
    return Cache.pack.itemPack
      .getItemsByFun(({ id }) => !!ItemConfig.getCfg(id)?.guildDonateMax && isOfKind(id, kind))
      .sort((a, b) => b.color - a.color || b.id - a.id);
  }
}
