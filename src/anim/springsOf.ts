import { playeruiBonesEntries } from '#core/tables/c_playerui_bones';
import { AnimatorBone } from './AnimatorBone';

/** The hair, cape and tail of a model that swing in close views. */
export function springsOf(model: string): AnimatorBone | undefined {
  const entry = playeruiBonesEntries.get(model);
  if (!entry) return undefined;
  const springs = new AnimatorBone();
  springs.SetupParticles(entry.bones, entry.damping / 10_000, entry.elasticity / 10_000);
  return springs;
}
