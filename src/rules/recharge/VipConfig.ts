import { readNumbers } from '#core/config/lists';
import { type VipRow, vipTable } from '#core/tables/t_vip';
import type { Reward } from '../items/rewardText';

/** Privileges that the client asks for by number. */
export enum EPrivilege {
  RechargeNeeded = 1,
  Attribute = 7,
  Gift = 8,
  IdleHours = 117,
  MidasTouch = 118,
  EPrivilegeHorn = 119,
  Trades = 137,
  FormerPrice = 1001,
  Label = 1002,
}

export interface VipPrivilege {
  order: number;
  vipData: VipRow;
  showLv: number;
}

/** What each VIP level brings. The level itself is the server's. */
export class VipConfig {
  static readonly maxVipLevel = 10;
  private static privileges?: Map<number | string, VipRow>;

  static getVipCfg(): readonly VipRow[] {
    return vipTable.all();
  }
  /** Attributes have a row for each order number, under `order_7`; every other privilege has one. */
  static getVipCfgByType(type: number | string): VipRow | undefined {
    VipConfig.privileges ??= new Map(
      vipTable.all().map((row) => [row.type === EPrivilege.Attribute ? `${row.order}_${row.type}` : row.type, row]),
    );
    return VipConfig.privileges.get(type);
  }
  static getValueByTypeAndLv(type: number | string, level: number): string {
    return (level >= 0 && String(VipConfig.getVipCfgByType(type)?.[level] ?? '')) || '0';
  }
  static getTimesByTypeLv(type: number | string, level: number): number {
    return Number.parseInt(VipConfig.getValueByTypeAndLv(type, level), 10) || 0;
  }

  /** The sum in tenths of a yuan that the next level needs. */
  static getVipComsumeMoneyByLevel(level: number): number {
    return VipConfig.getTimesByTypeLv(EPrivilege.RechargeNeeded, Math.min(level + 1, VipConfig.maxVipLevel));
  }
  /** The level that payments and VIP experience in all are worth. */
  static levelOf(total: number): number {
    let level = 0;
    while (level < VipConfig.maxVipLevel && total >= VipConfig.getVipComsumeMoneyByLevel(level)) level++;
    return level;
  }

  /** The privileges that a level has, by their order. */
  static getVipDescTableAndCurLvExcept0(showLv: number): VipPrivilege[] {
    VipConfig.getVipCfgByType(EPrivilege.Gift);
    return [...VipConfig.privileges!.values()]
      .filter((row) => row.type === EPrivilege.Attribute || (row.type >= 10 && row.type <= 999))
      .filter((row) => row[showLv] && row[showLv] !== '0')
      .map((row) => ({ order: row.order, vipData: row, showLv }))
      .sort(VipConfig.sort);
  }
  static sort(a: VipPrivilege, b: VipPrivilege): number {
    return a.order - b.order;
  }

  /** The lowest level that may use the horn; 0 when none may. */
  static getTrumpOpenLevel(): number {
    for (let level = 1; level <= VipConfig.maxVipLevel; level++) if (VipConfig.getTrumpTimes(level) > 0) return level;
    return 0;
  }
  static getTrumpTimes(level: number): number {
    return VipConfig.getTimesByTypeLv(EPrivilege.EPrivilegeHorn, level);
  }

  static getShowType(row?: VipRow): number {
    return row?.showType ?? 1;
  }
  static isVipAttr(row: VipRow): boolean {
    return row.type === EPrivilege.Attribute;
  }
  static getVipAttr(text: string): { attrGroup?: number; attrName?: string; value?: number } {
    if (!text) return {};
    const [group, attrName = '', value] = text.split('#');
    return { attrGroup: Number(group), attrName, value: Number(value ?? 0) };
  }
}

/** The gift that a level may buy: its price in diamonds and what is in it. */
export function vipGiftOf(level: number): { price: number; items: Reward[] } | undefined {
  const text = VipConfig.getValueByTypeAndLv(EPrivilege.Gift, level);
  if (text === '0') return undefined;
  const [price = 0, ...fields] = readNumbers(text);
  const items = fields.flatMap((id, i) => (i % 2 ? [] : { id, count: fields[i + 1] ?? 1 }));
  return { price, items };
}
