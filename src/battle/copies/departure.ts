import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { timer } from '#engine/stage/Timer';
import { whenAnswered } from '#net/calls';
import { BaseController } from '#ui/controllers/BaseController';
import { type ViewKey, ViewManager } from '#ui/ViewManager';
import { BaseGUIView } from '#ui/views/BaseGUIView';
import { LayerManager } from '#ui/views/LayerManager';

/** Milliseconds between two looks. A battle that is there at the second one needs no sign. */
const LOOK = 200;

/** The picture of a map hides the screen. */
const isMapLoading = (): boolean => LayerManager.Loading.numChildren > 0;

/** The party that the player has sent last, until its battle is on the screen. */
let sent: { copyType: number; from?: ViewKey; isAnswered: boolean } | undefined;

/** Sends the party; `save` asks for all that comes before the map. */
export function sendParty(copyType: number, save: () => void): void {
  const own = { copyType, from: ViewManager.ground, isAnswered: false };
  sent = own;
  whenAnswered(save, () => {
    own.isAnswered = true;
  });
}
/** Whether the party for such a battle was sent, and needn't be asked for again. */
export const isSent = (copyType?: number): boolean =>
  !!sent && sent.copyType === copyType && (!sent.isAnswered || isMapLoading());

/** Says that a battle is coming, where no map has to be loaded that would say so. It leaves the player free to go. */
class DepartureView extends BaseGUIView {
  constructor() {
    super(LayerManager.UI_Tips);
    this.packageName = PackNameEnum.Loading;
    this.viewName = 'Departure';
    this.isCenter = true;
    this.touchable = false;
  }
}

export class DepartureController extends BaseController {
  private readonly sign = new DepartureView();
  private wasComing = false;

  override addListenerOnInit(): void {
    timer.loop(LOOK, this, this.look);
    Dispatcher.on(LocalEventName.EnterCopy, this, () => {
      sent = undefined;
    });
  }
  private look(): void {
    const isLeaving = !!sent && !sent.isAnswered && sent.from === ViewManager.ground;
    const isArriving = Cache.copy.copyId > 0 && !ViewManager.isShow(ModuleType.Copy);
    const isComing = (isLeaving || isArriving) && !isMapLoading();
    const { sign, wasComing } = this;
    this.wasComing = isComing;
    if (isComing && wasComing && !sign.isNeedShow) sign.show();
    if (!isComing && sign.isNeedShow) sign.hide();
  }
}
