import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';

/** Tells that a feature doesn't exist in this build: players in friendly words, developers by its name. */
export function tellAbsent(module?: ModuleType | null, panel?: PanelType | null): void {
  notices.roll(Lang.get('功能未开启'));
  if (Framework.isDebug) console.info(`no family offers ${ModuleType[module!] ?? ''} ${panel ? PanelType[panel] : ''}`);
}
