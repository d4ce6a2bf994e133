import { URLManager } from '#core/screens/URLManager';
import { FormationPhyleAttrInfo, FUSION } from '#rules/formation/FormationPhyleAttrInfo';
import type { FormationBuffButton } from '#ui/fields/Common';

/** By race; the last is for all of them together. */
const GLOWS = ['', 'UI_xzbg_lan', 'UI_xzbg_lv', 'UI_xzbg_hong', 'UI_xzbg', 'UI_xzbg_zi', 'UI_xzbg_lv'];

/** Shows the race bonuses of a line-up on a button. Returns the glow that fits, if any. */
export function showCampBonus(button: FormationBuffButton, phyles: readonly number[]): string {
  const active = FormationPhyleAttrInfo.of(phyles).filter(({ isActivate }) => isActivate);
  const isFusion = active.some(({ phyle }) => phyle === FUSION);
  const [first, second] = active;
  const strongest = second && second.activateCount >= first!.activateCount ? second : first;
  button.c_phyle.selectedIndex = isFusion ? 3 : Math.min(2, active.length);
  button.txt_num1.text = first ? String(first.activateCount) : '0';
  button.txt_num2.text = second ? String(second.activateCount) : '';
  const icon = isFusion ? 0 : (strongest?.phyle ?? 0);
  button.loader_raceIconPhyle.url = URLManager.getCommonRes(`phyle_${icon}`);
  return GLOWS[strongest?.phyle ?? 0]!;
}
