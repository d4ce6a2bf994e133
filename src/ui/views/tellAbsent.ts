import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';

/** A feature that this build doesn't have: the player is told kindly, a developer by name. */
export function tellAbsent(module?: ModuleType | null, panel?: PanelType | null): void {
  notices.roll(Lang.get('功能未开启'));
  if (Framework.isDebug) console.info(`no family offers ${ModuleType[module!] ?? ''} ${panel ? PanelType[panel] : ''}`);
}
