import { AttrInfo } from '../heroes/AttrInfo';
import { SkillInfo } from '../heroes/SkillConfig';
import type { ItemData } from './ItemData';

/** The level of a skill that few rolls bring. */
const HIGH = 3;

type Rolled = { attr?: Record<string, Record<string, number>> };

/** The random values of a rune. A recast that isn't accepted yet has keys of its own. */
export const RuneUtil = {
  getRuneSkillInfoList(rune: ItemData, key: 'sk' | 'psk' = 'sk'): SkillInfo[] {
    return ((rune.getItemExtInfo()[key] as number[] | undefined) ?? []).map((id) => new SkillInfo(id));
  },
  isHigh: ({ tSkill }: SkillInfo): boolean => (tSkill?.level ?? 0) >= HIGH,
  isDear: (rune: ItemData): boolean => RuneUtil.getRuneSkillInfoList(rune).some(RuneUtil.isHigh),
  getRuneAttriInfoList(rune: ItemData, key: 'atr' | 'patr' = 'atr'): AttrInfo[] {
    const { attr = {} } = (rune.getItemExtInfo()[key] as Rolled | undefined) ?? {};
    return Object.values(attr).flatMap((values) =>
      Object.entries(values).map(([code, value]) => new AttrInfo(0, Number(code), value)),
    );
  },
};
