import type { SFightAttribute } from '#protocol/cards';
import { AttrUtil } from '#rules/heroes/AttrUtil';

/** Only attributes up to this number change in battles. */
const CHANGING = 20;

/** Battles name attributes by number. */
export function updateAttr(attributes: SFightAttribute | undefined, id: number, value: number): void {
  const field = id < CHANGING ? AttrUtil.attrMap[id] : undefined;
  if (attributes && field) attributes[field] = value;
}
