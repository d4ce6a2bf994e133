import { Cache } from '#core/cache/Cache';
import { readGroups } from '#core/config/lists';
import { mechTemplateTable } from '#core/tables/t_mech_template';
import type { SFightAttribute } from '#protocol/cards';
import { ATTACK_SPEED, AttrInfo, isPerAttr, percentText, SHARE } from './AttrInfo';

/** Fields of the fight record in the order of the attribute codes. */
const FIELDS = [
  'maxLife',
  'attack',
  'defence',
  'attackSpeed',
  'critDmg',
  'critRate',
  'critBreakRate',
  'ctrlRate',
  'ctrlBreakRate',
  'hitRate',
  'dodgeRate',
  'decDmgRate',
  'dmgInc',
  'dmgDec',
  'cuteRate',
  'beCuteRate',
  'wuliDmgDec',
  'mofaDmgDec',
  'wuliDmgInc',
  'mofaDmgInc',
  'fixDmgInc',
  'fixDmgDec',
  'wuliBeDmgInc',
  'mofaBeDmgInc',
  'phyleEffectInc',
  'phyleEffectDec',
] as const satisfies readonly (keyof SFightAttribute)[];

/** The power that a point of an attribute is worth, in heroes and in single pieces of equipment. */
export const WORTH: Readonly<Record<number, number>> = { 0: 0.2, 1: 3.6, 2: 3.6, 4: 0.72 };

/** Shares that are worth as much as a part of all defence, or of all attack. */
const DEFENSIVE = [6, 8, 10, 11, 15, 16, 17];
const OFFENSIVE = [7, 18, 19];

type Triples = readonly (readonly (number | string)[])[];

/** Reads attributes in all the forms in which tables, items and the server write them. */
export class AttrUtil {
  static readonly attrMap: readonly (typeof FIELDS)[number][] = FIELDS;

  /** "group_code_value&..." */
  static getAttrInfos(text?: string): AttrInfo[] {
    return AttrUtil.parseByAttributes(readGroups(text));
  }
  static parseByAttributes(triples?: Triples | null): AttrInfo[] {
    return (triples ?? []).map(([group, type, value]) => new AttrInfo(Number(group), Number(type), Number(value)));
  }
  static parseByAttributesForDic(triples?: Triples | null): Map<number, AttrInfo> {
    return new Map(AttrUtil.parseByAttributes(triples).map((info) => [info.type, info]));
  }
  static parseByAttrDict(values?: Record<string, number> | null): AttrInfo[] {
    return Object.entries(values ?? {}).map(([type, value]) => new AttrInfo(0, Number(type), value));
  }
  static parseByStageAttr(
    stages?: Record<string, { f: { first: number; second: number }; s: number }> | null,
  ): AttrInfo[] {
    return Object.values(stages ?? {}).map(({ f, s }) => new AttrInfo(f.first, f.second, Number(s)));
  }
  /** Pairs the present values with the next ones by their place. */
  static parseByAttributesWithNext(current?: Triples | null, next?: Triples | null, isNext = false): AttrInfo[] {
    const rows = AttrUtil.parseByAttributes(current?.length ? current : next);
    rows.forEach((row, i) => {
      if (!current?.length) row.value = 0;
      const value = Number(next?.[i]?.[2] ?? 0);
      row.addValue = Math.max(0, isNext ? value : value - row.value) || 0;
    });
    return rows;
  }
  static fightAttrToAttrInfos(record: SFightAttribute, codes: readonly number[] = FIELDS.map((_, i) => i)): AttrInfo[] {
    return codes.map((code) => new AttrInfo(0, code, record[FIELDS[code]!]));
  }

  static isFixedAttr(group: number): boolean {
    return group <= 1;
  }
  /** The text of a value; -1 stands for that of the attribute itself. */
  static getAttrValue(info: AttrInfo, value = -1): string {
    return info.textOf(value === -1 ? info.value : value);
  }
  static getAttrValue1(code: number, value: number): string {
    return isPerAttr(code) ? percentText(value) : String(value);
  }

  /** How good equipment is beside other equipment. */
  static getFight(triples?: Triples | null): number {
    const sum = (triples ?? []).reduce(
      (total, [, code, value]) => total + (WORTH[Number(code)] ?? 0) * Number(value),
      0,
    );
    return Math.floor(sum);
  }
  /** What heroes like the player's best have of an attribute, without equipment. */
  static baseOf(code: number): number {
    const rows = mechTemplateTable.get(Cache.player.getAverageStar())?.attributes ?? [];
    return rows.find(([, of]) => of === code)?.[2] ?? 0;
  }
  /** How refined lines are rated for such a hero, also those that his power leaves out; shares are fractions. */
  static getFight2(infos: readonly AttrInfo[]): number {
    const attack = AttrUtil.baseOf(1) * 2;
    const defence = AttrUtil.baseOf(0) * 0.4 + AttrUtil.baseOf(2) * 3;
    const worth = ({ group, type, value }: AttrInfo): number => {
      const amount = group === SHARE ? value * AttrUtil.baseOf(type) : value;
      if (type === 0) return amount * 0.2;
      if (type <= 2) return amount * 3.6;
      if (type === ATTACK_SPEED) return amount * 6;
      if (type === 4) return attack * (-0.01 + 0.01 * (1.5 + amount));
      if (type === 5) return attack * (-amount + 0.01 + (amount + 0.01) * 1.5);
      if (DEFENSIVE.includes(type)) return defence * amount;
      return OFFENSIVE.includes(type) ? attack * amount : 0;
    };
    return Math.floor(infos.reduce((sum, info) => sum + worth(info), 0));
  }
}
