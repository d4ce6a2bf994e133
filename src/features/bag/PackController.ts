/*
 * Connects the bag screen with server messages, red dots and requests to use an item.
 * Initialisation hands the messages to PackMsgHandler and registers the checks behind the red
 * dots; once the screen is shown, two events redraw its current page. A request to use an item
 * arrives as a local event and runs through a chain of tests, which ends in a window, a notice, a
 * request to the server, a jump to another screen, or useProp.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { ItemConfig } from '#rules/items/ItemConfig';
import type { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { RedTipManager } from '#widgets/reddots/RedTipManager';
import { PackMsgHandler } from './PackMsgHandler';
import { useProp } from './useProp';
import { PackModule } from './views/PackModule';

const ITEMS = 1;
/**
 * Milliseconds between the start of a rune's animation and the request that decomposes it.
 */
const FALLS_APART = 500;

/** The bag: keeps it in step with the server, and carries out the use of an item by its kind. */
export class PackController extends BaseController {
  override initView(): PackModule {
    return new PackModule();
  }
  override initServer(): void {
    // The handler registers its listeners in the constructor, and those keep it alive, so no
    // reference is stored here.
    new PackMsgHandler(this);
  }
  override addListenerOnInit(): void {
    const { itemPack } = Cache.pack;
    Dispatcher.on(LocalEventName.PackUseItem, this, this.onPackUseItem);
    Dispatcher.on(LocalEventName.RuneNotiCompose, this, this.onRuneCompose);
    RedTipManager.instance
      .subscribeItemUpdate(PanelType.PackDebris, ITEMS, ItemUtil, ItemUtil.isDebris)
      .regCheckHandler(PanelType.PackDebris, itemPack, itemPack.checkCompositeRedTip)
      .subscribeItemUpdate(PanelType.PackProp, ITEMS, ItemUtil, ItemUtil.isProp)
      .subscribeEventUpdate(PanelType.PackProp, [LocalEventName.PlayerZoneActiveDressShowSuccess])
      .regCheckHandler(PanelType.PackProp, itemPack, itemPack.checkUseRedTip);
  }

  override addListenerOnShow(): void {
    const update = (): void => (this.view as PackModule).updatePack();
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, update);
    // another title of the same name is of no use any more
    this.addAutoLocalEvent(LocalEventName.PlayerZoneActiveDressShowSuccess, this, update);
  }

  /**
   * The request is sent in either case: after the animation if playRuneGone started one, at once
   * if there is no view or another page is in front.
   */
  private onRuneCompose(uid: number): void {
    const send = (): void => GameProxy.rune.decomposeRune([uid]);
    if ((this.view as PackModule | null)?.playRuneGone(uid)) timer.once(FALLS_APART, {}, send);
    else send();
  }
  /**
   * An item that meets several of the tests is handled by the first, so their order is part of the
   * rules. A call without an item does nothing.
   */
  private onPackUseItem(item?: ItemData, count = 1): void {
    if (!item) return;
    const ask = (panel: PanelType): void => ViewManager.showView(ModuleType.Pack, panel, { item });
    if (ItemUtil.isOptionanal(item)) ask(PanelType.PackOptionalGiftWindow);
    else if (Cache.pack.itemPack.isKept(item)) notices.roll(Lang.get('已经拥有{0}，多的可以出售', item.name));
    else if (ItemUtil.isDressShow(item)) GameProxy.playerZone.activeDressShow(item.effect);
    else if (ItemUtil.isDebris(item)) {
      // With an effectEx of 30, 60 pieces give 2 and open the window; 30 pieces give 1 and are
      // used without it, if checkAndShowBagExtend agrees.
      if (item.itemAmount / item.effectEx > 1) ask(PanelType.PackCompoundWindow);
      else if (HeroUtil.checkAndShowBagExtend(1)) GameProxy.pack.use(item.bagType, item.uid, count);
    } else if (ItemUtil.isJumpUseItem(item)) {
      const jump = ItemConfig.getItemJumpByItemId(item.id);
      if (jump) ModuleUtil.gotoByGetId(jump.getId);
    } else if (ItemUtil.canBatchUse(item)) ask(PanelType.PackUseWindow);
    else useProp(item, 1);
  }
}
