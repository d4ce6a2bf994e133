/*
 * Shows the two bosses, the attempts left and the leaders in damage, and lets the player buy
 * attempts or call the guild together. On an update the counts are drawn at once from the cache,
 * and the bosses and leaders follow when the requested information has arrived. Network events
 * repeat the whole update or just the part they concern. Buying and calling check first whether
 * they are allowed, then ask the player, and send the request only after that.
 */
import { Cache } from '#core/cache/Cache';
import { ErrorCodeConfig } from '#core/config/ErrorCodeConfig';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { guildCopyTable } from '#core/tables/t_guild_copy';
import { Color } from '#core/values/Color';
import type { Refused } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { Network } from '#net/Network';
import { GuildPosition } from '#rules/guild/GuildPosition';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import { Toplist } from '#rules/ranks/Toplist';
import type { Main } from '#ui/fields/GuildCopy';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseModule } from '#ui/views/BaseModule';
import { usualQuestion, whyNotSold } from './buyAttempt';

const CALL = '发出集结后将会提醒所有联盟成员，且有1小时不可再发出集结(全联盟)，是否确定发出集结？';

/** The guild's bosses with the life they have left. */
export class GuildCopyView extends BaseModule<Main> {
  constructor() {
    super(ModuleType.GuildCopy, PackNameEnum.GuildCopy);
  }
  override initOptUI(): void {
    const { rankBtn, jijieBtn, addBtn, rank3Panel, guildCopyHeartList, guildCopygetList } = this.view;
    // Gives back a handler instead of opening anything itself: the ranking button opens the window
    // with its tabs, the panel of leaders opens it without them.
    const openRanks = (show: boolean) => () =>
      ViewManager.showView(ModuleType.GuildCopy, PanelType.GuildCopyRankRewardWindow, { show });
    this.loadBg('guildCopyBg.jpg');
    rankBtn.onClick(this, openRanks(true));
    rank3Panel.onClick(this, openRanks(false));
    jijieBtn.onClick(this, this.call);
    addBtn.onClick(this, this.buy);
    // Both reward lists come from the first row of the table and are filled once, since they don't
    // depend on the state of the fight.
    const [first] = guildCopyTable.all();
    guildCopyHeartList.data = RewardUtil.parseConsumeToItemDatas(first?.damageReward);
    guildCopygetList.data = RewardUtil.parseConsumeToItemDatas(first?.killReward);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.GuildCopyInfo, this, this.updateAll);
    this.addAutoNetEvent(NetEventName.SweepGuildCopy, this, this.updateAll);
    // This event and the next redraw from the cache without sending a request, unlike the two
    // above, which run the full update.
    this.addAutoNetEvent(NetEventName.CopyDataUpdate, this, this.showCounts);
    this.addAutoNetEvent(NetEventName.RefereshRankInfo, this, this.showStandings);
  }
  override updateAll(): void {
    this.showCounts();
    // The answer may come after the view has been closed, so it is only drawn while the view is on
    // show.
    GameProxy.guildCopy.getGuildCopyInfo(() => this.isShow && this.showStandings());
  }
  private showCounts(): void {
    const { enterCount, leftToBuy } = Cache.guildCopy;
    this.view.txt_buy.text = `${Lang.get('剩余购买次数：')}${leftToBuy}`;
    this.view.haveTimeTxt.text = HtmlUtil.color(String(enterCount), enterCount > 0 ? Color.Color_11 : Color.Color_16);
  }
  private showStandings(): void {
    const { bossItem1, bossItem2 } = this.view;
    // Rows and cells are paired by position: row 0 fills `bossItem1`, row 1 fills `bossItem2`, and
    // a third row would find no cell and be skipped.
    guildCopyTable.all().forEach((row, i) => [bossItem1, bossItem2][i]?.setData(row));
    this.view.rank3Panel.updateRanks(Toplist.Guild, Cache.guildCopy.hurtInfo?.ranks ?? []);
  }

  private buy(): void {
    const refusal = whyNotSold('今日购买次数已用完');
    // The fallback of 0 isn't offered to the player: without a price `whyNotSold` answers with the
    // sold-out text, and the question isn't asked.
    const price = MoneyUtil.getPriceText(Cache.guildCopy.price?.diamonds ?? 0);
    if (refusal) notices.roll(refusal);
    else ask(usualQuestion(price), () => GameProxy.guildCopy.buyGuildCopyNum());
  }
  private call(): void {
    // Positions are compared by size, so a senator and those with a higher number may call. A
    // player without a guild counts as position 0.
    if ((Cache.guild.myGuildInfo?.position ?? 0) < GuildPosition.Senator) {
      notices.roll(Lang.get('只有议会长，参议员可发出集结！'));
      return;
    }
    const cooling = Lang.get('冷却时间内不可发出集结，请耐心等待时间结束');
    // The error for calling too often is told as a plain rolling notice; other codes go to the
    // general error display, which is given the same text.
    const refused: Refused = (code, text) =>
      code === ErrorCodeConfig.getErrorId('TooFast')
        ? notices.roll(cooling)
        : Network.showErrorMsg(code, text, cooling);
    ask(Lang.get(CALL), () => GameProxy.guildCopy.guildCopyCall(() => notices.roll(Lang.get('发送成功')), refused));
  }
  protected override goBack(): void {
    ViewManager.showView(ModuleType.Guild);
  }
}
