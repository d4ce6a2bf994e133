/*
 * Runs the guild's main screen: a hall with entrances to guild features, and a brief that unfolds
 * to show level, president, notice and a short menu. Guild data is read from the cache each time;
 * events redraw just the part they concern, while a change of the guild info redraws everything
 * and folds the brief. Taps pass through `open`, `enter` or `fight`, which check membership and,
 * for other modules, whether they are open. Folding and unfolding share the brief's height, from
 * which the position of the fold button follows.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { guildUpgradeTable } from '#core/tables/t_guild_upgrade';
import type { GComponent } from '#engine/interface/GComponent';
import { Tween } from '#engine/stage/Tween';
import { NetEventName } from '#net/NetEventName';
import { CopyType } from '#rules/copies/CopyType';
import { GuildUtil } from '#rules/guild/GuildUtil';
import type { GuildModuleUI as Fields } from '#ui/fields/Guild';
import { redDots } from '#ui/hooks/redDots';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { filterCountNum } from '#widgets/chat/markup';
import { RedTip } from '#widgets/reddots/RedTip';

interface Entry {
  panel: PanelType;
  icon: string;
}
/**
 * The first entry has to stay the member management, because `initOptUI` puts that button's red
 * dot on the list's child 0.
 */
const ENTRIES: Entry[] = [
  { panel: PanelType.GuildManager, icon: '0.png' },
  { panel: PanelType.GuildRank, icon: '1.png' },
  { panel: PanelType.GuildLog, icon: '2.png' },
];
/** The place of the guild's shop among the shops that take points. */
const SHOP = 2;
/** The corner of an island's name plate, where its red dot sits. */
const PLATE = { x: 194, y: 134 };
const UNFOLDING = 600;
const NOTICE_LINES = 4;

/** A notice of more lines than its frame holds runs on without breaks. */
export function inFrame(notice: string): string {
  // Spaces around a break go with it, and blank lines between two lines vanish, so they don't
  // count towards the limit. Four lines keep their breaks; five are joined with spaces into one
  // running text.
  const lines = notice.trim().split(/\s*\n\s*/);
  return lines.join(lines.length > NOTICE_LINES ? ' ' : '\n');
}

export class GuildOpenViewItem extends ListRenderer<Entry> {
  override setData(entry: Entry): void {
    super.setData(entry);
    this.icon = URLManager.getImgUrl(entry.icon, PackNameEnum.Guild);
  }
}

/** The guild's hall: name, president, and the entrances to everything that its members can do. */
export class GuildModule extends BaseModule<Fields> {
  /**
   * The brief's height when unfolded, measured once in `initOptUI`. It must be read before the
   * first `fold` sets the height to 0, or unfolding would have nothing to grow to.
   */
  private fullHeight = 0;

  constructor() {
    super(ModuleType.Guild, PackNameEnum.Guild, 'GuildModuleUI');
  }
  override initOptUI(): void {
    const { view } = this;
    const { guildBgCom: hall, guildBriefCom: brief } = view;
    hall.loader_bg.url = URLManager.getImgUrl('bg.jpg', PackNameEnum.Guild);
    this.fullHeight = brief.height;
    brief.openViewList.data = ENTRIES;
    brief.openViewList.on('clickItem', this, () => this.open((brief.openViewList.selectedData as Entry).panel));
    view.editBtn.onClick(this, () => this.open(PanelType.GuildEdit));
    brief.editTextBtn.onClick(this, () => this.open(PanelType.GuildNoticeEdit));
    const { guildBriefBtn } = view;
    // The controller's page holds the state, so a tap in the middle of the movement turns it
    // round.
    guildBriefBtn.onClick(this, () => this.unfold(view.c_guildDetail.selectedPage !== 'yes'));
    // The button's place in the layout is the highest it may go. With a rest of 300 and a brief at
    // 100, a height of 0 gives 92 and the button stays at 300; a height of 400 moves it to 492.
    const rest = guildBriefBtn.y;
    brief.on('sizeChanged', this, () => {
      brief.detail.height = brief.height;
      // hangs at the lower edge of what unfolds
      guildBriefBtn.y = Math.max(rest, brief.y + brief.height - 8);
    });
    this.wireEntrances();
    const dots: [dot: number, button: GComponent][] = [
      [RedTip.GuildSkillBtn, hall.guildSkillBtn],
      [ModuleType.SecureAreaCopy, hall.guildRealmCopyBtn],
      [RedTip.GuildSignBtn, hall.guildSignEntrance],
      [ModuleType.AllianceParty, hall.guildRedBagBtn],
      [ModuleType.GuildCopy, hall.guildCopyBtn],
      [PanelType.GuildActivation, hall.guildActivationEntrance],
    ];
    // The hall's buttons share one kind of name plate, so one offset serves them all.
    for (const [dot, button] of dots) redDots.attach(dot, button, PLATE.x, PLATE.y);
    // Needs the list's data to be set already, since child 0 comes from it.
    redDots.attach(RedTip.GuildManagerBtn, brief.openViewList.getChildAt(0));
  }
  private wireEntrances(): void {
    const { guildBgCom: hall } = this.view;
    hall.guildCopyBtn.onClick(this, () => this.fight(ModuleType.GuildCopy, CopyType.GuildBoss));
    hall.guildRealmCopyBtn.onClick(this, () => this.fight(ModuleType.SecureAreaCopy, CopyType.GuildRealm));
    hall.guildSkillBtn.onClick(this, () => this.enter(ModuleType.GuildSkill));
    hall.guildPackBtn.onClick(this, () => this.enter(ModuleType.SecureAreaPack));
    hall.guildRedBagBtn.onClick(this, () => this.enter(ModuleType.AllianceParty));
    // its label names the level that the guild needs, so that is told first
    hall.guildWarBtn.onClick(this, () => {
      // Checks the guild's own level first; `enter` then applies the general check on the module
      // as well.
      if (Cache.guild.myGuildInfo && GuildUtil.isOpen(ModuleType.GuildWar)) this.enter(ModuleType.GuildWar);
    });
    hall.guildActivationEntrance.onClick(this, () => this.open(PanelType.GuildActivation));
    hall.guildSignEntrance.onClick(this, () => this.open(PanelType.GuildSign));
    hall.guildShopBtn.onClick(this, () => {
      const place = [ModuleType.ShopMarket, PanelType.IntegrationShopPanel] as const;
      if (Cache.guild.myGuildInfo && ModuleUtil.isModuleOpen(...place)) ViewManager.showView(...place, { index: SHOP });
    });
  }
  /**
   * For panels of the guild module itself: being in a guild is enough here. `enter` is the
   * counterpart for other modules, which must also be open to the player.
   */
  private open(panel: PanelType): void {
    if (Cache.guild.myGuildInfo) ViewManager.showView(ModuleType.Guild, panel);
  }
  private enter(module: ModuleType): void {
    if (Cache.guild.myGuildInfo && ModuleUtil.isModuleOpen(module)) ViewManager.showView(module);
  }

  /** Enters the battle, or the running one if there is one. */
  private fight(module: ModuleType, copyType: number): void {
    // Both checks come before the look for a running battle, so a player who has left the guild
    // isn't led back into one from here.
    if (!Cache.guild.myGuildInfo || !ModuleUtil.isModuleOpen(module)) return;
    if (!Cache.copy.isInCopyByType(copyType, true)) ViewManager.showView(module);
  }

  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.MyGuildInfoUpdate, this, this.updateAll);
    this.addAutoNetEvent(NetEventName.GuildNameUpdate, this, this.showName);
    this.addAutoNetEvent(NetEventName.GuildPresidentUpdate, this, this.showPresident);
    this.addAutoNetEvent(NetEventName.GuildSettingUpdate, this, this.showNotice);
    this.addAutoNetEvent(NetEventName.GuildNoticeUpdate, this, this.showNotice);
    this.addAutoNetEvent(NetEventName.GuildLvUpdate, this, this.showLevel);
  }
  override updateAll(): void {
    const { guildBgCom, guildBrief } = this.view;
    const isMember = !!Cache.guild.myGuildInfo;
    guildBgCom.exceptBg.visible = guildBrief.visible = isMember;
    // Stands before the membership check, so that a player without a guild doesn't keep an
    // unfolded brief from the guild just left. The rest is skipped for him and the parts that show
    // it are hidden.
    this.fold();
    if (!isMember) return;
    this.showLevel();
    this.showName();
    this.showPresident();
    this.showNotice();
  }
  private showName(): void {
    this.view.guildNameTxt.text = Cache.guild.myGuildInfo?.guildName ?? '';
  }
  private showPresident(): void {
    const { editBtn, guildBriefCom: brief } = this.view;
    brief.presidentNameTxt.text = Cache.guild.myGuildInfo?.leaderName ?? '';
    // Both edit buttons follow the office, so a new president gets them, and the former one loses
    // them, as soon as the event arrives.
    editBtn.visible = brief.editTextBtn.visible = GuildUtil.isPresident();
  }
  private showNotice(): void {
    // The text is filtered before its lines are counted, so `inFrame` judges what will really be
    // shown.
    this.view.guildBriefCom.noticeTxt.text = inFrame(filterCountNum(Cache.guild.myGuildInfo?.purpose ?? ''));
  }
  private showLevel(): void {
    const { level = 0, exp = 0 } = Cache.guild.myGuildInfo ?? {};
    const { guildBriefCom: brief, guildBgCom } = this.view;
    brief.guildLvLoader.url = GuildUtil.getGuildLevelImgUrl(level);
    brief.guildLvTxt.text = String(level);
    // A level without a row in the table gives a maximum of 0.
    brief.lvProgress.max = guildUpgradeTable.get(level)?.exp ?? 0;
    brief.lvProgress.value = exp;
    const opens = GuildUtil.getOpenLvByName('GuildWar');
    // The level named in the label is itself enough: if the war opens at 5, level 4 shows the
    // locked page and level 5 the open one.
    const isLocked = level < opens;
    guildBgCom.guildWarBtn.c_state.selectedPage = isLocked ? 'locked' : 'open';
    guildBgCom.guildWarBtn.title = isLocked ? Lang.get('联盟等级{0}级解锁', opens) : Lang.get('联盟竞赛');
  }

  /**
   * Moves the brief to its full height or to 0. Both controllers have to change together, as one
   * belongs to the module and one to the brief.
   */
  private unfold(opens: boolean): void {
    const { guildBriefCom: brief, c_guildDetail } = this.view;
    const page = opens ? 'yes' : 'no';
    c_guildDetail.selectedPage = page;
    brief.c_showDetail.selectedPage = page;
    // Drops a movement still under way; two of them would both be writing the height.
    Tween.clearAll(brief);
    Tween.to(brief, { height: opens ? this.fullHeight : 0 }, UNFOLDING, 'quadOut');
  }
  /**
   * Closes the brief at once, without a movement. A running tween has to be cleared first, or it
   * would go on and open the brief again.
   */
  private fold(): void {
    const { guildBriefCom: brief, c_guildDetail } = this.view;
    Tween.clearAll(brief);
    c_guildDetail.selectedPage = brief.c_showDetail.selectedPage = 'no';
    brief.height = 0;
  }
  /**
   * Folds before hiding, so no tween runs on a hidden screen and the next showing starts closed.
   */
  override onHide(): void {
    this.fold();
    super.onHide();
  }
}
