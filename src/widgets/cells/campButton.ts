import { URLManager } from '#core/screens/URLManager';
import { campBonuses, FUSION } from '#rules/formation/campBonus';
import type { FormationBuffButton } from '#ui/fields/Common';

/** What the races of a line-up bring each other, in one button. */
export function showCampBonus(button: FormationBuffButton, phyles: readonly number[]): void {
  const active = campBonuses(phyles).filter(({ isActive }) => isActive);
  const fusion = active.find(({ phyle }) => phyle === FUSION);
  const [first, second] = active.sort((a, b) => b.count - a.count);
  button.c_phyle.selectedIndex = fusion ? 3 : Math.min(2, active.length);
  button.txt_num1.text = first ? String(first.count) : '0';
  button.txt_num2.text = second ? String(second.count) : '';
  button.loader_raceIconPhyle.url = first && !fusion ? URLManager.getCommonRes(`phyle_s_${first.phyle}`) : '';
}
