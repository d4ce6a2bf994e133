/*
 * Prepares the line-up for a training lesson and starts it. updateAll fills party, a map from
 * place to hero, from the lesson's row; choosing, removing and moving change that map, and
 * showParty redraws the cells from it. The added hero isn't stored apart but found by chosen as
 * the fighter whose kind isn't in fixed. confirm turns the fighters into a Lesson and hands it to
 * enterCopy, with closed places left out.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { TrainRow } from '#core/tables/t_train';
import { Drag } from '#engine/interface/Drag';
import { record } from '#net/records';
import { TPlayerRole } from '#protocol/playerrows';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { FormationPhyleAttrInfo } from '#rules/formation/FormationPhyleAttrInfo';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { USUAL_FRAME } from '#rules/player/DressType';
import { ownLook } from '#rules/player/ownLook';
import type {
  HeroSelectWindow as Fields,
  TrainHeroItem as PlaceFields,
  TrainSelectItem as SelectFields,
} from '#ui/fields/Training';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { DROP, DragDropManager } from '#ui/parts/DragDropManager';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { showCampBonus } from '#widgets/cells/campButton';
import type { HeroItem } from '#widgets/cells/HeroItem';
import type { Lesson } from '../training';

/**
 * Places count from 1, so a place that was found is truthy. The literal types let cell build the
 * names of view fields that the compiler can check.
 */
const PLACES = [1, 2, 3, 4, 5] as const;

/**
 * Place 0 stands for a hero without a place, as when the table gives none.
 */
interface Placed {
  role: TPlayerRole;
  place: number;
}
/** Reads a hero from the table's format: id, star, level and perhaps a place. */
const placed = ({ place = 0, ...hero }: TrainRow['fixedHeroesList'][number]): Placed => ({
  role: record(TPlayerRole, hero),
  place,
});

interface Position {
  index: number;
  role?: TPlayerRole;
  isForbid?: boolean;
}
/** A place in a line-up. */
export class TrainHeroItem extends ListRenderer<Position, PlaceFields> {
  override setData(position: Position): void {
    super.setData(position);
    const { role, isForbid, index } = position;
    const { heroItem, c_canSelect } = this.view;
    this.itemIndex = index;
    c_canSelect.selectedPage = isForbid ? 'closed' : 'open';
    heroItem.visible = !!role;
    if (role) heroItem.setData(role);
  }
}

/** A hero that can be chosen. */
export class TrainSelectItem extends ListRenderer<TPlayerRole, SelectFields> {
  override setData(role: TPlayerRole): void {
    super.setData(role);
    this.view.heroItem.setData(role);
  }
}

/** Shows both line-ups of a lesson; the player adds the missing hero, and can move the others. */
export class HeroSelectWindow extends BaseWindow<Fields> {
  private row!: TrainRow;
  /** Heroes of the lesson itself, by their kind. */
  private readonly fixed = new Set<number>();
  /**
   * By place. It may hold a hero on a closed place; such a hero is drawn but isn't among the
   * fighters.
   */
  private readonly party = new Map<number, TPlayerRole>();
  private carried?: HeroItem;

  constructor() {
    super(PackNameEnum.Training, 'HeroSelectWindow');
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('selectBg.png');
    view.playerAvatarItem.look = ownLook();
    view.playerAvatarItem.touchable = false;
    view.playerAvatarItem2.touchable = false;
    for (const place of PLACES) this.wire(this.cell(place), place);
    view.list_hero.on('clickItem', this, () => this.choose(view.list_hero.selectedData as TPlayerRole));
    view.btn_cancel.onClick(this, this.teach);
    view.btn_buff.on('click', this, () => {
      this.showBonus();
      ViewManager.showView(
        ModuleType.Formation,
        PanelType.FormationRestraintWindow,
        FormationPhyleAttrInfo.of(this.races),
      );
    });
    view.btn_ok.onClick(this, this.confirm);
  }
  /**
   * Side m is the player's line-up and t the foes': place 3 with t gives tPos3.
   */
  private cell(place: (typeof PLACES)[number], side: 'm' | 't' = 'm'): TrainHeroItem {
    return this.view[`${side}Pos${place}`];
  }
  /** A press removes the chosen hero, dragging swaps two places. */
  private wire(cell: TrainHeroItem, place: number): void {
    cell.on('click', this, () => {
      const role = this.party.get(place);
      // Heroes of the lesson can't be removed, just the one the player has added.
      if (!role || this.fixed.has(role.heroId)) return;
      this.party.delete(place);
      // Clears the mark in the list too, since the hero marked there no longer stands in the
      // line-up.
      this.view.list_hero.setSelectedIndex(-1);
      this.showParty();
      this.showBonus();
    });
    Drag.enable(cell);
    cell.on('dragStart', this, () => {
      const role = this.party.get(place);
      if (!role) {
        // There is nothing to carry from an empty place, so the drag is ended before
        // DragDropManager takes part.
        Drag.stop();
        return;
      }
      // The carried figure is created at the first drag and used again for later ones.
      this.carried ??= FuiUtil.createComponent(PackNameEnum.Common, 'HeroItem') as unknown as HeroItem;
      this.carried.setData(role);
      // Hides the figure in its cell while the copy is carried. showParty makes it visible again
      // when the drag ends.
      cell.view.heroItem.visible = false;
      DragDropManager.inst.startDrag(cell, this.carried, place);
    });
    // The place given to startDrag arrives here as from. The drop just raises the event, and move
    // does the exchange.
    cell.on(DROP, this, (_source: unknown, from: number) =>
      Dispatcher.raise(LocalEventName.TrainingMoveItem, from, place),
    );
  }

  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.TrainingMoveItem, this, this.move);
    // wherever the drag ends, each figure goes back to a place
    DragDropManager.inst.dragAgent.on('dragEnd', this, this.showParty);
  }
  override updateAll(row: TrainRow): void {
    if (!row) return;
    this.row = row;
    const { view } = this;
    // Without a monster row there are no foes to draw; confirm then refuses to start.
    const { monstersList = [] } = CopyConfig.getMonsterCfg(row.copyMonsterId) ?? {};
    const foes = monstersList.map(({ id, star = 0, level = 0, place }) => placed({ heroId: id, star, level, place }));
    view.playerAvatarItem2.heroId = foes[0]?.role.heroId ?? 0;
    view.playerAvatarItem2.headBoxId = USUAL_FRAME;
    const own = row.fixedHeroesList.map(placed);
    // The window can be shown again for another lesson, so what is left of the former one has to
    // go first.
    this.fixed.clear();
    this.party.clear();
    for (const { place, role } of own) {
      this.fixed.add(role.heroId);
      this.party.set(place, role);
    }
    for (const place of PLACES) {
      // Foes have to be listed by place without gaps. With places 1 and 3, index 1 holds the foe
      // of place 3, which doesn't match place 2, and index 2 is empty, so neither place shows a
      // foe.
      const foe = foes[place - 1];
      const cell = this.cell(place, 't');
      cell.setData({ index: place, role: foe?.place === place ? foe.role : undefined });
      cell.touchable = false;
    }
    view.txt_smallTitle.text = row.subTitle;
    // The role objects are made once here. choose compares them by identity, so the list and party
    // have to share them.
    view.list_hero.data = row.selectableHeroesList.map((hero) => placed(hero).role);
    this.showParty();
    // the bonus shines up with the hero whom the player adds
    showCampBonus(view.btn_buff, []);
    this.teach();
  }
  private teach(): void {
    ViewManager.showView(ModuleType.Training, PanelType.TrainingWindow, this.row);
  }
  private isClosed(place: number): boolean {
    return this.row.closedPositionsList.includes(place);
  }
  private showParty(): void {
    for (const index of PLACES)
      this.cell(index).setData({ index, role: this.party.get(index), isForbid: this.isClosed(index) });
  }
  private showBonus(): void {
    showCampBonus(this.view.btn_buff, this.races);
  }
  /** Those who fight: nobody does on a closed place. */
  private get fighters(): [place: number, role: TPlayerRole][] {
    // The bonus, the search for the added hero and the lesson sent to the server all build on this
    // filter.
    return [...this.party].filter(([place]) => !this.isClosed(place));
  }
  private get races(): number[] {
    return this.fighters.map(([, { heroId }]) => HeroConfig.getById(heroId)?.phyle ?? 0);
  }

  private move(from: number, to: number): void {
    const role = this.party.get(from);
    const other = this.party.get(to);
    // Nothing moves onto a closed place or from an empty one. Only the target is tested for being
    // closed, so a hero can still be dragged off such a place.
    if (!role || from === to || this.isClosed(to)) return;
    this.party.set(to, role);
    // An occupied target swaps: from 2 to 4, the hero of 4 goes to 2. With an empty target the old
    // place has to be deleted, or the hero would stand on both.
    if (other) this.party.set(from, other);
    else this.party.delete(from);
    this.showParty();
  }
  /**
   * Worked out anew from party, so it still finds the added hero after a move. A hero of the same
   * kind as a fixed one doesn't count as added.
   */
  private get chosen(): [place: number, role: TPlayerRole] | undefined {
    return this.fighters.find(([, { heroId }]) => !this.fixed.has(heroId));
  }
  private choose(role: TPlayerRole): void {
    const { chosen } = this;
    // The same object means that this very hero stands there already.
    if (chosen?.[1] === role) {
      notices.roll(Lang.get('该英雄已在阵容中'));
      return;
    }
    // A new choice takes the place of the former one. Otherwise the lowest free open place is
    // used: with 1 and 3 taken and 2 closed, that is 4. If there is none, nothing changes.
    const place = chosen?.[0] ?? PLACES.find((each) => !this.party.has(each) && !this.isClosed(each));
    if (!place) return;
    this.party.set(place, role);
    this.showParty();
    this.showBonus();
  }
  private confirm(): void {
    const { row, chosen } = this;
    // The lesson's own heroes aren't enough to start; one has to be added on an open place.
    if (!chosen) {
      notices.roll(Lang.get('请至少在选择框选择一位英雄上阵'));
      return;
    }
    if (!CopyConfig.getMonsterCfg(row.copyMonsterId)) {
      Framework.logError(`找不到t_copy_monster表里id =${row.copyMonsterId}的配置，请策划检查配置`);
      return;
    }
    const copy = CopyConfig.getCfgByCopyType(CopyType.Training)!;
    // Turns the pairs round: party has place to hero, the lesson wants hero id to place, so [2,
    // hero 101] becomes { 101: 2 }.
    const lesson: Lesson = {
      trainID: row.id,
      arrangeId: row.arrangeId,
      selectHeroPos: Object.fromEntries(this.fighters.map(([place, { heroId }]) => [heroId, place])),
    };
    // The map belonging to the monsters comes first, and the copy's own map is used if they have
    // none.
    Cache.copy.enterCopy(copy.id, CopyConfig.getMapId(row.copyMonsterId) ?? copy.mapId, lesson, { showFormat: false });
    this.close();
  }
  override onHide(): void {
    DragDropManager.inst.cancel();
    // This listener was added with a plain on to the shared drag agent, so it is taken off by
    // hand. Left there, it would go on redrawing a hidden window.
    DragDropManager.inst.dragAgent.off('dragEnd', this, this.showParty);
    super.onHide();
  }
}
