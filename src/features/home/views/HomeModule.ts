/*
 * Runs the home screen: it opens other screens from its buttons, shows or hides those buttons by
 * the state of the caches, and spreads offer icons over three bars. The wiring is done once in
 * initOptUI, while the network listeners, the timer for icon texts and the companion follow
 * showing and hiding. Every change of the icons ends in iconsChanged, which fits the surroundings
 * to the new size of the bars. An icon's id alone decides its bar, so adding, finding and removing
 * lead to the same place.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { OpenConfig } from '#core/config/OpenConfig';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { GuideRow } from '#core/tables/t_guide';
import type { GObject } from '#engine/interface/GObject';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { CopyType } from '#rules/copies/CopyType';
import { ModuleButtonManager } from '#ui/controllers/ModuleButtonManager';
import type { Main as Fields } from '#ui/fields/Home';
import { redDots } from '#ui/hooks/redDots';
import type { GButton } from '#ui/parts/GButton';
import { type UIMovieClip, UIMovieManager } from '#ui/parts/UIMovieClip';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { LayerManager } from '#ui/views/LayerManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { IconResId } from '#widgets/IconResId';
import { RedTip } from '#widgets/reddots/RedTip';
import { RedTipManager } from '#widgets/reddots/RedTipManager';
import { HomeIconContainer, LINE } from './HomeIconContainer';
import { HomeUIModel2d } from './HomeUIModel2d';

/** Icons with a shining effect. */
const needEffectIcons = [IconResId.SuperFirstRecharge, IconResId.DayFirstRecharge, IconResId.NewServerExclusive];
const SHINE = 'UI_sg_ty';
const PACKET = 'UI_hongbao_01';
/** These tell by themselves what isn't open yet. */
const UNASKED = [ModuleType.Rank, ModuleType.TradingCenter];
/** Where the signs of buttons are, seen from the middle: rings stand around them, above the names. */
const [SIGN_OF_GATE, SIGN_OF_TOOL] = [-18, -12];

/** The home screen: entrances of the features, icons for offers, and the player's companion. */
export class HomeModule extends BaseModule<Fields> {
  override readonly isKept = true;
  private topIconBar!: HomeIconContainer;
  private leftIconBar!: HomeIconContainer;
  private left2IconBar!: HomeIconContainer;
  private uiModel!: HomeUIModel2d;
  /**
   * The dummy's clip; it is set only while the training button is offered.
   */
  private mc?: UIMovieClip;
  /**
   * False until doIconShow has run once, so that an earlier show of the screen doesn't reveal the
   * top bar too soon.
   */
  private hasPoppedIn = false;
  /**
   * The place of the tools without a second row of icons. All later positions are counted from it.
   */
  private toolsY = 0;

  constructor() {
    super(ModuleType.Home, PackNameEnum.Home, 'Main', LayerManager.UI_Home);
  }

  override initOptUI(): void {
    const { view } = this;
    this.topIconBar = new HomeIconContainer(view.icon_topContainer, 'row');
    // they pop in together
    view.icon_topContainer.visible = false;
    this.leftIconBar = new HomeIconContainer(view.icon_leftContainer, 'column');
    this.left2IconBar = new HomeIconContainer(view.icon_left2Container, 'column');
    view.btn_pk.onClick(this, () => GameProxy.playerPk.answer());
    view.btn_redBag.onClick(this, this.clickPacket);
    this.wireButtons();
    this.toolsY = view.group_tools.y;
    // Must come after toolsY is read, because it writes group_tools.y. With no icons yet, it also
    // hides the fold button.
    this.iconsChanged();
    // A selected button means a folded bar: the press that selects it slides the bar away, the
    // next one brings it back.
    view.btn_topSwitch.onClick(this, () => this.topIconBar.goTween(!view.btn_topSwitch.selected));
    view.btn_tip.onClick(this, this.clickTip);
    ModuleButtonManager.reg(view.btn_arena, ModuleType.Arena, null, false);
    ModuleButtonManager.reg(view.btn_treasue, ModuleType.TreasuresSeeking, null, true, 130, 130);
    ModuleButtonManager.reg(view.btn_shop, ModuleType.ShopMarket, PanelType.SpriteShopPanel);
    Dispatcher.on(LocalEventName.HomeShowTip, this, (tip?: { type: number }) => this.showTip(tip?.type));
    // When the next step of the tutorial points into the icon bar, the bar must be unfolded, or
    // its target would be off the screen.
    Dispatcher.on(LocalEventName.GuideDelete, this, (next) => {
      if (next?.host === 'HomeIconContainer') this.unfold();
    });
    this.ui3dEffect.addEffect3d('UI_zh', view.btn_evocation);
    this.ui3dEffect.addEffect3d('UI_gaizhao', view.btn_shop, 0, 0, SIGN_OF_GATE);
    this.uiModel = new HomeUIModel2d(view.hero, view.heroTouch);
  }

  private wireButtons(): void {
    const { view } = this;
    // Each row holds a button, the number of its red dot, and what a press opens. The dot has its
    // own column because it may be named by a module, a panel or a RedTip, independent of the
    // screen. Exploration and temple are panels of the home module itself.
    const ways: [GButton, dot: number, module: ModuleType, panel?: PanelType][] = [
      [view.btn_friend, ModuleType.Friend, ModuleType.Friend],
      [view.btn_mail, ModuleType.Mail, ModuleType.Mail],
      [view.btn_forge, RedTip.Forge, ModuleType.Forge, PanelType.ForgeEquip],
      [view.btn_arena, ModuleType.Arena, ModuleType.Arena, PanelType.ArenaEntence1Panel],
      [view.btn_evocation, 0, ModuleType.EvocationMainView],
      [view.btn_crossBattle, ModuleType.CrossBattle, ModuleType.CrossBattle],
      [view.btn_copy, PanelType.HomeExploreEntranceModule, ModuleType.Home, PanelType.HomeExploreEntranceModule],
      [view.btn_temple, PanelType.HomeTempleEntranceModule, ModuleType.Home, PanelType.HomeTempleEntranceModule],
      [view.btn_video, ModuleType.Video, ModuleType.Video],
      [view.btn_achieve, 0, ModuleType.DailyTasks, PanelType.DailyAchieveView],
      [view.btn_rank, 0, ModuleType.Rank, PanelType.LocalRankView],
      [view.btn_trade, RedTip.TradingCenter, ModuleType.TradingCenter],
      [view.btn_preview, RedTip.FunctionPreview, ModuleType.FunctionPreview],
      [view.btn_training, 0, ModuleType.Training],
      [view.btn_assistant, ModuleType.Assistant, ModuleType.Assistant],
    ];
    for (const [button, dot, module, panel] of ways) {
      redDots.attach(dot, button);
      button.onClick(this, () => {
        // The order matters: a closed feature ends the press first, then a battle that still runs
        // takes the place of the entrance, and only then is the screen opened.
        if (!UNASKED.includes(module) && !ModuleUtil.isModuleOpen(module, panel)) return;
        if (module === ModuleType.Arena && this.resumesArena()) return;
        // A training that still runs is handled like the arena battle: a true result means that no
        // entrance is to be opened.
        if (module === ModuleType.Training && Cache.copy.isInCopyByType(CopyType.Training, true)) return;
        ViewManager.showView(module, panel);
        if (module !== ModuleType.Video) return;
        // The click is noted before the refresh is raised, so that whoever works out the red dot
        // anew finds it already set.
        Cache.video.isClicked = true;
        Dispatcher.raise(LocalEventName.RedTipRefresh, ModuleType.Video);
      });
    }
    redDots.attach(ModuleType.TreasuresSeeking, view.btn_treasue);
    redDots.attach(ModuleType.ShopMarket, view.btn_shop);
    RedTipManager.instance.regComp(ModuleType.EvocationMainView, view.btn_evocation, 300, 0, 1.3, 1.3);
  }

  /**
   * Shows an arena battle that still runs, in place of the arena. An entrance without a reward to claim loses its red
   * dot.
   */
  private resumesArena(): boolean {
    // Runs before the check for a battle, so the press counts as a visit even if the arena's own
    // screen doesn't open.
    if (!Cache.arena.checkCanGetCountReward()) {
      Cache.arena.isClicked = true;
      Dispatcher.raise(LocalEventName.RedTipRefresh, PanelType.ArenaEntence1Panel);
    }
    return Cache.copy.isInCopyByType(CopyType.Arena, true);
  }

  override addListenerOnShow(): void {
    // All these events share one handler that works out every button from the caches. It takes
    // nothing from the event, so repeated events or another order do no harm.
    this.addAutoNetEvent(NetEventName.PlayerLevelUpdate, this, this.updateButtons);
    this.addAutoNetEvent(NetEventName.PlayerPkMsgInfo, this, this.updateButtons);
    const { GuildUpdateGetRedbag, GuildUpdateRedbag, GuildRedBagGetSuc, GuildExitSucc } = NetEventName;
    for (const event of [GuildUpdateGetRedbag, GuildUpdateRedbag, GuildRedBagGetSuc, GuildExitSucc])
      this.addAutoNetEvent(event, this, this.updateButtons);
    this.addAutoNetEvent(NetEventName.FunctionPreviewInfo, this, this.updateButtons);
    this.addAutoNetEvent(NetEventName.TrainingInfoUpdate, this, this.updateButtons);
  }
  override updateAll(): void {
    this.updateButtons();
    // Titles and pictures come from functions that may give something new over time, so they are
    // asked again every second until onHide.
    timer.loop(1000, this, this.updateTitles);
    // The loop's first round comes after a second; this call fills the texts at once.
    this.updateTitles();
  }
  private updateTitles(): void {
    for (const bar of [this.topIconBar, this.leftIconBar, this.left2IconBar]) bar.updateTitles();
  }
  private updateButtons(): void {
    const { btn_assistant, btn_preview, btn_trade, btn_pk, btn_redBag } = this.view;
    btn_pk.visible = !!Cache.playerPk.pkMsg;
    btn_redBag.visible = Cache.allianceParty.getRed() > 0;
    // The effect goes along with the button's visibility: it is added while there are packets and
    // removed when the count falls to 0.
    if (btn_redBag.visible) this.ui3dEffect.addEffect3d(PACKET, btn_redBag, 0, 0, SIGN_OF_TOOL);
    else this.ui3dEffect.removeEffect3d(PACKET);
    this.offerTraining(Cache.training.isOffered);
    btn_assistant.visible = ModuleUtil.isModuleOpen(ModuleType.Assistant, null, false);
    btn_preview.visible =
      ModuleUtil.isModuleOpen(ModuleType.FunctionPreview, null, false) && !Cache.functionPreview.isGetAllReward();
    // on other days its page says when the market opens
    btn_trade.visible = Cache.role.level >= OpenConfig.levelOf('TradingCenter');
  }

  /** The training button's dummy swings as long as lessons are left. */
  private offerTraining(isOffered: boolean): void {
    const { btn_training } = this.view;
    btn_training.visible = isOffered;
    // The button is offered anew at every update, so the check for an existing clip keeps a second
    // dummy from being added on top of the first.
    if (isOffered && !this.mc) {
      this.mc = UIMovieManager.get(PackNameEnum.MCTrain);
      // the dummy lies above the button's background and below its text
      btn_training.addChildAt(this.mc, 1);
    } else if (!isOffered) {
      this.mc?.stop(true);
      // Forgetting the clip lets a later offer fetch one again; otherwise the check above would
      // find the old one and add nothing.
      this.mc = undefined;
    }
  }

  private clickPacket(): void {
    // Without a guild there is nothing to claim: the player gets a notice, and the buttons are
    // brought up to date in case the packet button was out of date.
    if (!Cache.guild.myGuildInfo) {
      notices.roll(Lang.get('加入联盟方可领取红包'));
      this.updateButtons();
      return;
    }
    for (const name of ['UI_hongbao_02', 'UI_hongbao_03'])
      this.ui3dEffect.addEffect3d(name, this.view.btn_redBag, 1000);
    GameProxy.allianceParty.offerNewest();
  }
  private showTip(type?: number): void {
    // The page is chosen before the tip is made visible. A missing type or 0 leaves the page as it
    // is and closes the tip.
    const page = this.view.btn_tip.getController('c_type');
    if (type && page) page.selectedIndex = type;
    this.view.c_tip.selectedIndex = type ? 1 : 0;
  }
  private clickTip(): void {
    // Only page 1 has an action of its own. The page has to be read before showTip, though every
    // press closes the tip.
    if (this.view.btn_tip.getController('c_type')?.selectedIndex === 1)
      Dispatcher.event(LocalEventName.TrailEnterAndSelectSkill);
    this.showTip();
  }

  override onShow(data?: unknown): void {
    super.onShow(data);
    this.uiModel.onShow();
    // Later visits play the icons' entrance again; the first one is started by doIconShow.
    if (this.hasPoppedIn) this.topIconBar.doAnimationShow();
  }
  override onHide(): void {
    super.onHide();
    // The screen is kept after hiding, so the loop would go on updating icons that nobody sees.
    timer.clear(this, this.updateTitles);
    this.uiModel.onHide();
    // The background is a view of its own on another layer and has to be hidden together with this
    // screen.
    ViewManager.hideView(ModuleType.Home, PanelType.HomeBgView);
  }

  /** For the tutorial: the icon with this number, for which a folded bar slides back; null when its offer is over. */
  override guideTarget({ target }: GuideRow): GObject | null | undefined {
    // A name such as 'btn_shop' becomes NaN and gives undefined, which is kept apart from null:
    // this method answers only for icon numbers. A target of '2105' is looked up in the left bar.
    if (!Number(target)) return undefined;
    this.unfold();
    return this.getIcon(Number(target)) ?? null;
  }
  private unfold(): void {
    const { btn_topSwitch } = this.view;
    // Does nothing while the bar is out, so callers needn't check and no slide starts without
    // need.
    if (!btn_topSwitch.selected) return;
    btn_topSwitch.selected = false;
    // Changing selected in code isn't a press, so the slide has to be started here as well.
    this.topIconBar.goTween(true);
  }

  // ---- icons

  private getIconContainer(id: IconResId): HomeIconContainer | undefined {
    if (id > 2000 && id < 2099) return this.topIconBar;
    // The left bars take 2100 to 2199 and 2200 to 2299. For an id without a bar the result is
    // undefined, and adding, removing or finding it does nothing.
    if (id >= 2100 && id < 2200) return this.leftIconBar;
    return id >= 2200 && id < 2300 ? this.left2IconBar : undefined;
  }
  addIcon(id: IconResId): void {
    // its light would start again
    if (this.getIcon(id)) return;
    this.getIconContainer(id)?.addIcon(id);
    this.iconsChanged();
    // Gives the new icon its title and picture now instead of at the next tick of the loop.
    this.updateTitles();
    // Looked up again after adding, because the effect needs the button, which is missing if the
    // id has no bar or the button couldn't be created.
    const icon = needEffectIcons.includes(id) && this.getIcon(id);
    if (icon) this.ui3dEffect.addEffect3d(SHINE, icon, 0, 0, 10);
  }
  removeIcon(id: IconResId): void {
    const icon = this.getIcon(id);
    // The effect is taken off while the button still exists: the next line disposes of it.
    if (icon) this.ui3dEffect.removeEffect3d(SHINE, icon);
    this.getIconContainer(id)?.removeIcon(id);
    this.iconsChanged();
  }
  /**
   * The button that folds the bar is hidden while the bar is empty. A second row moves the buttons below it. On the left
   * the second bar stands aside where the first one reaches it.
   */
  private iconsChanged(): void {
    const { btn_topSwitch, group_tools, icon_leftContainer: first, icon_left2Container: second } = this.view;
    btn_topSwitch.visible = !this.topIconBar.isEmpty;
    // Set from the resting place and not from the current one, so repeated calls don't add up: 8
    // icons leave the tools at toolsY, 9 move them down by 88.
    group_tools.y = this.toolsY + this.topIconBar.growth;
    // With the first bar at y 100 and 6 icons, it ends at 580. A second bar at y 500 is then moved
    // 88 to the side; with 5 icons the end is 500, and it stays in line.
    second.x = first.x + (first.y + this.leftIconBar.reach > second.y ? LINE : 0);
  }
  override onStageResize(): void {
    super.onStageResize();
    // The comparison of the two left bars uses their current y, so it is made again once the base
    // class has handled the new size.
    this.iconsChanged();
  }
  getIcon(id: IconResId): GObject | undefined {
    return this.getIconContainer(id)?.getIcon(id);
  }
  /**
   * Reveals the top bar, hidden since initOptUI, and from now on lets each show of the screen
   * repeat the animation.
   */
  doIconShow(): void {
    this.hasPoppedIn = true;
    this.topIconBar.doAnimationShow();
  }
}
