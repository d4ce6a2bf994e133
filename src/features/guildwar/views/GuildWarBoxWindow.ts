/*
 * Shows the reward boxes once the war is settled and lets the player open one. updateAll asks the
 * server for the kind, the number and the opened boxes and builds the rows from the answer. A
 * click leads to open, which either explains why not or requests the reward and then loads
 * everything anew.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SGuildBattleTreasure } from '#protocol/guildbattle';
import { ItemData } from '#rules/items/ItemData';
import type { GuildWarBoxWindow as Fields, GuildWarBoxItem as ItemFields } from '#ui/fields/GuildWar';
import { ListAnimation } from '#ui/parts/GList';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { openHelp } from '#ui/views/help';
import { GOLD, GuildWarStatus, isOwnBox } from '../GuildWarCache';

/**
 * One row of the list. The number starts at 1 and is what the server is asked for; `opened` is
 * missing while the box is closed.
 */
interface Box {
  number: number;
  isGold: boolean;
  opened?: SGuildBattleTreasure;
}
export class GuildWarBoxItem extends ListRenderer<Box, ItemFields> {
  override setData(box: Box): void {
    super.setData(box);
    const { c_status, c_kind, txt_name, baseItem } = this.view;
    c_kind.selectedPage = box.isGold ? 'gold' : 'bronze';
    c_status.selectedPage = box.opened ? 'opened' : 'closed';
    txt_name.text = box.opened?.name ?? '';
    // The rewards map item ids to amounts, and one item is shown. Object keys are strings, hence
    // Number: { 501411: 1 } becomes item 501411 with amount 1.
    const [first] = Object.entries(box.opened?.rewards ?? {});
    if (first) baseItem.itemData = new ItemData(Number(first[0]), first[1]);
  }
}

/** After the war each player who fought may open a box. */
export class GuildWarBoxWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.GuildWar, 'GuildWarBoxWindow');
  }
  override initOptUI(): void {
    const { list_item, btn_desc } = this.view;
    list_item.animateType = ListAnimation.FadeIn;
    list_item.on('clickItem', this, () => this.open(list_item.selectedData as Box));
    btn_desc.onClick(this, () => openHelp(ModuleType.GuildWar, PanelType.GuildWarBoxWindow));
  }
  override updateAll(): void {
    const { view } = this;
    const isOver = Cache.guildWar.status === GuildWarStatus.Reward;
    view.c_reward.selectedPage = isOver ? 'boxes' : 'none';
    if (!isOver) return;
    view.timerText.start(Cache.guildWar.rewardLefttime, '请在', '内领取宝箱');
    GameProxy.guildWar.getTreasureInfo((kind, count, opened) => {
      // The answer may come after the window was closed, and then there is nothing to fill.
      if (!this.isShow) return;
      const isGold = kind === GOLD;
      view.titleLabel.text = Lang.get(isGold ? '联盟竞赛荣耀黄金宝箱' : '联盟竞赛荣耀青铜宝箱');
      // A count of 3 with only box 2 opened gives the numbers 1, 2, 3, where just the second has
      // `opened`.
      view.list_item.data = Array.from({ length: count }, (_, i) => ({ number: i + 1, isGold, opened: opened[i + 1] }));
      view.list_item.doAnimateShow();
    });
  }
  /**
   * Judges by the rows of the last answer, so it is up to date only after updateAll has been
   * answered.
   */
  private get hasOwn(): boolean {
    const boxes = this.view.list_item.data as Box[];
    return boxes.some(({ opened }) => isOwnBox(opened));
  }
  /**
   * An opened box gives two different messages: whoever has none yet is sent to another box, and
   * whoever has one is told so, whichever opened box he clicks.
   */
  private open({ number, opened }: Box): void {
    if (!Cache.guildWar.battleStatus?.isActiveMember) notices.roll(Lang.get('您没有参与联盟竞赛'));
    else if (opened && !this.hasOwn)
      notices.roll(Lang.get('这个宝箱已被{0}打开，请选择别的宝箱', HtmlUtil.toHtml(opened.name)));
    else if (opened) notices.roll(Lang.get('你已经领取了奖励'));
    else
      GameProxy.guildWar.getTreasureReward(number, () => {
        // Fetches the boxes again, so that the name and the reward in the row come from the
        // server.
        this.updateAll();
        // the hall below calls to the boxes
        Dispatcher.event(NetEventName.GuildBattleUpdate);
      });
  }
}
