/*
 * Lets the player choose heroes and places for one kind of battle and sends the line-up to the
 * server. Opening settles the kind of battle; clickType then either hands over to the TeamEditor,
 * for kinds with several teams, or loads the saved party into one map of cells. Taps, drags and
 * the one-key button change that map through the shared grid rules, and the grid, the fight value
 * and the race bonus are redrawn from it. Saving picks the player's own heroes out of the map and
 * may begin the battle.
 */
import { sendParty } from '#battle/copies/departure';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { GuideRow } from '#core/tables/t_guide';
import { ArrayUtil } from '#core/values/ArrayUtil';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { CopyType } from '#rules/copies/CopyType';
import { robots, warship } from '#rules/formation/companions';
import { FormationPhyleAttrInfo } from '#rules/formation/FormationPhyleAttrInfo';
import type { FormationSelectInfo } from '#rules/formation/FormationSelectInfo';
import type { PositionMap } from '#rules/formation/FormationTeams';
import {
  cellOf,
  enter,
  GRID_SIZE,
  isCanPushToIndex,
  ONLY_FRONT,
  type Placement,
  pushRole,
  refusal,
  swapItem,
  updateItem,
} from '#rules/formation/grid';
import { formationManners } from '#rules/formation/manners';
import { commonRace, restrainerOf } from '#rules/formation/restraint';
import { HeroItemData } from '#rules/heroes/HeroItemData';
import { PhyleName } from '#rules/heroes/names';
import type { Main } from '#ui/fields/Formation';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { LayerManager } from '#ui/views/LayerManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { showCampBonus } from '#widgets/cells/campButton';
import type { PhyleIconList } from '#widgets/cells/listCells';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import type { FormationGrid2, Place } from './FormationGrid2';
import { teamName } from './FormationTeamItem';
import { TeamEditor } from './TeamEditor';

/**
 * An entry of the list of battle kinds. In KINDS the text is still the key for Lang.get;
 * updateListTypeData makes translated copies.
 */
interface Kind {
  copyType: number;
  text: string;
  /** A module that opens afterwards. */
  module?: ModuleType;
  panel?: PanelType;
}
/**
 * Offered when the screen is opened without a battle of its own. The first entry names no module
 * and is therefore listed at any level.
 */
const KINDS: Kind[] = [
  { copyType: CopyType.MainLine, text: '主线剧情' },
  { copyType: CopyType.Arena, text: '竞技场', module: ModuleType.Arena },
  { copyType: CopyType.Champion, text: '决赛', module: ModuleType.Champion },
  { copyType: CopyType.Daily, text: '虚拟挑战', module: ModuleType.CopyHall, panel: PanelType.DailyCopy },
  { copyType: CopyType.WeekCup, text: '周决赛', module: ModuleType.WeekChampion },
  { copyType: CopyType.PeakCup, text: '巅峰决赛', module: ModuleType.PeakChampion },
  { copyType: CopyType.SkyLadder, text: '跨服排位赛', module: ModuleType.CrossLadder },
  { copyType: CopyType.GradeMatch, text: '超凡段位赛', module: ModuleType.TranscendencyGame },
  { copyType: CopyType.CrossArena, text: '跨服竞技场', module: ModuleType.CrossArena },
];

/** Chooses the heroes who fight, and their places. */
export class FormationModule extends BaseModule<Main> {
  /**
   * Set only if the opener named a battle; undefined means the player just edits saved line-ups.
   */
  private formationInfo?: FormationSelectInfo;
  private copyType = CopyType.MainLine;
  /**
   * Shared with the grid, whose popRole deletes from this same map. Whoever assigns a new map must
   * call onGridUpdate afterwards, or the grid would go on changing the old one.
   */
  private placed: Placement = new Map();
  /** The effect that is shown round the button of the race bonus. */
  private glow = '';
  private teams!: TeamEditor;
  /** Bonds that were announced to the player; when one ends, it is announced again the next time. */
  private readonly preHeroRelationIds = new Set<number>();

  constructor() {
    super(ModuleType.Formation, PackNameEnum.Formation, 'Main', LayerManager.UI_Popup);
  }
  private get grid(): FormationGrid2 {
    return this.view.formationGrid;
  }
  private get phyles(): PhyleIconList {
    return this.view.phyleIconList;
  }
  private get isTeam(): boolean {
    return Cache.formation.isTeamCopyType(this.copyType);
  }
  /** Whether saving begins the battle. On the thunder map it leads back to the boss, who is challenged there. */
  private get isDeparture(): boolean {
    return !!this.formationInfo?.afterSaveHandler && this.copyType !== CopyType.Thunder;
  }

  override initOptUI(): void {
    const { view } = this;
    // Builds a handler that reads copyType at the time of the tap, so the window opens for the
    // kind chosen then.
    const open = (module: ModuleType, panel: PanelType) => () => {
      if (ModuleUtil.isModuleOpen(module, undefined, true))
        ViewManager.showView(module, panel, { copyType: this.copyType, teamId: 0 });
    };
    this.loadBg('bg.jpg');
    this.teams = new TeamEditor({
      tabs: view.list_tab,
      rows: view.teamList,
      heroes: view.teamHeroList,
      phyles: this.phyles,
    });
    view.list_type.on('clickItem', this, () => this.clickType(view.list_type.selectedData as Kind));
    view.list_hero.on('clickItem', this, () => this.clickHero(view.list_hero.selectedData as HeroItemData));
    // The race filter serves both pages, so a change refreshes whichever of them is in use.
    this.phyles.setChangeHandler(this, () => (this.isTeam ? this.teams.refresh() : this.updateHeros()));
    view.btn_onekey.onClick(this, this.clickOnekey);
    view.btn_ok.onClick(this, () => (this.isTeam ? this.saveTeams() : this.save()));
    view.btn_return.onClick(this, () => ViewManager.hideView(ModuleType.Formation));
    view.btn_buff.on('click', this, () =>
      ViewManager.showView(
        ModuleType.Formation,
        PanelType.FormationRestraintWindow,
        FormationPhyleAttrInfo.of(this.races),
      ),
    );
    view.btn_zhanjian.onClick(this, open(ModuleType.ZhanJian, PanelType.ZhanJianChangeWindow));
    view.skillItem.hideTip = true;
    view.skillItem.on('click', this, open(ModuleType.ZhanJian, PanelType.ZhanJianChangeWindow));
    view.robotSkillList.extData = { hideTip: true };
    view.robotSkillList.on('click', this, open(ModuleType.Robot, PanelType.RobotPlanWindow));
  }
  override addListenerOnShow(): void {
    // The grid has already taken the hero out of the map when this arrives, so only the display
    // and the bonds are left to do.
    this.addAutoLocalEvent(LocalEventName.FormationPopRole, this, this.onPartyChanged);
    this.addAutoLocalEvent(LocalEventName.FormationMoveItem, this, this.onFormationMoveItem);
    this.addAutoLocalEvent(LocalEventName.FormationSwapItem, this, this.onFormationSwapItem);
    this.addAutoLocalEvent(LocalEventName.FormationTeamExchange, this.teams, this.teams.refresh);
    this.addAutoLocalEvent(LocalEventName.FormationTeamUnloadHeroItem, this.teams, this.teams.refresh);
    this.addAutoNetEvent(NetEventName.ZhanJianInfoUpdate, this, () =>
      this.isTeam ? this.teams.shipsChanged() : this.showCompanions(),
    );
    this.addAutoNetEvent(NetEventName.RobotFactoryInfoUpdate, this, () =>
      this.isTeam ? this.teams.robotsChanged() : this.showCompanions(),
    );
    // another kind of battle may have been unlocked; the line-up being edited stays as it is
    this.addAutoNetEvent(NetEventName.PlayerLevelUpdate, this, this.updateListTypeData);
  }

  /**
   * An info without copyCfg is treated as no battle and leads to the main line, though its foes
   * still count for the hint. The hint prefers a required race, then the foes' common race, then
   * the advice about dragging.
   */
  override updateAll(info?: FormationSelectInfo): void {
    this.formationInfo = info?.copyCfg ? info : undefined;
    this.copyType = this.formationInfo?.copyCfg?.type ?? CopyType.MainLine;
    this.view.btn_ok.title = Lang.get(this.isDeparture ? '出战' : '保存阵容');
    const { race, least } = this.formationInfo?.needs ?? { race: 0, least: 0 };
    const foe = commonRace(info?.foes ?? []);
    const nameOf = (each: number): string => Lang.get(PhyleName[each]!);
    this.view.txt_hint.text = least
      ? Lang.get('需上阵{0}位{1}英雄', least, nameOf(race))
      : foe
        ? Lang.get('敌方多{0}，{1}克制', nameOf(foe), nameOf(restrainerOf(foe)))
        : Lang.get('拖动英雄可调整站位');
    this.updateListTypeData();
    this.clickType({ copyType: this.copyType });
  }
  private updateListTypeData(): void {
    const own = this.formationInfo?.copyCfg;
    // A given battle leaves a single entry, so the player can't switch to another kind. Otherwise
    // kinds whose module is still locked are dropped.
    const kinds: Kind[] = own
      ? [{ copyType: own.type, text: own.type === CopyType.MagicField ? teamName(1) : Lang.get('队伍') }]
      : KINDS.filter(
          ({ module, panel }) => module === undefined || ModuleUtil.isModuleOpen(module, panel ?? null, false),
        ).map((kind) => ({ ...kind, text: Lang.get(kind.text) }));
    const { list_type } = this.view;
    list_type.data = kinds;
    // The index is -1 if the present kind is not in the list, and then no entry is selected.
    list_type.setSelectedIndex(kinds.findIndex(({ copyType }) => copyType === this.copyType));
  }
  private clickType({ copyType }: Pick<Kind, 'copyType'>): void {
    // Has to come first, because isTeam and everything loaded below depend on it.
    this.copyType = copyType;
    this.phyles.reset();
    const { isTeam } = this;
    this.view.c_team.selectedPage = isTeam ? 'teamPages' : 'grid';
    this.view.btn_onekey.visible = !isTeam;
    if (isTeam) {
      // Team pages don't use the effect of the single party, so it is taken away before they open.
      this.shine('');
      this.teams.open(copyType);
      return;
    }
    // The party must be loaded before the hero list, which marks the heroes who stand in it.
    this.updateFormation();
    this.showCompanions();
    this.updateHeros();
    this.view.list_hero.scrollToView(0);
    this.onGridUpdate();
  }
  /** Loads the saved line-up without heroes who can't fight any more. */
  private updateFormation(): void {
    const { copyType } = this;
    const saved = Cache.formation.getHeroItemDatas(copyType);
    // Heroes whose cell still suits them are set first. The others wait in homeless and enter
    // afterwards, so that they can't take a place that belongs to somebody else.
    this.placed = new Map();
    const homeless: HeroItemData[] = [];
    for (const [cell, hero] of saved) {
      // Must precede the check of value, since lasting wounds are written onto the hero here.
      this.showLife(hero);
      if (hero.value <= 0) continue;
      if (isCanPushToIndex(cell, hero)) this.placed.set(cell, hero);
      else homeless.push(hero);
    }
    for (const hero of homeless) enter(this.placed, hero);
    // Saved again only if somebody dropped out: with five saved and one without life, 4 < 5 sends
    // the rest. Heroes who merely changed cells are not sent until the player saves.
    if (this.placed.size < saved.size)
      GameProxy.formation.updateFormation(copyType, Cache.formation.defArrangeId, this.cells);
  }
  /**
   * Writes the life onto the card itself. Kinds of battle without a life rule leave the card as it
   * is.
   */
  private showLife(hero: HeroItemData): void {
    const life = formationManners.get(this.copyType)?.life?.(hero);
    if (life) Object.assign(hero, life, { isGrayOnZero: true });
  }
  private showCompanions(): void {
    if (this.isTeam) return;
    const { copyType, view } = this;
    const ship = warship.chosen(copyType, 0);
    const [skill] = warship.skills(ship);
    view.c_show.selectedPage = skill ? 'warshipSkill' : 'noWarship';
    if (skill) view.skillItem.skillInfo = skill;
    // The dot appears when the player owns a ship but has chosen none for this battle.
    RedTipUtil.setCompRedTip(view.btn_zhanjian, !ship && warship.isOwned() ? 1 : 0);
    view.c_robot.selectedPage = robots.isOpen() ? 'robotPlanShown' : 'robotPlan';
    if (robots.isOpen()) view.robotSkillList.data = robots.places(robots.chosen(copyType, 0));
  }

  /**
   * Builds new cards for own heroes at each call, so their life has to be filled in each time.
   * Lent heroes stand first unless the battle shows life bars, which sorts by label, star, level
   * and heroId, all descending.
   */
  private cardsOf(phyle: number): HeroItemData[] {
    const own = Cache.player.getRolesByPhyle(phyle).map((role) => new HeroItemData(role));
    const lent = formationManners.get(this.copyType)?.lent?.() ?? [];
    const cards = [...lent, ...own];
    for (const card of cards) this.showLife(card);
    if (!Cache.formation.isShowHeroBar(this.copyType)) return cards;
    // in battles where wounds last, heroes outside the usual party are sorted first
    return cards.sort((a, b) => b.label - a.label || b.star - a.star || b.level - a.level || b.heroId - a.heroId);
  }
  private updateHeros(): void {
    const { list_hero } = this.view;
    list_hero.extData = {
      isShowBar: Cache.formation.isShowHeroBar(this.copyType),
      // Looks up this.placed when it is called, so it stays right after the map has been replaced.
      selectHandler: (data: HeroItemData) => cellOf(this.placed, data) > 0,
    };
    const cards = this.cardsOf(this.phyles.selectedValue);
    list_hero.setVirtualData(cards);
  }
  private onPartyChanged(): void {
    this.showParty();
    this.checkHeroRelation();
  }
  private showParty(): void {
    this.updateHeros();
    this.onGridUpdate();
  }
  private onFormationMoveItem({ from, to }: { from: Place; to: Place }): void {
    const { placed } = this;
    const hero = placed.get(from.index);
    // The old cell is freed only once updateItem has accepted the new one. If that place is
    // forbidden, the hero keeps the old cell and the player reads why.
    this.onMoved(!!hero && updateItem(placed, to.index, hero) && placed.delete(from.index));
  }
  private onFormationSwapItem({ index1, index2 }: { index1: number; index2: number }): void {
    this.onMoved(swapItem(this.placed, index1, index2));
  }
  /**
   * A refused move needs no redraw, because the grid puts the dragged figure back before it
   * reports the drop.
   */
  private onMoved(isAllowed: boolean): void {
    if (isAllowed) this.onGridUpdate();
    else notices.roll(Lang.get(ONLY_FRONT));
  }
  private clickHero(hero: HeroItemData): void {
    // A tap on a placed hero takes him out, and the grid's event updates the rest. Without the
    // return he would be placed again at once.
    if (this.grid.popRole(hero)) return;
    this.checkAndPush(hero, true);
    this.showParty();
    // the story's hero has no bonds
    if (hero.roleId) this.checkHeroRelation();
  }
  /** Places a hero, unless something forbids it; with `isTip` the player reads what. */
  private checkAndPush(hero: HeroItemData, isTip = false): boolean {
    const reason = refusal(this.placed, hero);
    if (reason && isTip) notices.roll(Lang.get(reason));
    return !reason && pushRole(this.placed, hero);
  }
  /** Fills the party with the strongest heroes of the list; those who are needed come first. */
  private clickOnekey(): void {
    const { race, least } = this.formationInfo?.needs ?? { race: 0, least: 0 };
    // heroes who were lent for this fight come before all others
    const power = ({ role, isSupport }: HeroItemData): number => (isSupport ? Infinity : (role?.combat ?? 0));
    // Only heroes of the chosen race filter are candidates, strongest first.
    const heroes = this.cardsOf(this.phyles.selectedValue).sort((a, b) => power(b) - power(a));
    // Stops placing once the party counts `most` heroes; those the rules refuse are skipped
    // silently and the next one is tried.
    const join = (joining: readonly HeroItemData[], most: number): void => {
      for (const hero of joining) if (this.placed.size < most) this.checkAndPush(hero);
    };
    this.placed.clear();
    // With two needed, this pass stops at two heroes of that race and the next one fills up to
    // GRID_SIZE. Without needs, least is 0 and nobody is placed here.
    join(
      heroes.filter(({ hero }) => hero?.phyle === race),
      least,
    );
    join(heroes, GRID_SIZE);
    this.onPartyChanged();
  }

  /** For the tutorial: the first hero who can still join. */
  override guideTarget({ target, child }: GuideRow): number | null | undefined {
    // Gives undefined for targets that are not handled here, and null if no hero can join.
    if (target !== 'list_hero' || child >= 0) return undefined;
    // The position fits the shown list because both come from cardsOf with the same filter.
    const place = this.cardsOf(this.phyles.selectedValue).findIndex(
      (hero) => !cellOf(this.placed, hero) && !refusal(this.placed, hero),
    );
    return place < 0 ? null : place;
  }

  private get races(): number[] {
    return [...this.placed.values()].map(({ hero }) => hero?.phyle ?? 0);
  }
  private onGridUpdate(): void {
    const { view } = this;
    this.grid.updateGrid(this.placed);
    // Heroes without a role or combat value add 0 to the sum.
    view.txt_fight.text = String([...this.placed.values()].reduce((sum, { role }) => sum + (role?.combat ?? 0), 0));
    this.shine(showCampBonus(view.btn_buff, this.races));
  }
  private shine(glow: string): void {
    // Most redraws leave the effect unchanged, and this keeps it from being added twice. The name
    // is remembered because the old effect is removed by it.
    if (glow === this.glow) return;
    const { btn_buff } = this.view;
    if (this.glow) this.ui3dEffect.removeEffect3d(this.glow, btn_buff);
    // round the icon, so that the numbers below it stay dark
    if (glow) this.ui3dEffect.addEffect3d(glow, btn_buff, 0, -8, -13);
    this.glow = glow;
  }
  private checkHeroRelation(): void {
    // the server computes no bonds for borrowed heroes
    const ids = [...this.placed.values()].flatMap(({ roleId, isEmploy }) => (isEmploy ? [] : roleId || []));
    // A bond needs at least two heroes, so a smaller party isn't asked about.
    if (ids.length < 2 || !ModuleUtil.isModuleOpen(ModuleType.HeroRelation, null, false)) return;
    GameProxy.heroRelation.getHeroRelation(ids, (bonds) => {
      // whoever has left meanwhile is told the next time
      if (!this.isShow) return;
      // Compared before the set is replaced. With 3 and 5 known and 5 and 8 in the reply, only 8
      // is announced; 3 is forgotten and would be news again.
      const news = bonds.filter((id) => !this.preHeroRelationIds.has(id));
      this.preHeroRelationIds.clear();
      for (const id of bonds) this.preHeroRelationIds.add(id);
      if (news.length) ViewManager.showView(ModuleType.HeroRelation, PanelType.HeroRelationUnLockWindow, news);
    });
  }

  /** The player's own heroes by cell; the server knows the borrowed ones. One may have left for good meanwhile. */
  private get cells(): PositionMap {
    const own = [...this.placed].filter(
      ([, { isEmploy, isSupport, roleId }]) => !isEmploy && !isSupport && Cache.player.getRole(roleId),
    );
    // The single party is team 0, and its heroes are written as role id to cell.
    return { 0: Object.fromEntries(own.map(([cell, { roleId }]) => [roleId, cell])) };
  }
  private save(): void {
    // Reads cells once, so the callbacks below use the line-up of this moment even if the party
    // changes before the reply.
    const { formationInfo: info, copyType, cells } = this;
    // Lent heroes are missing from cells, so a main line party made up of them alone counts as
    // empty here.
    const isHelperAlone = copyType === CopyType.MainLine && ArrayUtil.isEmpty(cells[0]);
    if (!this.placed.size || isHelperAlone) {
      notices.roll(Lang.get(this.placed.size ? '请再上阵1名自己的英雄' : '至少出战1个英雄'));
      return;
    }
    const { defArrangeId, battleEmployHeros } = Cache.formation;
    const lent = new Map([...this.placed].filter(([, { isEmploy }]) => isEmploy));
    // Borrowed heroes are remembered on the client even when nothing is sent to the server.
    battleEmployHeros.set(copyType, lent);
    // Cells count from 1, so 0 stands for no support hero, and supportCell > 0 serves as the flag.
    const [supportCell] = [...this.placed].find(([, { isSupport }]) => isSupport) ?? [0];
    const done = (): void => info?.afterSaveHandler?.(defArrangeId, cells, lent, supportCell > 0, supportCell);
    // The opener's handler and the notice wait for the reply, so neither runs before the line-up
    // is saved.
    const save = (): void =>
      GameProxy.formation.updateFormation(copyType, defArrangeId, cells, () => {
        done();
        if (info?.isTip !== false) notices.roll(Lang.get('保存编队成功'));
      });
    // With isSave false the handler runs at once and nothing is sent. A departure passes the
    // saving to sendParty; in other cases it is sent directly.
    if (info?.isSave === false) done();
    else if (this.isDeparture) sendParty(copyType, save);
    else save();
    // Closes without waiting for the reply. Opened without a battle, the screen stays so that
    // further kinds can be edited.
    if (info && info.isAutoClose !== false) ViewManager.hideView(ModuleType.Formation);
  }
  private saveTeams(): void {
    this.teams.save(() => notices.roll(Lang.get('保存编队成功')));
  }
}
