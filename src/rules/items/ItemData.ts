/*
 * Joins a record that names an item with the item's table row, so that screens can ask one object
 * for both. The constructor turns a bare id into a record, and the setter `data` then finds the
 * row and parses the extra text. The getters read what that setter has stored and fall back to
 * defaults where the row is missing, so an unknown id costs a logged error and no exception.
 */
import { Framework } from '#core/device/Framework';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import type { ItemRow } from '#core/tables/t_item';
import { Color } from '#core/values/Color';
import { record } from '#net/records';
import { SPlayerItem } from '#protocol/bag';
import { ItemConfig } from './ItemConfig';
import { ItemType } from './ItemType';
import { readRewards } from './rewardText';

/** What any record that names an item offers. */
export interface ItemRecord {
  itemId: number;
  itemNum?: number;
  itemUid?: number;
  bagType?: number;
  extend?: string;
}
/** What a stack keeps besides its number; each feature reads its own part. */
export interface ItemExtra {
  level?: number;
  star?: number;
  /** Slot of a worn rune. */
  pos?: number;
  [name: string]: unknown;
}

/** An owned stack or a mere item id with an amount, together with its row: rewards, costs, goods, bags. */
export class ItemData {
  private row?: ItemRow;
  private record?: ItemRecord;
  /**
   * -1 means that no amount was given, and the record's own number counts. Any other value, 0
   * included, outranks the record, even after `data` is set anew.
   */
  private amount = -1;
  private extra: ItemExtra = {};
  private parts?: ItemData[];

  constructor(given?: ItemRecord | number | string | null, amount = -1) {
    this.amount = amount;
    // `typeof null` is 'object' too, so null comes this way and turns into undefined, which the
    // setter ignores. The item then stays empty, with id 0.
    if (typeof given === 'object') this.data = given ?? undefined;
    else if (given !== undefined) this.data = record(SPlayerItem, { itemId: Number(given) });
  }

  get data(): ItemRecord | undefined {
    return this.record;
  }
  set data(record: ItemRecord | undefined) {
    // Undefined does not clear the item: the former record, row and extras stay.
    if (!record) return;
    this.record = record;
    this.row = ItemConfig.getCfg(record.itemId);
    if (!this.row) Framework.logError(`ItemData 创建出错！没有找到物品 id=${record.itemId}`);
    this.extra = readExtra(record.extend);
  }

  // ---- the stack
  get id(): number {
    // Taken from the record, so it still names an item whose row wasn't found. `itemId` comes from
    // the row and is 0 in that case.
    return this.record?.itemId ?? 0;
  }
  get uid(): number {
    return this.record?.itemUid ?? 0;
  }
  get bagType(): number {
    return this.record?.bagType ?? 0;
  }
  get itemAmount(): number {
    return this.amount !== -1 ? this.amount : (this.record?.itemNum ?? 1);
  }
  set itemAmount(amount: number) {
    this.amount = amount;
  }
  getItemExtInfo(): ItemExtra {
    return this.extra;
  }

  // ---- its kind
  get itemInfo(): ItemRow | undefined {
    // Logs at each read while the row is missing, but only if there is a record. An empty item
    // stays silent.
    if (!this.row && this.record) Framework.logError(`道具配置获取错误：${this.id}`);
    return this.row;
  }
  get itemId(): number {
    return this.row?.id ?? 0;
  }
  get name(): string {
    return this.row?.name ?? '';
  }
  get icon(): string {
    return this.row?.icon ?? '0';
  }
  get group(): number {
    return this.row?.group ?? 0;
  }
  get type(): number {
    return this.row?.type ?? 0;
  }
  get subtype(): number {
    return this.row?.subtype ?? 0;
  }
  get color(): number {
    return this.row?.color ?? 1;
  }
  get level(): number {
    // `||` also turns a 0 in the table into 1, which `??` would let through.
    return this.row?.level || 1;
  }
  get itemLevel(): number {
    return this.row?.itemLevel || 1;
  }
  get overlay(): number {
    return this.row?.overlay || 1;
  }
  get useType(): number {
    return this.row?.useType ?? 0;
  }
  get career(): number {
    return this.row?.career || 1;
  }
  get effect(): number {
    return this.row?.effect ?? 0;
  }
  get effectEx(): number {
    return this.row?.effectEx ?? 0;
  }
  get attributes(): number[][] {
    return this.row?.attributes ?? [];
  }
  get sellMoneyId(): number {
    return this.row?.sellMoneyId ?? 0;
  }
  get sellMoneyNum(): number {
    return this.row?.sellMoneyNum ?? 0;
  }
  get suit(): number {
    // The column holds text. What is no number becomes NaN and then 0, while `effectStr` hands out
    // the same column as it is written.
    return Number(this.row?.suit ?? 0) || 0;
  }
  get effectStr(): string {
    return this.row?.suit ?? '';
  }
  get getSystem(): string {
    return this.row?.getSystem ?? '';
  }
  get extraEffect(): string {
    return this.row?.extraEffect ?? '';
  }
  get isNoTakeSpace(): boolean {
    return this.row?.noTakeSpace === 1;
  }
  get isCanUseInPack(): boolean {
    // Looks at the lowest bit alone: 5 (binary 101) can be used, 4 (binary 100) cannot.
    return (this.useType & 1) !== 0;
  }
  /** Fragments that can be put together come first. */
  get debrisSort(): number {
    return this.itemAmount >= this.effectEx ? 1 : 0;
  }

  // ---- words and pictures
  getName(isColor = false, isShortName = false): string {
    const name = (isShortName && this.row?.shortName) || this.name;
    return isColor ? this.getColorString(name) : name;
  }
  getColorString(text: string): string {
    return `<font color='${Color.getItemColor(this.color)}'>${text}</font>`;
  }
  get desc(): string {
    const desc = this.row?.desc ?? '';
    if (this.type !== ItemType.Gift) return desc;
    // Without a row the type is 0, so past the check for gifts there must be a row.
    const contents = readRewards(this.row!.contents).map(({ id, count }) => {
      const item = new ItemData(id);
      return `${item.getName(true)}*${count}`;
    });
    // A function as replacement keeps a `$` in a name from being read as a pattern. Only the first
    // '[item]' is filled in.
    return desc.replace('[item]', () => contents.join('、'));
  }
  get decomposes(): ItemData[] {
    // Built at the first reading and then kept. Callers share this array and its items, so
    // changing them changes what the next caller gets.
    this.parts ??= readRewards(this.row?.decomposes).map(({ id, count }) => new ItemData(id, count));
    return this.parts;
  }
  getIconRes(): string {
    return this.type === ItemType.Fragment ? URLManager.getIconHeroUrl(this.icon) : URLManager.getIconUrl(this.icon);
  }
  getItemColorRes(): string {
    return URLManager.getItemColorUrl(`color_${this.color}`);
  }
  getTipColorRes(): string {
    return URLManager.getImgUrl(`tooltip/color_${this.color}.png`, PackNameEnum.Common);
  }
}

function readExtra(text?: string): ItemExtra {
  if (!text) return {};
  try {
    // The text 'null' is valid JSON and parses to null, hence the fallback to an empty object.
    return (JSON.parse(text) as ItemExtra | null) ?? {};
  } catch {
    // Malformed text costs the item only its extras. The error is logged and the item can still be
    // built.
    Framework.logError(`道具附加信息有误：${text}`);
    return {};
  }
}
