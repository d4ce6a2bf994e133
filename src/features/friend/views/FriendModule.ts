/*
 * Joins the four friend panels into one module with tabs. It holds no data: each panel reads the
 * friend cache itself.
 */
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { FriendModuleUI } from '#ui/fields/Friend';
import { BaseTabModule } from '#ui/views/BaseTabModule';
import { LayerManager } from '#ui/views/LayerManager';
import { FriendApplyPanel } from './FriendApplyPanel';
import { FriendBlackPanel } from './FriendBlackPanel';
import { FriendGetGiftPanel } from './FriendGetGiftPanel';
import { MyFriendPanel } from './MyFriendPanel';

export class FriendModule extends BaseTabModule<FriendModuleUI> {
  /**
   * Leads from a panel type to the view's name and the class that drives it. AddFriend is missing
   * here because it is a window of its own, registered among the views.
   */
  protected override className: BaseTabModule['className'] = {
    [PanelType.MyFriend]: ['MyFriendPanel', MyFriendPanel],
    [PanelType.FriendGetGift]: ['FriendGetGiftPanel', FriendGetGiftPanel],
    [PanelType.FriendApply]: ['FriendApplyPanel', FriendApplyPanel],
    [PanelType.FriendBlack]: ['FriendBlackPanel', FriendBlackPanel],
  };

  constructor() {
    super(ModuleType.Friend, PackNameEnum.Friend, 'FriendModuleUI', LayerManager.UI_Special2);
  }
}
