/*
 * Switches between the main screens from the bottom bar and keeps the highlighted button in step
 * with what was really opened. A press first passes clickBtn, which asks before a duel or replay
 * is left, then carryOut, which opens the screen and moves the highlight or puts it back. Apart
 * from that, a timer counts idle seconds and shows a hint on the battle button to players early in
 * the campaign. Opening and closing of other screens starts, restarts or stops that count.
 */
import { FightLogic } from '#battle/FightLogic';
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
import { timer } from '#engine/stage/Timer';
import { CopyType } from '#rules/copies/CopyType';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { ModuleButtonManager } from '#ui/controllers/ModuleButtonManager';
import type { Main as Fields } from '#ui/fields/Navbar';
import { guide } from '#ui/hooks/guide';
import { redDots } from '#ui/hooks/redDots';
import type { GButton } from '#ui/parts/GButton';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseGUIView } from '#ui/views/BaseGUIView';
import { BaseModule } from '#ui/views/BaseModule';
import { LayerManager } from '#ui/views/LayerManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { isCovered } from '#widgets/isCovered';
import { RedTip } from '#widgets/reddots/RedTip';
import type { NavbarTopPanel } from './NavbarTopPanel';

/** Up to this checkpoint a hint invites new players back to the campaign. */
const LAST_HINT = 30;

/** What lessons after defeats lead to the heroes for. Whoever has nothing to do there is led back to the fight. */
const REMEDIES = new Map([
  [300090, () => Cache.hero.checkUpLevelRedTip()],
  [300100, () => Cache.hero.checkEquipRedTip()],
]);

/** The bar at the bottom of the screen, which is always there. */
export class NavbarModule extends BaseModule<Fields> {
  override readonly isKept = true;
  /**
   * The last button that opened something. The highlight returns to it when a later press fails.
   */
  private lastBtn?: GButton;
  private idleSeconds = 0;

  constructor() {
    super(ModuleType.Navbar, PackNameEnum.Navbar, 'Main', LayerManager.UI_Navbar);
  }
  /**
   * The buttons that can stay highlighted. Home and battle aren't among them, so choosing either
   * of those clears the highlight from all five.
   */
  private get btns(): GButton[] {
    const { btn_yingxiong, btn_cangku, btn_xuni, btn_lianmeng, btn_zhanjian } = this.view;
    return [btn_yingxiong, btn_cangku, btn_xuni, btn_lianmeng, btn_zhanjian];
  }
  private get topPanel(): NavbarTopPanel {
    return this.view.navbarTopPanel;
  }

  override initOptUI(): void {
    const { view } = this;
    const dots: [GButton, number][] = [
      [view.btn_dating, ModuleType.Home],
      [view.btn_yingxiong, ModuleType.Player],
      [view.btn_cangku, ModuleType.Pack],
      [view.btn_xuni, RedTip.XuNi],
      [view.btn_lianmeng, RedTip.Guild],
      [view.btn_zhanjian, ModuleType.ZhanJian],
      [view.btn_zhandou, ModuleType.Handup],
    ];
    for (const [button, dot] of dots) {
      button.onClick(this, this.clickBtn, [button]);
      redDots.attach(dot, button);
    }
    ModuleButtonManager.reg(view.btn_xuni, ModuleType.CopyHall, null, false, 56, 82);
    ModuleButtonManager.reg(view.btn_lianmeng, ModuleType.Guild, null, false, 56, 82);
    ModuleButtonManager.reg(view.btn_zhanjian, ModuleType.ZhanJian, null, false, 56, 82);
    Dispatcher.on(LocalEventName.ModuleHided, this, this.onModuleHided);
    this.ui3dEffect.addEffect3d('UI_cz', view.btn_zhandou, 0, 30);
  }

  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.LoadHomeView, this, () => {
      // the plots of the opening play in the campaign, which is opened when the first one begins
      if (Cache.mission.isCompleteGuide) ViewManager.showView(ModuleType.Home);
      else if (Cache.mission.isBegun) Dispatcher.raise(LocalEventName.EnterHandUp, false, false);
    });
    this.addAutoLocalEvent(LocalEventName.NarBarTopVisible, this, (visible: boolean) => {
      this.topPanel.visible = visible;
    });
    this.addAutoLocalEvent(LocalEventName.HandupModuleOpen, this, this.stopHint);
    this.addAutoLocalEvent(LocalEventName.HandupModuleClose, this, this.startHint);
    this.addAutoLocalEvent(LocalEventName.ViewOpenComplete, this, (_, view) => {
      // who has just come to another screen wants to see it first
      if (view?.parent === LayerManager.UI_Main && !ViewManager.isShow(ModuleType.Handup)) this.startHint();
    });
  }
  /**
   * Null is returned only for the two lessons in REMEDIES. For 300090, the target 'btn_yingxiong'
   * gives null once checkUpLevelRedTip finds nothing to do; other targets give null while the
   * campaign is on screen and uncovered. In all other cases undefined leaves the target to the
   * usual search.
   */
  override guideTarget({ target, guideId }: GuideRow): null | undefined {
    const helps = REMEDIES.get(guideId);
    const isAtMarch = ViewManager.isShow(ModuleType.Handup) && !isCovered();
    return helps && (target === 'btn_yingxiong' ? !helps() : isAtMarch) ? null : undefined;
  }
  override updateAll(): void {
    this.topPanel.updateAll();
    this.select(undefined);
    // Answered by the listener from addListenerOnShow, which has to be connected by now; it
    // decides between the home screen and the campaign.
    Dispatcher.event(LocalEventName.LoadHomeView);
    this.startHint();
  }

  private select(button?: GButton): void {
    for (const each of this.btns) each.selected = each === button;
  }
  private clickBtn(button: GButton): void {
    // A function and not a value, because it is asked twice: at the press, and again when the
    // player has confirmed.
    const isDuel = (): boolean => Cache.copy.copyType === CopyType.Duel && !Cache.playerPk.isExitInPk;
    const isWatched = ViewManager.isShow(ModuleType.Copy) && (isDuel() || !!FightLogic.ins.fight?.video);
    if (!isWatched) {
      this.carryOut(button);
      return;
    }
    const leave = (): void => {
      // a replay returns to its own screen when it ends
      if (Cache.video.isPlayingVideo) {
        // Stopping the replay is all that happens here: the pressed button's screen isn't opened,
        // and lastBtn stays as it was.
        Cache.video.stopVideo();
        return;
      }
      // it may have ended while he was asked
      if (isDuel()) {
        // Marked before skipping, so isDuel is false from here on and another press doesn't ask
        // about the same duel.
        Cache.playerPk.isExitInPk = true;
        Cache.copy.skipCopy();
      }
      this.carryOut(button);
    };
    // The press may have highlighted the button already, but nothing is open until the player
    // agrees.
    button.selected = false;
    ask(Lang.get('您当前正在一场切磋或观看录像中，是否确认退出？'), leave, { until: LocalEventName.CopyViewHided });
  }
  private carryOut(button: GButton): void {
    const isFighting = Cache.copy.copyType === CopyType.MainLine && ViewManager.isShow(ModuleType.Copy);
    // The campaign battle is on screen already, so there is nothing to open. The notice leaves
    // both lastBtn and the highlight alone.
    if (isFighting && button === this.view.btn_zhandou) {
      notices.roll(Lang.get('当前正在战斗中'));
      return;
    }
    if (!this.open(button)) {
      // The screen was refused, so the highlight goes back to the last button that worked; before
      // any success that is undefined, which clears all.
      this.select(this.lastBtn);
      return;
    }
    this.lastBtn = button;
    this.select(button);
  }
  /** Returns whether the press opened something. */
  private open(button: GButton): boolean {
    const { view } = this;
    const enter = (module: ModuleType): boolean => {
      const isOpen = ModuleUtil.isModuleOpen(module);
      if (isOpen) ViewManager.showView(module);
      // A module that is open but has no controller counts as not opened, and the highlight goes
      // back.
      return isOpen && !!ControllerManager.getController(module);
    };
    if (button === view.btn_xuni) return enter(ModuleType.CopyHall);
    if (button === view.btn_lianmeng) return enter(ModuleType.Guild);
    if (button === view.btn_zhanjian) return enter(ModuleType.ZhanJian);
    if (button === view.btn_dating) ViewManager.showView(ModuleType.Home);
    else if (button === view.btn_yingxiong) ViewManager.showView(ModuleType.Player, PanelType.PlayerHero);
    else if (button === view.btn_cangku) ViewManager.showView(ModuleType.Pack, PanelType.PackProp);
    else {
      // the march may be open already: then no screen comes that would do so
      ControllerManager.dropLate();
      this.stopHint();
      // a duel that is being left is still on the screen
      Dispatcher.raise(LocalEventName.EnterHandUp, Cache.copy.copyType === CopyType.Duel);
    }
    // The four branches above aren't checked for being open, so they count as successful.
    return true;
  }
  private onModuleHided(module: number): void {
    const { btn_cangku, btn_lianmeng } = this.view;
    // Only the button chosen last is cleared. If another one was pressed meanwhile, select has
    // already moved the highlight.
    if (module === ModuleType.Pack && this.lastBtn === btn_cangku) btn_cangku.selected = false;
    if (module === ModuleType.Guild && this.lastBtn === btn_lianmeng) btn_lianmeng.selected = false;
  }

  // ---- the hint on the battle button

  private startHint(): void {
    // Ends a running count first, so that each start begins at zero with the hint hidden.
    this.stopHint();
    timer.loop(1000, this, this.hintStep);
  }
  private stopHint(): void {
    timer.clear(this, this.hintStep);
    this.idleSeconds = 0;
    this.showHint(false);
  }
  private showHint(isShown: boolean): void {
    // The hint and the crossed swords take turns: one is shown while the other is hidden.
    this.view.c_show.selectedIndex = isShown ? 1 : 0;
    this.view.btn_zhandou.img_swords.visible = !isShown;
  }
  private hintStep(): void {
    const checkpoint = OpenConfig.progress.checkpoint();
    if (checkpoint > LAST_HINT) {
      // Past checkpoint 30 the loop ends itself; a later startHint only runs it until this check
      // is reached again.
      timer.clear(this, this.hintStep);
      return;
    }
    // At checkpoint 7 the count reaches 5 at the end of the fifth tick, so the hint shows from the
    // sixth, after about 6 seconds. Outside 5 to 15 it takes about 11.
    const patience = checkpoint >= 5 && checkpoint <= 15 ? 5 : 10;
    const isFighting = Cache.copy.isCopy || [ModuleType.Copy, ModuleType.FightResult].some(ViewManager.isShow);
    const isBusy = guide.isRunning() || isFighting || BaseGUIView.popupList.length > 0;
    // Being busy hides the hint but doesn't reset the count, so it comes back at the first tick
    // after the fight, lesson or popup is over.
    this.showHint(this.idleSeconds >= patience && !isBusy);
    // Stops at the limit, since a higher count would change nothing.
    if (this.idleSeconds < patience) this.idleSeconds++;
  }
}
