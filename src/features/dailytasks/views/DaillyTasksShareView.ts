/*
 * Opens a small menu of chat channels at a given spot and posts a message about one mission to the
 * channel pressed. The window pairs each channel with the mission, so a cell has all it needs to
 * send by itself. After sending, the cell closes the window.
 */
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { MissionRow } from '#core/tables/t_mission';
import { ChatChannel, ChatUtils } from '#rules/chat/ChatUtils';
import type { DailyTasksShareCell as CellFields, DaillyTasksShareView as Fields } from '#ui/fields/DailyTasks';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { type Opens, ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';

interface Share {
  chanel: number;
  cfg: MissionRow;
}
/**
 * A Map keeps its insertion order, so this is also the order of the menu. The cell looks names up
 * without a fallback, so each channel offered needs its entry here.
 */
const CHANNELS = new Map<number, string>([
  [ChatChannel.World, '世界'],
  [ChatChannel.Guild, '联盟'],
  [ChatChannel.CrossServer, '跨服'],
]);

export class DailyTasksShareCell extends ListRenderer<Share, CellFields> {
  override initOptUI(): void {
    this.view.btn_channel.onClick(this, this.send);
  }
  override setData(share: Share): void {
    super.setData(share);
    this.view.btn_channel.title = Lang.get('分享到') + Lang.get(CHANNELS.get(share.chanel)!) + Lang.get('频道');
  }
  private send(): void {
    const { chanel, cfg } = this.getData()!;
    ChatUtils.sendMsg(chanel, Lang.get('太开心了,终于完成了{0}历练', cfg.text));
    ViewManager.hideView(ModuleType.DailyTasks, PanelType.DaillyTasksShareView);
  }
}

/** A menu of chat channels in which a finished task can be shared. */
export class DaillyTasksShareView extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.DailyTasks, 'DaillyTasksShareView');
    // The position comes with the data in updateAll, so the window must not centre itself.
    this.isCenter = false;
    this.isAnimateShow = false;
    this.modalAlpha = 0;
  }
  /**
   * Gives the rectangle of the menu alone, not of the whole window, with its corner turned from
   * the view's coordinates into global ones.
   */
  override getViewBound(): { x: number; y: number; width: number; height: number } {
    const { x, y, width, height } = this.view.group_menuContent;
    return { ...this.view.localToGlobal(x, y), width, height };
  }
  override updateAll({ cfg, x, y }: Opens[PanelType.DaillyTasksShareView]): void {
    this.view.group_menuContent.setXY(x, y);
    this.view.shareList.data = [...CHANNELS.keys()].map((chanel): Share => ({ chanel, cfg }));
  }
}
