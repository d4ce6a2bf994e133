/*
 * Leads the player through the present task on one window with three pages: dialogue, items to
 * hand in, and reward. updateAll picks the page from the task's state and kind, and runs again
 * with each push. A talk moves on from node to node through say until an answer ends it; complete
 * then shows the reward and reports the task. The page shown decides what the button sends.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { type AssistantMissionRow, assistantMissionTable } from '#core/tables/t_assistant_mission';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import { AssistantTaskType, DONE, Operate, REWARDED } from '#rules/player/assistants';
import type { AssistantTask as Fields, AssistantItemName as ItemFields } from '#ui/fields/Assistant';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { AssistantChatData } from '../dialogue';

export class AssistantItemName extends ListRenderer<ItemData, ItemFields> {
  override setData(item: ItemData): void {
    super.setData(item);
    if (!item) return;
    this.view.baseItem.itemData = item;
    this.view.tName.text = item.name;
  }
}
/** A possible answer. */
export class AssistantTaskItem extends ListRenderer<string> {
  override setData(answer: string): void {
    super.setData(answer);
    this.title = answer ?? '';
  }
}

/** The present task: claim a gift, answer a dialogue or hand items in. Finishing it brings the reward. */
export class AssistantTaskWindow extends BaseWindow<Fields> {
  /**
   * The task on show. updateAll sets it before anything else reads it, which is why the other
   * methods take it as given.
   */
  private row?: AssistantMissionRow;
  /**
   * The node whose answers are in the list; selectIndex has to be asked on this one, as its
   * indexes match the list.
   */
  private talk?: AssistantChatData;

  constructor() {
    super(PackNameEnum.Assistant, 'AssistantTask');
  }
  override initOptUI(): void {
    const { chatList, btn } = this.view;
    this.loadBg('bgTask.png');
    chatList.on('clickItem', this, () => {
      // A node carries the talk on. Anything else ends it, and the number of the ending isn't
      // passed on.
      const next = this.talk?.selectIndex(chatList.selectedIndex);
      if (next instanceof AssistantChatData) this.say(next);
      else this.complete();
    });
    btn.onClick(this, this.press);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.AssistantSysInfo, this, this.updateAll);
  }
  private get isDone(): boolean {
    return Cache.assistant.taskState === DONE;
  }
  override updateAll(): void {
    const { assistant } = Cache;
    const row = assistantMissionTable.get(assistant.taskId ?? 0);
    // No row means no task to show, so an open window closes.
    if (!row) {
      if (this.isShow) this.close();
      return;
    }
    this.row = row;
    this.view.task_name.text = row.name;
    // The state comes before the kind: a finished talk or delivery goes straight to its reward
    // instead of starting over.
    if (this.isDone) this.showGoods(row.rewards, 'reward');
    else if (row.kind === AssistantTaskType.Chat) this.say(AssistantChatData.parseChat(row.dialogue));
    else if (row.kind === AssistantTaskType.Commit) this.showGoods(row.items, 'hand');
    else this.complete();
  }
  private say(talk: AssistantChatData): void {
    this.talk = talk;
    this.view.c1.selectedPage = 'dialogue';
    this.view.tChat.text = talk.line;
    this.view.chatList.data = talk.getChats();
  }
  /**
   * Takes a reward or a cost in the table's text form. Both pages share the description and the
   * item list.
   */
  private showGoods(goods: string, page: 'reward' | 'hand'): void {
    this.view.c1.selectedPage = page;
    this.view.tChat.text = this.row!.desc;
    this.view.itemList.data = RewardUtil.parseConsumeToItemDatas(goods);
  }
  private complete(): void {
    // The reward is shown without waiting for the answer; when the push reports the task as done,
    // updateAll comes to the same page.
    this.showGoods(this.row!.rewards, 'reward');
    GameProxy.assistant.completeTask(this.row!.id, Operate.Complete);
  }
  private press(): void {
    const { id } = this.row!;
    // Checked first, so that a reward already claimed isn't asked for again.
    if (Cache.assistant.taskState === REWARDED) notices.roll(Lang.get('当前任务已领取奖励,请等待下一个任务刷新'));
    else if (this.view.c1.selectedPage === 'reward') {
      // On the reward page the button claims and closes. Otherwise it hands the items in and stays
      // open, and the push then brings the reward page.
      GameProxy.assistant.completeTask(id, Operate.Claim);
      this.close();
    } else GameProxy.assistant.completeTask(id, Operate.Complete, true);
  }
}
