import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import type { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import { ActiveTemplateUtil } from './activities/ActiveTemplateUtil';
import type { ActivityType } from './activities/ActivityType';

/**
 * What must be so for a screen, tab or window to be open, beside the table of rules: an activity runs, or a condition
 * holds, which may say why it doesn't. A tab of two screens learns which of them asks.
 */
export type Gate = ActivityType | ((screen: ModuleType | null) => boolean | string);

const gates = new Map<string, Gate>();

export function offerGates(offered: Partial<Record<keyof typeof ModuleType | keyof typeof PanelType, Gate>>): void {
  for (const [name, gate] of Object.entries(offered)) gates.set(name, gate);
}
export function isGateOpen(name: string | undefined, screen: ModuleType | null, tells = false): boolean {
  const gate = gates.get(name ?? '') ?? (() => true);
  const answer = typeof gate === 'function' ? gate(screen) : ActiveTemplateUtil.isOpenActiveTemplate(gate);
  if (tells && answer !== true) notices.roll(answer || Lang.get('功能未开启'));
  return answer === true;
}
