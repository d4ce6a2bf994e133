import { RandomName } from '#core/values/RandomName';
import { faultOf } from '#rules/player/roleName';
import { Refusal } from '../family';

/** Refuses names and figures that no page would send, since all others see them. */
export function checkName(name: string, sex: number): void {
  if (faultOf(name)) throw new Refusal('PlayerNameIllegal');
  if (sex !== RandomName.Man && sex !== RandomName.Woman) throw new Refusal('BadParameter');
}
