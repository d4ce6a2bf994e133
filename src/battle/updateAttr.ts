import type { SFightAttribute } from '#protocol/cards';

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
] as const satisfies readonly (keyof SFightAttribute)[];

/** Battles name attributes by number. */
export function updateAttr(attributes: SFightAttribute | undefined, id: number, value: number): void {
  const field = FIELDS[id];
  if (attributes && field) attributes[field] = value;
}
