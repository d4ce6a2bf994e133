/*
 * Drives the window of a guard on the thunder map: it sets the player's party against the guard's
 * team and leads on to the formation screen or the battle. Opening it stores the place and asks
 * for the heroes' life; that answer fills the player's side and then asks for the rival, whose
 * answer fills the other side. Heroes without life are taken out of the party before the grid gets
 * it, and the grid's count then decides between battle, a question and a refusal. The battle
 * itself starts after a short delay and carries the press that asked for it.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { copyThunderEventTable } from '#core/tables/t_copy_thunder_event';
import { skillTable } from '#core/tables/t_skill';
import { Color } from '#core/values/Color';
import { EntityKind } from '#core/values/EntityKind';
import { timer } from '#engine/stage/Timer';
import { pressed, whenAnswered } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import { SEmployPos, type SRivalPlayerInfo } from '#protocol/pvp';
import type { SThunderPoint } from '#protocol/thunder';
import { CopyType } from '#rules/copies/CopyType';
import { robots } from '#rules/formation/companions';
import { rivalHerosToItemDatas } from '#rules/formation/rivals';
import type { HeroItemData } from '#rules/heroes/HeroItemData';
import { getMachineSkillInfos, SkillInfo } from '#rules/heroes/SkillConfig';
import { RewardUtil } from '#rules/items/RewardUtil';
import { ownLook } from '#rules/player/ownLook';
import type { ThunderBossWindow as Fields, ThunderFormationGrid as GridFields } from '#ui/fields/Thunder';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';
import { viewHero } from '#widgets/cells/viewHero';
import { fighterOf, keyOfHero } from '../ThunderCache';

/**
 * A party with this many living heroes goes to battle without a question.
 */
const CELLS = 5;
/** Others hide who they are, or belong to nobody. */
const KNOWN: readonly number[] = [EntityKind.Player, EntityKind.Mirror];
/** Milliseconds for which the map is seen before a battle. */
const LOOK = 1000;
/** By how many percent a value is greater; at least 0. */
const moreThan = (value: number, base: number): number =>
  base > 0 ? Math.max(0, Math.trunc(((value - base) * 100) / base)) : 0;

/**
 * Own heroes are left out, so a party without hired ones gives an empty list. The map's key
 * becomes pos, which keeps gaps between places: hired heroes at 2 and 5 are sent as 2 and 5.
 */
const placesOf = (party: ReadonlyMap<number, HeroItemData>): SEmployPos[] =>
  [...party]
    .filter(([, hero]) => hero.isEmploy)
    .map(([pos, hero]) => record(SEmployPos, { entityKey: keyOfHero(hero), pos }));
/** A later press belongs to whoever has gone on meanwhile, so the battle keeps that of its button. */
function enter(place: SThunderPoint, press: number): void {
  // Read when the delay is over, so the copy and map are those that Cache.thunder holds at that
  // moment, while place and press were fixed at the button.
  const { copyCfg, mapId } = Cache.thunder;
  whenAnswered(
    () => Cache.copy.enterCopy(copyCfg.id, mapId, place, { showFormat: false }),
    () => {},
    press,
  );
}

/** The five places of one side. */
export class ThunderFormationGrid extends BaseComponent<GridFields> {
  /**
   * Keyed by place from 1 to 5, one more than the index of the cell. An empty place has no entry,
   * so the size is the number of heroes standing.
   */
  private heroes = new Map<number, HeroItemData>();

  override initOptUI(): void {
    this.cells.forEach((cell, i) => {
      // too small to read here; a press tells it
      cell.isShowLevel = false;
      // Registered once for each cell; the hero is looked up at the press, so the handler stays
      // right after updateByRoles brings another map.
      cell.on('click', this, () => {
        const hero = this.heroes.get(i + 1);
        if (!hero) return;
        // A hero without an owner counts as the player's own. The guard's heroes get theirs in
        // updateRival before they reach the grid.
        const owner = hero.entiyId ?? Cache.role.entityId;
        // Details need a known kind of owner and a roleId, and the hero must not be hired. If one
        // of these fails, the player reads a notice instead.
        if (owner && KNOWN.includes(owner.type) && hero.roleId && !hero.isEmploy) viewHero(owner, hero.roleId);
        else notices.roll(Lang.get('该英雄来自异域，无法查看'));
      });
    });
  }
  private get cells() {
    const { item_1, item_2, item_3, item_4, item_5 } = this.view;
    return [item_1, item_2, item_3, item_4, item_5];
  }
  private get bars() {
    const { bar_1, bar_2, bar_3, bar_4, bar_5 } = this.view;
    return [bar_1, bar_2, bar_3, bar_4, bar_5];
  }
  get isHasRole(): boolean {
    return this.heroes.size > 0;
  }
  get isFull(): boolean {
    // Fallen heroes are gone from the map by now: a party of five with one dead has size 4 and is
    // not full, so challenge asks first.
    return this.heroes.size === CELLS;
  }
  set isMy(isMy: boolean) {
    this.view.c_boss.selectedPage = isMy ? 'playerSide' : 'opponentSide';
  }
  updateByRoles(heroes: Map<number, HeroItemData>): void {
    // The map is kept as it is, not copied; whoever changes it later also changes what isHasRole,
    // isFull and the presses see.
    this.heroes = heroes;
    this.cells.forEach((cell, i) => {
      const hero = heroes.get(i + 1);
      const bar = this.bars[i]!;
      // Cell and bar vanish together on an empty place. The old hero data stays in the hidden
      // cell, which does no harm as the press looks into the map.
      cell.visible = bar.visible = !!hero;
      if (!hero) return;
      cell.heroItemData = hero;
      bar.max = hero.max;
      bar.value = hero.value;
    });
  }
}

/** A guard's window: both sides with their remaining life. */
export class ThunderBossWindow extends BaseWindow<Fields> {
  private point!: SThunderPoint;

  constructor() {
    super(PackNameEnum.Thunder, 'ThunderBossWindow');
  }
  override initOptUI(): void {
    const { grid_my, grid_boss, btn_formation, btn_battle } = this.view;
    grid_my.isMy = true;
    grid_boss.isMy = false;
    btn_formation.onClick(this, this.arrange);
    btn_battle.onClick(this, this.challenge);
  }
  override addListenerOnShow(): void {
    // A changed formation redraws the window for the place it already shows, including new
    // requests for life and rival.
    this.addAutoNetEvent(NetEventName.FormationUpdate, this, () => this.updateAll(this.point));
  }
  override updateAll(place: SThunderPoint): void {
    // Stored before any request goes out, because updateMy compares its answer with this.point.
    this.point = place;
    const { view } = this;
    view.c_fight.selectedPage = Cache.thunder.isCanSelect(place) ? 'yes' : 'no';
    view.list_item.data = RewardUtil.parseConsumeToItemDatas(copyThunderEventTable.get(place.eventId)?.rewards);
    view.txt_name_my.text = Cache.role.playerInfo?.name ?? '';
    view.avatarItem_my.look = ownLook();
    view.txt_skill_my.text = Lang.get('机兵：{0}级', Cache.robot?.fightLevel ?? 0);
    view.list_skill_my.data = getMachineSkillInfos(
      robots.skills(robots.chosen(CopyType.Thunder, 0)),
      Cache.robot?.fightAdvance ?? 0,
    );
    // Hidden until updateRival has filled it, so the guard shown before is not taken for this one.
    view.side_boss.visible = false;
    // updateMy reads the life from Cache.thunder, so it has to wait for this answer.
    GameProxy.thunder.getHeroLife(() => this.updateMy(place));
    this.updateSkillBtns();
  }
  /** Tells how many skills of each grade the player has. */
  private updateSkillBtns(): void {
    const { btn_0, btn_1, btn_2 } = this.view;
    GameProxy.thunder.getSkills((ids) => {
      // A skill without a table row gives undefined and is counted on no button. Grades 1, 3 and 3
      // give the titles "1", "" and "2"; a count of zero is left blank.
      const grades = ids.map((id) => skillTable.get(id)?.grade);
      [btn_0, btn_1, btn_2].forEach((button, i) => {
        button.title = String(grades.filter((grade) => grade === i + 1).length || '');
      });
    });
  }
  private updateMy(place: SThunderPoint): void {
    // The list is built before the loop below removes the fallen, so a hired hero without life is
    // still part of what is sent.
    const party = Cache.formation.getHeroItemDatas(CopyType.Thunder);
    // those who are shown here are those who fight
    GameProxy.thunder.setEmployArrange(placesOf(party));
    // Strength of the party with its fallen heroes. It must be summed before the loop, as the
    // difference to the later sum is what the fallen take away.
    const whole = [...party.values()].reduce((sum, { role }) => sum + (role?.combat ?? 0), 0);
    for (const [cell, hero] of party) {
      const life = Cache.thunder.getHeroLife(hero.roleId, fighterOf(hero));
      // A hero without a stored life keeps the value and max it came with.
      if (life) Object.assign(hero, { value: life.blood, max: life.maxLife });
      // Deleting the current entry while walking through a Map is allowed and skips no other
      // entry.
      if (hero.value <= 0) party.delete(cell);
    }
    this.view.grid_my.updateByRoles(party);
    GameProxy.thunder.getRivalInfo(place, (rival, own, base) => {
      // The answer may come when the window is closed or already shows another place. Places are
      // compared as objects, so the same place in a fresh object counts as another one.
      if (!this.isShow || this.point !== place) return;
      const left = [...party.values()].reduce((sum, { role }) => sum + (role?.combat ?? 0), 0);
      // The strength told by the answer is lowered by that of the fallen. With own 1200, whole
      // 1000 and left 700 it shows 1200 - 300 = 900; an empty party shows 0, and the result can't
      // drop below 0.
      this.view.txt_fight_my.text = String(party.size ? Math.max(0, own - (whole - left)) : 0);
      // Compared with the whole party, fallen included: 1200 against 1000 gives 20%. The fraction
      // is cut off, and a base of 0 gives 0%.
      this.view.txt_add_my.text = `${Lang.get('战力值')}${moreThan(own, whole)}%`;
      this.updateRival(rival, base);
    });
  }
  private updateRival(rival: SRivalPlayerInfo, base: number): void {
    const { view } = this;
    const { publicPlayer, heros, machineSkills, machineLevel, machineAdvance } = rival;
    const { name, combat, dressShows, entityId: entiyId } = publicPlayer;
    view.side_boss.visible = true;
    view.txt_name_boss.text = name;
    view.txt_fight_boss.text = String(combat);
    view.txt_add_boss.text = `${Lang.get('难度加成')}${moreThan(combat, base)}%`;
    view.txt_skill_boss.text = Lang.get('机兵：{0}级', machineLevel);
    view.avatarItem_boss.look = dressShows;
    view.list_skill_boss.data = getMachineSkillInfos(
      machineSkills.map((id) => new SkillInfo(id)),
      machineAdvance,
    );
    const standing = rivalHerosToItemDatas(heros);
    // The owner goes onto each hero because the grid's press handler asks for it; without it the
    // guard's heroes would pass for the player's own.
    for (const hero of standing.values()) Object.assign(hero, { entiyId, isGrayOnZero: true });
    view.grid_boss.updateByRoles(standing);
  }

  private arrange(): void {
    this.close();
    const { copyCfg } = Cache.thunder;
    // showSelf is handed over as a bare function and called after saving, so it is an arrow
    // function that keeps its this.
    ViewManager.showView(ModuleType.Formation, null, { copyCfg, afterSaveHandler: this.showSelf });
  }
  private readonly showSelf = (
    _arrangeId: number,
    _cells: unknown,
    employHeros: ReadonlyMap<number, HeroItemData>,
  ): void => {
    // The point outlives the closing in arrange, so the way back leads to the same guard.
    const { point } = this;
    // The hired heroes' places are kept locally and sent to the server before the event asks for
    // the window again.
    Cache.thunder.keepPlaces(employHeros);
    GameProxy.thunder.setEmployArrange(placesOf(employHeros));
    const event = copyThunderEventTable.get(point.eventId);
    Dispatcher.raise(LocalEventName.ThunderShowEventWindow, { point, event });
  };
  private challenge(): void {
    // Both answers come from the map that updateMy gave to the grid; until then it is empty and a
    // press only brings the notice.
    const { isHasRole, isFull } = this.view.grid_my;
    if (!isHasRole) notices.roll(Lang.get('至少出战一个英雄，请先布阵'));
    else if (isFull) this.doBattle();
    else {
      const few = HtmlUtil.color(Lang.get('不足5名'), Color.Red);
      ask(Lang.get('当前出战队伍{0}英雄，是否坚持出战？', few), () => this.doBattle());
    }
  }
  private doBattle(): void {
    // Raised before closing, so that the map hides the other places of the row while the player
    // looks at it.
    Dispatcher.raise(LocalEventName.ThunderZhaItem, this.point);
    this.close();
    // pressed() is called now and not when the delay ends, which ties the battle to this button
    // even if something else is pressed in between.
    timer.once(LOOK, null, enter, [this.point, pressed()]);
  }
}
