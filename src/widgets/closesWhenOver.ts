import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { timer } from '#engine/stage/Timer';
import { NetEventName } from '#net/NetEventName';
import { ViewManager } from '#ui/ViewManager';
import type { BaseGUIView } from '#ui/views/BaseGUIView';
import { ModuleUtil } from '#ui/views/ModuleUtil';

/** Closes an open screen when its activity ends, and says so: whatever it still offered would be refused. */
export function closesWhenOver(screen: BaseGUIView): void {
  const module = screen.moduleType!;
  let isOver = false;
  const look = (): void => {
    if (isOver || ModuleUtil.isModuleOpen(module, null, false)) return;
    isOver = true;
    notices.roll(Lang.get('该活动已结束！'));
    // it may still be opening
    timer.callLater(screen, () => ViewManager.hideView(module));
  };
  // the first week ends with the day
  screen.addAutoNetEvent(NetEventName.DelActivity, screen, look);
  screen.addAutoLocalEvent(LocalEventName.DateUpdate, screen, look);
}
