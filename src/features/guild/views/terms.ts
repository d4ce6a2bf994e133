import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { readTexts } from '#core/config/lists';
import { Filter } from '#core/values/Filter';
import type { GComboBox } from '#engine/interface/GComboBox';
import { LONGEST_TEXT, SHORTEST_NAME } from '#rules/guild/guildText';

const AGREES = ['无需验证', '仅议会长验证', '议会长或参议员验证'];

/** Fills the boxes for who approves applications and for the lowest level. */
export function offerTerms(approval: GComboBox, level: GComboBox): void {
  approval.items = AGREES.map((text) => Lang.get(text));
  approval.values = AGREES.map((_, type) => String(type));
  level.values = readTexts(ConstConfig.getList('GuildCreateCost'));
  level.items = level.values.map((each) => each + Lang.get('级'));
}

const isMasked = (text: string): boolean => Filter.ins.filter(text, '*', false).includes('*');
/** The reason why a name can't be used, or an empty text. */
export function nameRefusal(name: string, what: string): string {
  if (name.length < SHORTEST_NAME) return Lang.get(`${what}至少两个字`);
  return isMasked(name) ? Lang.get(`${what}含有非法字符`) : '';
}
/** The reason why a text can't be used. Digits that were masked during typing aren't counted as offensive. */
export function textRefusal(text: string, what: string): string {
  if (text.length > LONGEST_TEXT) return Lang.get(`${what}最多三十个字`);
  return isMasked(text) && Filter.ins.filter(text, '*', false) !== text ? Lang.get(`${what}含有非法字符`) : '';
}
