import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { GuideRow } from '#core/tables/t_guide';
import type { GObject } from '#engine/interface/GObject';
import { GameProxy } from '#net/GameProxy';
import type { FormationSelectInfo } from '#rules/formation/FormationSelectInfo';
import { freeCell, GRID_SIZE, move, type Placement, refusal } from '#rules/formation/grid';
import { HeroItemData, HeroItemLabel } from '#rules/heroes/HeroItemData';
import type { Main } from '#ui/fields/Formation';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { LayerManager } from '#ui/views/LayerManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { showCampBonus } from '#widgets/cells/campButton';
import type { PhyleIconList } from '#widgets/cells/listCells';
import type { FormationGrid2 } from './FormationGrid2';

interface Kind {
  copyType: number;
  text: string;
  /** Offered once this module is open. */
  module?: ModuleType;
}
const KINDS: Kind[] = [
  { copyType: 2, text: '主线剧情' },
  { copyType: 5, text: '竞技场', module: ModuleType.Arena },
  { copyType: 11, text: '决赛', module: ModuleType.Champion },
  { copyType: 21, text: '周决赛', module: ModuleType.WeekChampion },
];

/** Who fights, and where they stand. */
export class FormationModule extends BaseModule<Main> {
  private info?: FormationSelectInfo;
  private copyType = 2;
  private placed: Placement = new Map();

  constructor() {
    super(ModuleType.Formation, PackNameEnum.Formation, 'Main', LayerManager.UI_Popup);
  }
  private get grid(): FormationGrid2 {
    return this.view.formationGrid;
  }
  private get phyles(): PhyleIconList {
    return this.view.phyleIconList;
  }

  override initOptUI(): void {
    const { view, grid } = this;
    this.loadBg('bg.jpg');
    view.list_type.on('clickItem', this, () => this.choose(view.list_type.selectedData as Kind));
    view.list_hero.extData = { selectHandler: (data: HeroItemData) => this.cellOf(data) > 0 };
    view.list_hero.on('clickItem', this, () => this.press(view.list_hero.selectedData as HeroItemData));
    this.phyles.setChangeHandler(this, this.updateHeros);
    grid.onPop = (cell) => this.change(() => this.placed.delete(cell));
    grid.onMove = (from, to) =>
      this.change(() => move(this.placed, from, to) || notices.roll(Lang.get('坦克只能放在第1排')));
    view.btn_onekey.onClick(this, this.fill);
    view.btn_ok.onClick(this, this.save);
    view.btn_return.onClick(this, () => ViewManager.hideView(ModuleType.Formation));
    view.btn_buff.on('click', this, () =>
      ViewManager.showView(ModuleType.Formation, PanelType.FormationRestraintWindow, { phyles: this.races }),
    );
    view.btn_zhanjian.onClick(this, () => ModuleUtil.isModuleOpen(ModuleType.ZhanJian, undefined, true));
  }

  override updateAll(info?: FormationSelectInfo): void {
    this.info = info?.copyCfg ? info : undefined;
    const { list_type, c_team, c_show, c_robot } = this.view;
    c_team.selectedIndex = 0;
    c_show.selectedIndex = 0;
    c_robot.selectedIndex = 0;
    const own = this.info?.copyCfg;
    const kinds = own
      ? [{ copyType: own.type, text: Lang.get('队伍') }]
      : KINDS.filter(({ module }) => module === undefined || ModuleUtil.isModuleOpen(module, null, false));
    list_type.data = kinds;
    list_type.setSelectedIndex(0);
    this.phyles.selectedIndex = 0;
    this.choose(kinds[0]!);
  }
  /** A kind of fight without a party of its own starts with that of the main line. */
  private choose({ copyType }: Kind): void {
    this.copyType = copyType;
    const known = Cache.formation.getFormation(copyType);
    const roles = known.size ? known : Cache.formation.getMainRoles();
    this.placed = new Map([...roles].map(([cell, role]) => [cell, new HeroItemData(role)]));
    this.updateHeros();
    this.onGridUpdate();
  }

  private cellOf({ roleId }: HeroItemData): number {
    for (const [cell, data] of this.placed) if (data.roleId === roleId) return cell;
    return 0;
  }
  private get cards(): HeroItemData[] {
    return Cache.player.getRolesByPhyle(this.phyles.selectedValue).map((role) => new HeroItemData(role));
  }
  private updateHeros(): void {
    this.view.list_hero.setVirtualData(this.cards);
  }
  private change(step: () => unknown): void {
    step();
    // a refresh of the list would press the card once more
    this.updateHeros();
    this.onGridUpdate();
  }
  private press(hero: HeroItemData): void {
    const cell = this.cellOf(hero);
    if (cell) {
      this.change(() => this.placed.delete(cell));
      return;
    }
    const reason = refusal(this.placed, hero);
    if (reason) notices.roll(Lang.get(reason));
    else this.change(() => this.placed.set(freeCell(this.placed, hero)!, hero));
  }
  private fill(): void {
    this.change(() => {
      this.placed.clear();
      for (const hero of this.cards) {
        if (this.placed.size === GRID_SIZE) return;
        if (!refusal(this.placed, hero)) this.placed.set(freeCell(this.placed, hero)!, hero);
      }
    });
  }

  /** Whoever could still join. */
  override guideTarget({ target, child }: GuideRow): GObject | null | undefined {
    if (target !== 'list_hero' || child >= 0) return undefined;
    const place = this.cards.findIndex((hero) => !this.cellOf(hero) && !refusal(this.placed, hero));
    return place < 0 ? null : (this.view.list_hero.itemAt(place) ?? undefined);
  }

  private get races(): number[] {
    return [...this.placed.values()].map(({ hero }) => hero?.phyle ?? 0);
  }
  private onGridUpdate(): void {
    const { view } = this;
    this.grid.show(this.placed);
    view.txt_fight.text = String([...this.placed.values()].reduce((sum, { role }) => sum + (role?.combat ?? 0), 0));
    showCampBonus(view.btn_buff, this.races);
  }

  private save(): void {
    if (!this.placed.size) {
      notices.roll(Lang.get('至少出战1个英雄'));
      return;
    }
    const { info, copyType } = this;
    const own = [...this.placed].filter(([, { label }]) => label !== HeroItemLabel.Employ);
    const cells = { 0: Object.fromEntries(own.map(([cell, { roleId }]) => [roleId, cell])) };
    const { defArrangeId } = Cache.formation;
    const done = (): void => {
      info?.afterSave?.(defArrangeId, cells);
      if (!info || info.isTip) notices.roll(Lang.get('保存编队成功'));
    };
    if (info?.isSave === false) done();
    else GameProxy.formation.updateFormation(copyType, defArrangeId, cells, done);
    if (info?.isAutoClose !== false && info) ViewManager.hideView(ModuleType.Formation);
  }
}
