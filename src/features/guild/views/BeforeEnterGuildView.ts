/*
 * Lets a player without a guild browse the guilds, search for one by name or found a new one.
 * Requests go out through GameProxy.guild and the answers return as events, which fill the two
 * lists. The page controller c_state drives the set-up: its change runs showPage, which either
 * asks for the lists or empties the inputs. Rows take the state of their button from the
 * applications in Cache.guild and are told to redraw it when those arrive.
 */
import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { Color } from '#core/values/Color';
import { Filter } from '#core/values/Filter';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SGuildInfo } from '#protocol/guild';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import type { GuildCell as CellFields, BeforeEnterGuildViewUI as Fields } from '#ui/fields/Guild';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';
import { filterCountNum } from '#widgets/chat/markup';
import { nameRefusal, offerTerms, textRefusal } from './terms';

/**
 * The keys are page names of c_state; showPage looks its title up by them.
 */
const TITLES: Record<string, string> = { list: '联盟列表', creation: '创建联盟', search: '查找联盟' };

/** A guild in the list. */
export class GuildCell extends ListRenderer<SGuildInfo, CellFields> {
  override initOptUI(): void {
    this.view.applyBtn.onClick(this, () => {
      const { guildId, joinLevel } = this.getData()!;
      // The level needed is inclusive: with joinLevel 30 a player of level 30 may apply, while one
      // of 29 gets the notice and no request is sent.
      if (Cache.role.level < joinLevel) notices.roll(Lang.get('等级不足'));
      else GameProxy.guild.applyGuild(guildId);
    });
  }
  override setData(guild: SGuildInfo): void {
    super.setData(guild);
    // A row may be given no data; it then keeps its old texts.
    if (!guild) return;
    const { view } = this;
    const { curMemberNum, maxMemberNum, joinLevel } = guild;
    // 29/30 is green and 30/30 red; the level below is red while the player falls short of it.
    const members = HtmlUtil.color(
      `${curMemberNum}/${maxMemberNum}`,
      curMemberNum < maxMemberNum ? Color.Green : Color.Red,
    );
    const level = HtmlUtil.color(joinLevel + Lang.get('级'), Cache.role.level < joinLevel ? Color.Red : Color.Green);
    view.txt_guildName.text = guild.guildName;
    view.presidentNameTxt.setVar('name', guild.leaderName);
    view.lvTxt.setVar('lv', guild.guildLevel);
    view.memNumLimitText.text = Lang.get('人数：') + members;
    view.lvLimitText.text = Lang.get('需要达到') + level;
    this.showApplied();
  }
  /**
   * Also called by its name, as a string, from the window, so a rename must be made there too. A
   * pending application goes before a full guild in the title: whoever has applied to a guild that
   * is now 30/30 still reads that they are waiting.
   */
  showApplied(): void {
    const guild = this.getData();
    if (!guild) return;
    const { applyBtn } = this.view;
    const isAsked = Cache.guild.isHasApply(guild.guildId);
    const isFull = guild.curMemberNum >= guild.maxMemberNum;
    applyBtn.enabled = !isAsked && !isFull;
    applyBtn.title = Lang.get(isAsked ? '等待通过' : isFull ? '已满人' : '申请加入');
  }
}

/** For players without a guild: the list of guilds, a search, and founding a new one. */
export class BeforeEnterGuildView extends BaseWindow<Fields> {
  /**
   * The list as it last came, unfiltered; the filter works on a copy.
   */
  private guilds: SGuildInfo[] = [];
  /** The request under way was caused by a change of the filter. */
  private isBoxChanged = false;

  constructor() {
    super(PackNameEnum.Guild, 'BeforeEnterGuildViewUI');
  }
  override initOptUI(): void {
    const { view } = this;
    // One constant holds both conditions: getValue is the price in diamonds, getValue3 the VIP
    // level.
    const vip = ConstConfig.getValue3('GuildCreateCost');
    offerTerms(view.verifyCombo, view.lvLimitCombo);
    // Both boxes start on their first entry, so there is a value to send when the player leaves
    // them alone.
    view.verifyCombo.selectedIndex = view.lvLimitCombo.selectedIndex = 0;
    view.createBtn.title = ConstConfig.getValue('GuildCreateCost') + Lang.get('创建联盟');
    view.vipLvNeedTxt.text =
      Lang.get('以上信息在创建后仍可修改，需达VIP') + HtmlUtil.color(vip, '#2e6523') + Lang.get('才可创建联盟');
    view.noticeInput.on('input', this, () => {
      view.noticeInput.text = filterCountNum(view.noticeInput.text);
    });
    view.c_state.on('changed', this, this.showPage);
    // not at each change: it is also put back
    view.onlyNoFullCheck.onClick(this, () => {
      // Set before the request, so that a failure can be told apart from that of a list asked for
      // when the page opened.
      this.isBoxChanged = true;
      GameProxy.guild.getGuildList();
    });
    view.searchBtn.onClick(this, this.search);
    view.createBtn.onClick(this, this.create);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.GuildListUpdate, this, (guilds) => {
      this.isBoxChanged = false;
      this.guilds = guilds;
      this.list();
    });
    this.addAutoNetEvent(NetEventName.GetGuildListFail, this, this.undoBox);
    this.addAutoNetEvent(NetEventName.GuildSearchListUpdate, this, this.showFound);
    this.addAutoNetEvent(NetEventName.GuildGetPlayerApplyListSucc, this, () => {
      for (const list of [this.view.guildList, this.view.guildSearchList]) list.callItemsFunc('showApplied');
    });
  }
  /** `wanted` comes from a link in the chat and holds the name of a guild. */
  override updateAll(wanted?: [page: number, guild: string]): void {
    // With a guild there is nothing to do here. The closing is put off, so the window doesn't
    // vanish in the middle of being opened.
    if (Cache.guild.myGuildInfo) {
      timer.callLater(this, this.close);
      return;
    }
    const { c_state } = this.view;
    const name = wanted?.[1] ?? '';
    // Only the name decides: a link with a name leads to the search, and without one the list
    // opens.
    const page = name ? 'search' : 'list';
    // another page is set up by its change
    if (c_state.selectedPage === page) this.showPage();
    else c_state.selectedPage = page;
    if (!name) return;
    // Has to follow the change of page, since showPage empties this very input.
    this.view.input.text = name;
    GameProxy.guild.findGuild(name);
  }
  private showPage(): void {
    const { view } = this;
    const page = view.c_state.selectedPage;
    this.title = Lang.get(TITLES[page]);
    if (page === 'list') {
      GameProxy.guild.getPlayerApplyGuildList();
      GameProxy.guild.getGuildList();
      return;
    }
    // Search and creation start with blank inputs and with old results hidden.
    for (const input of [view.guildNameInput, view.noticeInput, view.input]) input.text = '';
    view.isShowRst.selectedPage = 'no';
  }

  private list(): void {
    const { guildList, onlyNoFullCheck } = this.view;
    // With the box ticked a guild of 30/30 is left out and one of 29/30 stays.
    guildList.data = this.guilds.filter((each) => !onlyNoFullCheck.selected || each.curMemberNum < each.maxMemberNum);
  }
  private undoBox(): void {
    // A failed request leaves the old list on screen, so the box goes back to what that list
    // shows. If the box didn't cause the request, it is left alone.
    if (!this.isBoxChanged) return;
    this.isBoxChanged = false;
    const { onlyNoFullCheck } = this.view;
    onlyNoFullCheck.selected = !onlyNoFullCheck.selected;
  }
  private search(): void {
    const name = this.view.input.text.trim();
    if (name) GameProxy.guild.findGuild(name);
    else notices.roll(Lang.get('请输入联盟名字'));
  }
  private showFound(guilds: SGuildInfo[]): void {
    // Finding nothing leaves earlier results as they are.
    if (!guilds.length) {
      notices.roll(Lang.get('找不到联盟'));
      return;
    }
    this.view.isShowRst.selectedPage = 'yes';
    this.view.guildSearchList.data = guilds;
  }

  private create(): void {
    const { guildNameInput, noticeInput, verifyCombo, lvLimitCombo } = this.view;
    const cost = ConstConfig.getValue('GuildCreateCost');
    const name = guildNameInput.text.trim();
    // The first reason found is the one shown, in the order name, notice, VIP level and price; an
    // empty string lets the next check run.
    const reason =
      (name ? nameRefusal(name, '联盟名字') : Lang.get('联盟名字为空')) ||
      textRefusal(noticeInput.text, '联盟宣言') ||
      this.refusal(cost);
    if (reason) {
      notices.roll(reason);
      return;
    }
    // A notice left blank is replaced by the prompt shown in the input.
    const notice = Filter.ins.filter(noticeInput.text.trim(), '*', false) || noticeInput.promptText;
    // Name and notice are fixed by now, but the terms are read when the callback runs.
    ask(Lang.get('是否消耗{0}钻石创建联盟？', cost), () =>
      GameProxy.guild.create(name, notice, Number(verifyCombo.value), Number(lvLimitCombo.value)),
    );
  }
  /**
   * Empty means the player may found a guild. The VIP level is checked before the diamonds.
   */
  private refusal(cost: number): string {
    const vip = ConstConfig.getValue3('GuildCreateCost');
    if (Cache.role.vipLevel < vip) return Lang.get('需要VIP{0}才可创建联盟', vip);
    return MoneyUtil.checkDiamondEnough(cost, false) ? '' : Lang.get('所需要的钻石数量不足');
  }

  /** Without a guild the guild's hall closes too. */
  override onHide(): void {
    // Whoever has joined by now has a guild in the cache and stays in the hall. With anything else
    // as ground, closing this window leads nowhere.
    super.onHide();
    // at once: whoever is led elsewhere has home below, not on top
    if (!Cache.guild.myGuildInfo && ViewManager.ground === ModuleType.Guild) ViewManager.showView(ModuleType.Home);
  }
}
