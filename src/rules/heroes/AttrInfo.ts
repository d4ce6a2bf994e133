import { Lang } from '#core/config/Lang';

/** Names of the attributes by their codes. */
export const EFightAttribute: Record<number, string> = {
  0: '生命',
  1: '攻击',
  2: '防御',
  3: '攻速',
  4: '暴击伤害',
  5: '暴击率',
  6: '抗爆率',
  7: '控制率',
  8: '抗控率',
  9: '命中率',
  10: '闪避率',
  11: '免伤率',
  12: '伤害加成',
  13: '伤害减少',
  14: '治疗率',
  15: '受治疗率',
  16: '物理免伤',
  17: '魔法免伤',
  18: '物理伤害',
  19: '魔法伤害',
  20: '固定伤害加成',
  21: '固定伤害减少',
  22: '物理受伤加成',
  23: '魔法受伤加成',
  24: '种族克制效果增加',
  25: '种族克制效果减少',
  100: '等级',
  1000: '生命提升',
  1001: '攻击提升',
  1002: '防御提升',
  1003: '攻速提升',
  1004: '暴击伤害',
  9999: '当前生命',
};

/** Codes of attack, life, defence and speed, in the order in which most screens show them. */
export const BASICS = [1, 0, 2, 3];
export const ATTACK_SPEED = 3;
const PLAIN = new Set([0, 1, 2, 3, 20, 21]);
export const isPerAttr = (code: number): boolean => !PLAIN.has(code);
/** From this group on a value is a share, not an amount. */
export const SHARE = 2;
/** Values count hundredths of a percent. */
export const percentText = (value: number): string => `${value / 100}%`;

/** One attribute with its value, and with what the next step adds. */
export class AttrInfo {
  addValue = 0;

  constructor(
    /** From 2 on the value is a share of the hero's own. */
    readonly group = 0,
    readonly type = 0,
    public value = 0,
  ) {}

  get name(): string {
    return Lang.get(EFightAttribute[this.type]);
  }
  get nextValue(): number {
    return this.value + this.addValue;
  }
  get attrValue(): string {
    return this.textOf(this.value);
  }
  textOf(value: number): string {
    return this.group >= 2 || isPerAttr(this.type) ? percentText(value) : String(value);
  }
}
