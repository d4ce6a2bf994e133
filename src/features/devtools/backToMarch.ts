import { FightLogic } from '#battle/FightLogic';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { timer } from '#engine/stage/Timer';
import { ViewManager } from '#ui/ViewManager';

const back = (): void => {
  if (!ViewManager.isOpenOneIndexView() && !FightLogic.ins.fight) Dispatcher.raise(LocalEventName.EnterHandUp, true);
};
/**
 * After a tool that used the whole scene has closed, the party marches on, unless another screen has opened meanwhile.
 */
export const backToMarch = (): void => timer.frameOnce(2, back, back);
