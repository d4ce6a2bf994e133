/*
 * Shows one hero with its figure or picture, combat, skills and lock, and switches between the
 * tabs for its development. Data enters through updateAll, which stores the role, looks up its
 * table row, feeds the red dots and then draws; turnTo does the same for another hero and passes
 * it on to the open panel. Events after a change mostly end in redraw, which waits a moment and
 * then takes the newest record from the cache. The tabs depend on the hero's star, so
 * updateTabVisible has to follow updateAll. The last role and combat are kept between draws to
 * tell a gain in strength from a change of hero.
 */
import { springsOf } from '#anim/springsOf';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { AudioManager } from '#core/device/AudioManager';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { type HeroRow, heroTable } from '#core/tables/t_hero';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { TPlayerRole } from '#protocol/playerrows';
import { setMoodOfRace } from '#render/Mood';
import { RISES_FROM } from '#rules/heroes/canReach';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { isRebirthOpen, rebirthsLeft } from '#rules/heroes/rebirths';
import { type HeroLook, lookIn } from '#rules/heroes/skins';
import { MoneyId } from '#rules/player/MoneyId';
import type { ObjectBase } from '#scene/models/ObjectBase';
import type { Main } from '#ui/fields/Hero';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabModule, type TabData } from '#ui/views/BaseTabModule';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { HeroVoice } from '#widgets/cells/HeroVoice';
import { showHeroFacts } from '#widgets/cells/showHeroFacts';
import { RedTip } from '#widgets/reddots/RedTip';
import { RedTipManager } from '#widgets/reddots/RedTipManager';
import { Tip } from '#widgets/Tip';
import { HeroEquipPanel } from './HeroEquipPanel';
import { HeroGodEquipPanel } from './HeroGodEquipPanel';
import { ownLevel } from './HeroRebirthWindow';
import { HeroStarPanel } from './HeroStarPanel';
import { HeroTalentPanel } from './HeroTalentPanel';
import { HeroUpgradePanel } from './HeroUpgradePanel';

declare module '#core/events/Dispatcher' {
  interface Events {
    /** The currency that the top bar shows beside coins. */
    [LocalEventName.UpdateNvbMoneyType]: [money?: number];
  }
}

export interface RoleData extends TabData {
  role: TPlayerRole;
}
/**
 * The values serve as the index of the controller c_btn, so their order has to match its pages.
 */
enum Shown {
  Figure,
  Picture,
}
/** The star level at which a tab appears. */
const FROM_STAR: Partial<Record<PanelType, number>> = {
  [PanelType.HeroStar]: RISES_FROM,
  [PanelType.HeroTalent]: 6,
  [PanelType.HeroGodEquip]: 6,
};
/** Red dots that are worked out for the hero on the screen. */
const DOTS = [
  RedTip.HeroUpLevelBtn,
  RedTip.HeroUpStageBtn,
  RedTip.HeroDressBtn,
  RedTip.HeroStarBtn,
  RedTip.HeroGodEquipRise,
  RedTip.HeroEquipRise,
  RedTip.HeroRuneLeft,
];

/** The height from which the figure has its full size: on lower screens its head would stand in the description. */
const HIGH = 1370;
/**
 * Divides the height that is missing below HIGH: 46.6 units too few take a tenth off the figure.
 */
const FIGURE = 466;
/**
 * The lower bound of the share, reached when the screen lacks 93.2 units of height.
 */
const SMALLEST = 0.8;
/** The glow of a level-up, and how far above the hero's feet its middle is. */
const RAISED = { effect: 'UI_shengji_01', above: 300 };

/** The screen of one hero, with a tab for each kind of development. */
export class HeroModule extends BaseTabModule<Main> {
  protected override className = {
    [PanelType.HeroUpgrade]: ['HeroUpgradePanel', HeroUpgradePanel],
    [PanelType.HeroEquip]: ['HeroEquipPanel', HeroEquipPanel],
    [PanelType.HeroStar]: ['HeroStarPanel', HeroStarPanel],
    [PanelType.HeroTalent]: ['HeroTalentPanel', HeroTalentPanel],
    [PanelType.HeroGodEquip]: ['HeroGodEquipPanel', HeroGodEquipPanel],
  } as BaseTabModule['className'];
  /**
   * The record of the last draw. The cache may hold a newer one for the same roleId, which the
   * getter latest finds.
   */
  private role!: TPlayerRole;
  /**
   * Undefined if the table has no row for the hero; the drawing then stops before the facts and
   * the figure.
   */
  private hero?: HeroRow;
  private roles: TPlayerRole[] = [];
  /**
   * Starts at -1, as lastCombat does, so the first draw never counts as a gain in combat.
   */
  private lastRoleId = -1;
  private lastCombat = -1;
  /**
   * The model loaded last. Comparing with it spares a reload on each redraw of the same hero.
   */
  private figureOf?: string;
  /** The share of its full size that the figure has. */
  private figureShare = 1;
  private readonly voice = new HeroVoice();

  constructor() {
    super(ModuleType.Hero, PackNameEnum.Hero);
  }
  override initOptUI(): void {
    super.initOptUI();
    const { view } = this;
    this.loadBg('bg1.jpg', 'loader_bg1');
    this.fitFigure();
    view.on('sizeChanged', this, this.fitFigure);
    this.ui3dEffect.addEffect3d('UI_gyjm', view);
    view.btn_picture.onClick(this, () => this.show2(Shown.Picture));
    view.btn_model.onClick(this, () => this.show2(Shown.Figure));
    // One handler serves both buttons, because toggleLock flips whatever state the record has.
    for (const button of [view.btn_lock, view.btn_unlock]) button.onClick(this, this.toggleLock);
    view.btn_left.onClick(this, () => this.page(-1));
    view.btn_right.onClick(this, () => this.page(1));
    view.btn_share.onClick(this, () => ViewManager.showView(ModuleType.Hero, PanelType.HeroShareView, this.role));
    view.btn_comment.onClick(this, () =>
      ViewManager.showView(ModuleType.Hero, PanelType.HeroStrategyWindow, this.role.heroId),
    );
    view.btn_relation.onClick(this, () =>
      ViewManager.showView(ModuleType.HeroRelation, PanelType.HeroRelationWindow, this.role.heroId),
    );
    // The daily limit is checked at the click, so a hero can't reach the window once the rebirths
    // are used up.
    view.btn_rebirth.onClick(this, () => {
      if (!rebirthsLeft()) notices.roll(Lang.get('今日重生次数已用完'));
      else ViewManager.showView(ModuleType.Hero, PanelType.HeroRebirthWindow, this.role);
    });
  }
  /**
   * Fits the figure to the height of the screen. At 1300 the share is 1 - 70 / 466, about 0.85;
   * from 1370 upwards it is 1.
   */
  private fitFigure(): void {
    const { heroModel } = this.view;
    const { x, y, width, height } = heroModel;
    const share = Math.min(1, Math.max(SMALLEST, 1 - (HIGH - this.height) / FIGURE));
    // The size read above already contains the former share, so just the ratio of new to old is
    // applied. Going from 0.85 back to 1 multiplies by about 1.18, and a second call at the same
    // height changes nothing.
    const by = share / this.figureShare;
    this.figureShare = share;
    heroModel.setSize(width * by, height * by);
    // Half of the lost width and the whole lost height are added to the position, so the figure
    // shrinks towards the middle of its lower edge and its feet stay where they were. With a width
    // of 400 and a factor of 0.85, x moves by 30.
    heroModel.setXY(x + (width * (1 - by)) / 2, y + height * (1 - by));
  }
  override addListenerOnShow(): void {
    super.addListenerOnShow();
    // the player may have turned to another hero before the answer came
    this.addAutoLocalEvent(LocalEventName.HeroUpgradeSuccess, this, (roleId) => {
      // The offset depends on the present height of the figure, which fitFigure may have changed:
      // a height of 800 gives 400 - 300 = 100.
      const { heroModel } = this.view;
      if (roleId === this.role.roleId)
        this.ui3dEffect.addEffect3d(RAISED.effect, heroModel, 0, 0, heroModel.height / 2 - RAISED.above);
      AudioManager.playUISound('hero_up_level');
      this.redraw();
    });
    this.addAutoLocalEvent(LocalEventName.HeroStageSuccess, this, (roleId) => {
      AudioManager.playUISound('hero_up_stage');
      this.redraw();
      // The hero is looked up by the id from the event, as the one on the screen may be another by
      // now; if it is gone, no window opens.
      const role = Cache.player.getRole(roleId);
      if (role) ViewManager.showView(ModuleType.Hero, PanelType.HeroUpStageSuccessWindow, { role });
    });
    // a screen above this one may have used heroes up, exchanged them or returned them to a lower star
    this.addAutoLocalEvent(LocalEventName.PlayerHerosUpdated, this, () => {
      // Three cases: the hero is gone and the module closes; it became another hero or lost stars
      // and is shown anew; or just the list around it changed and the arrows are set again. A
      // higher star needs no case here, since HeroStarSuccess brings a redraw.
      const { role } = this;
      const now = Cache.player.getRole(role.roleId);
      if (!now) ViewManager.hideView(ModuleType.Hero);
      else if (now.heroId !== role.heroId || now.star < role.star) this.turnTo(now);
      else this.findNeighbours();
    });
    this.addAutoLocalEvent(LocalEventName.HeroStarSuccess, this, this.redraw);
    this.addAutoNetEvent(NetEventName.RoleCombatDataUpdate, this, this.redraw);
    this.addAutoNetEvent(NetEventName.SkillUpdate, this, this.showSkills);
  }
  override onShow(data?: unknown): void {
    super.onShow(data);
    // The voice is heard here and after paging, but not on a redraw, so raising a level doesn't
    // repeat the greeting.
    this.introduce();
    this.keepStill(this.tabs.buttons);
  }

  /**
   * Without a role in the data the present one is kept and drawn again. The table row has to be
   * found before updateRole, which reads it.
   */
  override updateAll(data?: RoleData): void {
    if (data?.role) this.role = data.role;
    this.hero = heroTable.get(this.role.heroId);
    // The checks hold the record that they were given, so they need the new one on each update.
    for (const dot of DOTS) RedTipManager.instance.injectCheckParams(dot, [this.role]);
    RedTipManager.instance.injectCheckParams(RedTip.HeroRuneRight, [this.role, false]);
    this.findNeighbours();
    this.updateRole();
  }
  /** Shows the arrows that lead to other heroes. */
  private findNeighbours(): void {
    this.roles = Cache.player.getRolesByPhyle(Cache.player.selectedPhyle);
    // A hero outside the selected list gets -1: the left arrow is hidden, and the right one leads
    // to the first hero of the list, if there is one.
    const place = this.roles.findIndex(({ roleId }) => roleId === this.role.roleId);
    this.view.btn_left.visible = place > 0;
    this.view.btn_right.visible = place < this.roles.length - 1;
  }
  /** Shows an open page anew, too: it would go on raising the hero seen before. */
  override openTab(data: TabData | null): void {
    // The later spread wins: a role in the given data gives way to the hero that is on the screen
    // now.
    super.openTab({ ...data, ...this.tabData, isForceTab: true });
  }
  /** The hero's present record: the server replaces it on each change. */
  private get latest(): TPlayerRole {
    return Cache.player.getRole(this.role.roleId) ?? this.role;
  }
  /** Draws the page once for all changes that one action causes. */
  private redraw(): void {
    timer.callLater(this, this.updateByRoleId);
  }
  private updateByRoleId(): void {
    // The call was put off and may come after the module was hidden.
    if (!this.isShow) return;
    this.updateAll({ role: this.latest });
    // a new star may open a tab
    this.updateTabVisible();
  }
  /** The hero on the screen: the arrows may have changed it since the module was opened. */
  protected override get tabData(): RoleData {
    return { role: this.role };
  }
  private updateRole(): void {
    const { view, role, hero } = this;
    // no empty places for stars that the hero never gets
    view.starList.isShowBg = HeroConfig.getMaxStar(role.heroId) > role.star;
    view.starList.star = role.star;
    // Compared before the old values are overwritten. The tip appears just for the same hero and a
    // rise: from 1200 to 1350 it shows 150, while a drop or another hero shows nothing.
    const grown = role.combat - this.lastCombat;
    if (this.lastRoleId === role.roleId && grown > 0) Tip.showFightAdd(this.lastCombat, grown);
    this.lastRoleId = role.roleId;
    this.lastCombat = role.combat;
    view.txt_fight.text = String(role.combat);
    view.btn_lock.visible = !role.isLock;
    view.btn_unlock.visible = !!role.isLock;
    const isGuest = Cache.stele.isCreateRole(role.roleId);
    view.group_timeLimit.visible = isGuest;
    // A hero whose own level is 1 has nothing to reset, even if the stele shows a higher level;
    // heroes that the stele created are left out.
    view.btn_rebirth.visible = !isGuest && ownLevel(role) > 1 && isRebirthOpen();
    view.btn_relation.visible =
      ModuleUtil.isModuleOpen(ModuleType.HeroRelation, null, false) && Cache.heroRelation.isHasRelation(role.heroId);
    // What stands above needs the role alone; the facts, figure and skills wait for a table row.
    if (!hero) return;
    showHeroFacts(view, hero);
    this.show2(hero.skeleton ? Shown.Figure : Shown.Picture);
    this.showSkills();
  }
  /**
   * Stands apart from updateRole so that a SkillUpdate can refresh the skills without drawing the
   * rest.
   */
  private showSkills(): void {
    this.view.list_skill.extData = this.role;
    this.view.list_skill.data = Cache.skill.getRoleShowSkills(this.role.roleId);
  }

  /**
   * The looks of the hero in the skin that the role wears; undefined without a table row, which
   * show2 treats like a missing resource.
   */
  private get look(): HeroLook | undefined {
    return this.hero && lookIn(this.hero, this.role.skinId);
  }
  /** Shows the animated figure or the painted picture. */
  private show2(kind: Shown): void {
    const { view, hero, look } = this;
    // Checks the resource for the wanted kind before anything is switched, so after the notice the
    // former view stays as it was.
    if (!look || !(kind === Shown.Figure ? look.skeleton : look.picture)) {
      notices.roll(Lang.get('资源优化中'));
      return;
    }
    view.c_btn.selectedIndex = kind;
    view.heroModel.visible = kind === Shown.Figure;
    view.loader_picture.visible = kind === Shown.Picture;
    if (kind === Shown.Picture) view.loader_picture.url = HeroUtil.getPictureUrl(hero!.id, this.role.skinId);
    else if (this.figureOf !== look.model) {
      // Remembered so that later draws with the same model skip this branch and leave the running
      // figure alone.
      this.figureOf = look.model;
      const figure = this.ui3dEffect.addModel3d(URLManager.getUIModel(look.model), view.heroModel) as ObjectBase | null;
      setMoodOfRace(figure?.scene, hero!.phyle);
      // The loader may return null, and springs can be set just on a figure that exists.
      if (figure) figure.springs = springsOf(look.model);
    }
  }

  /**
   * Moves by one place in the list that findNeighbours stored: from place 2, -1 leads to place 1.
   * Beyond either end the entry is undefined and nothing happens.
   */
  private page(by: number): void {
    const place = this.roles.findIndex(({ roleId }) => roleId === this.role.roleId);
    const role = this.roles[place + by];
    if (!role) return;
    // The glow belongs to the hero that was raised and would otherwise go on over the next one.
    this.ui3dEffect.removeEffect3d(RAISED.effect);
    // Comes before introduce, which speaks for the hero that updateAll has just set.
    this.turnTo(role);
    this.introduce();
    this.view.heroModel.tweenHeroModel();
  }
  /** Shows another hero on the open page, if its tab is still there. */
  private turnTo(role: TPlayerRole): void {
    this.updateAll({ role });
    this.updateTabVisible();
    // Read after updateTabVisible. A hero of 5 stars has no talent tab, so coming from one with 6
    // leads to HeroUpgrade, which has no star limit; otherwise the open panel just gets the new
    // role.
    if (this.curTabBtn?.visible === false) this.setIndex(PanelType.HeroUpgrade, { role });
    else this.curPanel?.updateAll({ role });
  }
  /**
   * A tab without an entry in FROM_STAR needs 0 stars and is open. With tells set, a closed tab
   * also names the star it needs: 6 for the talents.
   */
  override isOpenBySelf(type: PanelType, tells = false): boolean {
    const isOpen = this.role.star >= (FROM_STAR[type] ?? 0);
    if (!isOpen && tells) notices.roll(Lang.get('{0}星开启', FROM_STAR[type]));
    return isOpen;
  }
  override updateSubView(): void {
    // The upgrade tab needs hero experience in the top bar, the other tabs show diamonds; onHide
    // puts diamonds back.
    const money = this.curType === PanelType.HeroUpgrade ? MoneyId.heroExp : MoneyId.diamond;
    Dispatcher.raise(LocalEventName.UpdateNvbMoneyType, money);
  }

  private toggleLock(): void {
    // Taken before the request, because the player may turn to another hero before the answer
    // arrives.
    const { roleId } = this.role;
    GameProxy.hero.lockHero(roleId, () => {
      // a raise that was still under way has replaced the record
      const role = Cache.player.getRole(roleId);
      if (!role) return;
      // The callback gets no new state, so the flag is flipped on the cached record: 0 or
      // undefined becomes 1, and 1 becomes 0. The notice below reads the new value.
      role.isLock = role.isLock ? 0 : 1;
      notices.roll(Lang.get(role.isLock ? '锁定成功' : '解锁成功'));
      this.updateByRoleId();
    });
  }

  private introduce(): void {
    if (this.hero) this.voice.updateVoice(this.hero);
  }
  protected override goBack(): void {
    ViewManager.showView(ModuleType.Player, PanelType.PlayerHero);
  }
  override onHide(): void {
    // Heroes chosen as material for a star are dropped when the screen closes, so they don't turn
    // up again at the next visit.
    Cache.hero.forgetStarChoice();
    this.voice.stopVoice();
    this.ui3dEffect.removeEffect3d(RAISED.effect);
    Dispatcher.raise(LocalEventName.UpdateNvbMoneyType, MoneyId.diamond);
    super.onHide();
  }
}
