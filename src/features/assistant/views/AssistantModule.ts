/*
 * Shows the page of companions, from which the task, the gift and the window of a single companion
 * are opened. The cache's curType links the parts: a click in the list sets it, the window reads
 * it, and the change button acts on it. Each push of companion data runs updateAll again, which
 * rebuilds the list and restores the selection.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { GIFTS_A_DAY, REWARDED } from '#rules/player/assistants';
import type { Main as Fields, AssistantItem as ItemFields } from '#ui/fields/Assistant';
import { redDots } from '#ui/hooks/redDots';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { pictureOf, rowOf } from './pictures';

/** A companion, joined or not yet. */
export class AssistantItem extends ListRenderer<number, ItemFields> {
  override setData(type: number, index = 0): void {
    super.setData(type);
    const { c1, c_use, tName, tUnlock, imgBg } = this.view;
    const { assistant } = Cache;
    const level = assistant.getLvBy(type);
    // This is 100 for a companion who has joined, so the white text and the coloured picture below
    // cover joined ones without asking for the level again.
    const intimacy = assistant.getAssistantIntimacy(type);
    const color = intimacy === 100 ? '#FFFFFF' : '#CCCCCC';
    c1.selectedIndex = index % 2;
    c_use.selectedPage = type === assistant.curFight ? 'inUse' : 'notInUse';
    tName.text = rowOf(type)?.name ?? '';
    // A companion at level 3 shows that level; one at level 0 with 40 of 100 experience shows
    // "40%".
    tUnlock.text = level ? Lang.get('{0}级', level) : `${intimacy}%`;
    tName.color = color;
    tUnlock.color = color;
    imgBg.url = pictureOf(type, 'pic1');
    imgBg.grayed = intimacy < 100;
  }
}

/** All companions, the present task and the gift of the day. */
export class AssistantModule extends BaseModule<Fields> {
  constructor() {
    super(ModuleType.Assistant, PackNameEnum.Assistant);
  }
  override initOptUI(): void {
    const { fList, btnTask, btnReward, btnChange } = this.view;
    this.loadBg('bg2.jpg');
    fList.on('clickItem', this, () => {
      // Set before the window opens, because its updateAll picks the companion from curType.
      Cache.assistant.curType = fList.selectedData as number;
      ViewManager.showView(ModuleType.Assistant, PanelType.AssistantUpWindow);
    });
    btnTask.onClick(this, this.openTask);
    btnReward.onClick(this, this.openGift);
    btnChange.onClick(this, () => {
      const { assistant } = Cache;
      // Level 0 means not joined yet: such a companion can't be put to use, and no request is
      // sent.
      if (assistant.getLvBy(assistant.curType)) GameProxy.assistant.changeAssistant(assistant.curType);
      else notices.roll(Lang.get('助手未激活'));
    });
    redDots.attach(ModuleType.Assistant, btnTask);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.AssistantSysInfo, this, this.updateAll);
  }
  override updateAll(): void {
    const { assistant } = Cache;
    const types = assistant.getAssistantTypes();
    this.view.fList.data = types;
    this.view.fList.setSelectedIndex(types.indexOf(assistant.curType));
  }
  /**
   * A task has to be due and not yet rewarded. Due comes first, since without a task the state
   * says nothing of use to the player.
   */
  private openTask(): void {
    const { assistant } = Cache;
    if (!assistant.isTaskDue) notices.roll(Lang.get('还未获得任务'));
    else if (assistant.taskState === REWARDED) notices.roll(Lang.get('请等待下一次任务刷新'));
    else ViewManager.showView(ModuleType.Assistant, PanelType.AssistantTaskWindow);
  }
  /**
   * Without a gift id no companion has joined yet. A missing count is taken as no gift claimed, so
   * that the comparison holds before the first push.
   */
  private openGift(): void {
    const { rewardId, curRewardState = 0 } = Cache.assistant;
    if (!rewardId) notices.roll(Lang.get('每日奖励尚未激活'));
    else if (curRewardState >= GIFTS_A_DAY) notices.roll(Lang.get('今日奖励已领取两次了'));
    else ViewManager.showView(ModuleType.Assistant, PanelType.AssistantRewardWindow);
  }
  override onHide(): void {
    // The window was opened from this page but is a view of its own, so leaving the page has to
    // hide it too.
    ViewManager.hideView(ModuleType.Assistant, PanelType.AssistantUpWindow);
    super.onHide();
  }
}
