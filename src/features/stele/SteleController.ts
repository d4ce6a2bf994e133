/*
 * Takes the stele's messages from the server into the cache and announces them by events. The
 * cache is written before the event is raised, so listeners find the new state there. Two red dots
 * are registered along with the items, money and events that make them check again. Messages about
 * created and expired heroes go further: the first can open the window for received items, the
 * second removes the hero from the player's roles.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { NetEventName } from '#net/NetEventName';
import {
  CMD_AICHEMY_INFO,
  CMD_CREATE_HERO_DELETE,
  CMD_MIGIC_LIQUID_INFO,
  CMD_STELE_ATTRIBUTE,
  CMD_STELE_CREATE_INFO,
  CMD_STELE_SLOTS,
  CMD_STELE_SQUAD_INFO,
  type SSteleCreateInfo,
} from '#protocol/stele';
import type { SIntIntPair } from '#protocol/value';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { BagKey } from '#rules/items/BagKey';
import { ItemUtil } from '#rules/items/ItemUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { RedTip } from '#widgets/reddots/RedTip';
import { RedTipManager } from '#widgets/reddots/RedTipManager';
import { tellInTurn } from '#widgets/whenFree';

/** Wraps a check for a red dot: while the stele is locked, there is none. */
const judged = (judge: () => number) => (): number =>
  ModuleUtil.isModuleOpen(ModuleType.Stele, null, false) ? judge() : -1;

/** Keeps the stele in step with the server. */
export class SteleController extends BaseController {
  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override addListenerOnInit(): void {
    const { stele } = Cache;
    const { SteleMatrixPanel } = PanelType;
    const { SteleUpLevel } = RedTip;
    // A check is repeated on the changes subscribed for it. If a check comes to depend on
    // something else, that has to be subscribed here too, or the dot goes stale.
    RedTipManager.instance
      .regCheckHandler(
        SteleMatrixPanel,
        stele,
        judged(() => stele.checkMatrixRedTip()),
      )
      .subscribeItemUpdate(SteleMatrixPanel, BagKey.items, ItemUtil, ItemUtil.isSteleUnlock)
      .subscribeEventUpdate(SteleMatrixPanel, [NetEventName.SteleSlotUpdate, NetEventName.SteleHerosUpdate])
      .regCheckHandler(
        SteleUpLevel,
        stele,
        judged(() => stele.checkUpLevelRedTip()),
      )
      .subscribeItemUpdate(SteleUpLevel, BagKey.items, ItemUtil, ItemUtil.isSteleUpLevel)
      .subscribeMoneyUpdate(SteleUpLevel, [MoneyId.coin])
      .subscribeEventUpdate(SteleUpLevel, [NetEventName.SteleAttrUpdate]);
  }
  override initServer(): void {
    const { stele } = Cache;
    this.addQueryMsg(CMD_STELE_SQUAD_INFO, (info) => {
      stele.squadInfo = info;
      Dispatcher.event(NetEventName.SteleHerosUpdate);
    });
    this.addQueryMsg(CMD_STELE_ATTRIBUTE, (info) => {
      stele.steleAttr = info;
      Dispatcher.event(NetEventName.SteleAttrUpdate);
    });
    this.addQueryMsg(CMD_MIGIC_LIQUID_INFO, (info) => {
      stele.magicInfo = info;
      // The alchemy part also arrives in a message of its own, which replaces only this field.
      // Later on, magicInfo.aichemy can therefore be older than aichemyInfo.
      stele.aichemyInfo = info.aichemy;
      Dispatcher.event(NetEventName.SteleMagicInfoUpdate);
    });
    this.addQueryMsg(CMD_AICHEMY_INFO, (info) => {
      stele.aichemyInfo = info;
      Dispatcher.event(NetEventName.SteleAichemyInfoUpdate);
    });
    this.addQueryMsg(CMD_STELE_SLOTS, (info) => {
      stele.slotInfo = info;
      Dispatcher.event(NetEventName.SteleSlotUpdate);
    });
    this.addQueryMsg(CMD_STELE_CREATE_INFO, this.onCreated);
    this.addMsg(CMD_CREATE_HERO_DELETE, this.onLeft);
  }

  /** Shows newly created heroes; those in the first message after the login aren't new. */
  private onCreated(info: SSteleCreateInfo): void {
    // Must be read before hear stores the new info, or there would be nothing to compare with.
    const before = Cache.stele.createInfo?.createHero;
    Cache.stele.hear('createInfo', info, NetEventName.SteleCreateInfoUpdate);
    // Integer keys are listed in ascending order, so of several new heroes the one with the
    // highest id is found. With 5 and 8 known and 5, 8, 12 and 15 arriving, that is 15. Without
    // earlier info nothing is found.
    const come = Object.keys(info.createHero).findLast((roleId) => before && !(roleId in before));
    const role = Cache.player.getRole(Number(come ?? 0));
    // The window stays closed unless the player's roles already contain the new hero.
    if (role) ViewManager.showView(ModuleType.Pack, PanelType.PackGetItemsWindow, [role]);
  }
  private onLeft(gone: SIntIntPair | null): void {
    if (!gone) return;
    // The pair's first number is the hero's id in the configuration and gives the name; the second
    // is the role's id and serves for the removal.
    tellInTurn(Lang.get('您的英雄{0}已过期(限时)', HeroConfig.getById(gone.first)?.name));
    Cache.player.deleteRoles([gone.second]);
    // a later hero may get his number
    delete Cache.stele.createInfo?.createHero[gone.second];
    // Comes last, so listeners find him gone from the roles and the create info.
    Dispatcher.event(LocalEventName.PlayerHerosUpdated);
  }
}
