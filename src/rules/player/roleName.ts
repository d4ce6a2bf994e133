import { ConstConfig } from '#core/config/ConstConfig';
import { Filter } from '#core/values/Filter';

/** What is wrong with a player's name, if anything. */
export function faultOf(name: string): 'length' | 'signs' | undefined {
  const isShort = name.length < ConstConfig.getValue('PlayerNameLimit');
  if (isShort || name.length > ConstConfig.getValue2('PlayerNameLimit') || name.includes(' ')) return 'length';
  return Filter.ins.isClean(name) ? undefined : 'signs';
}
