/*
 * Shows one corps at its present and its next stage and lets the player raise it. updateAll stores
 * which corps is meant, and refresh then draws the view from the cache, again after each change of
 * the stages or the bag. A press on the upgrade button checks the cost and sends the request;
 * notice and effects wait for the answer, while the new stage arrives through the MachineStoryInfo
 * event. The 3D model is not rebuilt on every refresh, for which the view remembers the figure
 * shown.
 */
import { Vector3 } from 'three/src/math/Vector3.js';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { ArmyCorpsRow } from '#core/tables/t_army_corps';
import { StringUtil } from '#core/values/StringUtil';
import { root } from '#engine/interface/GRoot';
import type { Sprite3D } from '#engine/world/scene/Sprite3D';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { setMood } from '#render/Mood';
import {
  getArmyGroupCfgByTypeAndLevelAndSuitLevel,
  getCorpsCfgByType,
  getCorpsNumByLevel,
  getGroupSuitActiveLevel,
  SUITS,
} from '#rules/army/corps';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { type Reward, readRewards } from '#rules/items/rewardText';
import type { MachineDetailView as Fields } from '#ui/fields/MachineStory';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';

/** Colours of a corps that the player doesn't have yet. */
const DARK = { key: '#33384e', shade: '#191c2c', rim: '#59618a', rimStrength: 0.6 };
/** Place and size, in percent, of a figure that just fills its area. */
const USUAL = { x: 360, y: 460, scale: 60 };
const SHINING = 5000;
const ABOVE = -250;
const DOT = { x: 1.2, y: 1.2 };
/** Degrees at which a figure looks at the player. */
const FACING = -180;

/** One corps: its present and its next effects, and the suits of its group. */
export class MachineDetailView extends BaseModule<Fields> {
  private group = 0;
  private corps = 0;
  /** The model and the light that are shown now. */
  private figure = '';

  constructor() {
    super(null, PackNameEnum.MachineStory, 'MachineDetailView');
  }
  override initOptUI(): void {
    this.loadBg('detailBg.jpg', 'loader_bg', PackNameEnum.MachineStory);
    const { turnArea, modelArea } = this.view;
    turnArea.opaque = true;
    // A press on turnArea is passed on as if it had begun on modelArea.
    turnArea.on('down', this, (press) => modelArea.event('down', press));
    this.view.btn_upgrade.onClick(this, this.rise);
    // The group is read at the time of the press, so one handler serves whichever corps is shown.
    this.view.btn_suitOverview.onClick(this, () =>
      ViewManager.showView(ModuleType.MachineStory, PanelType.MachineSuitWindow, this.group),
    );
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.MachineStoryInfo, this, this.refresh);
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, this.refresh);
    // for developers who look for a figure's `position` and `scale`
    this.addAutoLocalEvent('machine', this, this.placeModel);
  }
  /**
   * Group and corps have to be stored before refresh, since rows and cost are looked up with them.
   */
  override updateAll({ groupType, corpsType }: { groupType: number; corpsType: number }): void {
    this.group = groupType;
    this.corps = corpsType;
    this.view.turnArea.height = root.height / 2;
    this.refresh();
  }
  /**
   * Looked up anew on each access, so it follows the cache; `now` is missing while the corps is
   * locked, `next` once the last stage is reached.
   */
  private get rows(): ReturnType<typeof getCorpsCfgByType> {
    return getCorpsCfgByType(Cache.machineStory.corps, this.group, this.corps);
  }

  private refresh(): void {
    const { view, group, corps } = this;
    const { now, next } = this.rows;
    // A locked corps has no present row, so its name and model come from the first stage it can
    // reach.
    const row = now ?? next;
    if (!row) return;
    const nothing = Lang.get('无');
    view.txt_corpsName.text = row.name;
    view.txt_stage.text = now ? StringUtil.getChineseNum(now.stage) + Lang.get('阶') : '';
    view.txt_currentEffect.text = now?.effect ?? nothing;
    view.txt_nextEffect.text = next?.effect ?? nothing;
    view.txt_lastStage.text = now?.effect ?? nothing;
    view.c_state2.selectedPage = next ? 'nextStage' : 'lastStage';
    // Locked, can rise, or at the last stage. The check of row above ensures that a corps without
    // `now` has a `next`, so the button is disabled only in the third case.
    view.btn_upgrade.title = Lang.get(!now ? '解 锁' : next ? '进 化' : '已满级');
    view.btn_upgrade.enabled = !!next;
    const { cost } = this;
    if (cost) {
      view.loader_costItemIcon.url = new ItemData(cost.id).getIconRes();
      view.txt_costAmount.text = String(cost.count);
    }
    RedTipUtil.setCompRedTip(view.btn_upgrade, Cache.machineStory.isCorpsHaveRed(group, corps), undefined, DOT);
    this.showSuits();
    this.showModel(row, !now);
  }
  private showSuits(): void {
    const { view, group } = this;
    const all = Cache.machineStory.corps;
    const lines = [view.txt_threeCorpsSuit, view.txt_sixCorpsSuit];
    const marks = [view.c_suit3, view.c_suit6];
    // A group without an active suit yields 0 here, and the name is then taken from generation 1.
    const shown = getGroupSuitActiveLevel(all, group, SUITS[0]) || 1;
    view.txt_suitName.text =
      getArmyGroupCfgByTypeAndLevelAndSuitLevel(group, shown, SUITS[0])?.name ?? Lang.get('套装');
    // SUITS, lines and marks belong together by index: first the suit of three, then that of six.
    for (const [i, need] of SUITS.entries()) {
      const active = getGroupSuitActiveLevel(all, group, need);
      // Without an active suit the line shows the progress towards generation 1, for example 2/3,
      // and the mark stays at 0. With generation 2 active it counts the corps for that generation.
      const generation = active || 1;
      const name = Lang.get(
        '{0}代套装({1}/{2})：',
        StringUtil.getChineseNum(generation),
        getCorpsNumByLevel(all, group, generation),
        need,
      );
      lines[i]!.text = name + (getArmyGroupCfgByTypeAndLevelAndSuitLevel(group, generation, need)?.effect ?? '');
      marks[i]!.selectedIndex = active ? 1 : 0;
    }
  }
  private showModel({ corps, picture, position, scale }: ArmyCorpsRow, isLocked: boolean): void {
    const figure = `${corps}#${isLocked}`;
    // Bag and stage events call refresh often; the same corps in the same state keeps its model.
    // Unlocking changes the key from `7#true` to `7#false`, so the model is added again without
    // the dark colours.
    if (figure === this.figure) return;
    this.figure = figure;
    const model = this.ui3dEffect.addModel3d(URLManager.getUIModel(picture), this.view.modelArea) as Sprite3D | null;
    if (!model) return;
    model.transform.localRotationEulerY = FACING;
    // The dark mood marks a corps that is still locked; a model without a scene is left as it is.
    if (isLocked && model.scene) setMood(model.scene, DARK);
    // The table holds the place as text, x and y parted by `#`.
    const [x, y] = position.split('#').map(Number);
    this.placeModel(x, y, scale);
  }
  /**
   * A value left out falls back to USUAL, which means no shift and a scale of 1.
   */
  private placeModel(x = USUAL.x, y = USUAL.y, scale = USUAL.scale): void {
    const { transform } = this.ui3dEffect.model3d as Sprite3D;
    // USUAL is the zero point: `400#460` with scale 90 gives a factor of 90 / 60 = 1.5 and a shift
    // of 40 in x and 0 in y.
    transform.localScale = new Vector3().setScalar(scale / USUAL.scale);
    this.ui3dEffect.resetModelPos(this.view.modelArea, x - USUAL.x, y - USUAL.y);
  }
  override onHide(): void {
    this.ui3dEffect.clearModel3d();
    // The model has just been cleared. If the old key stayed, reopening the same corps would skip
    // showModel and leave the area empty.
    this.figure = '';
    super.onHide();
  }

  /**
   * Only the first entry of the cost counts. At the last stage there is no next row and the result
   * is undefined.
   */
  private get cost(): Reward | undefined {
    return readRewards(this.rows.next?.cost)[0];
  }
  private rise(): void {
    const { cost, group, corps } = this;
    // Read before the request, because by the time of the answer the cache may hold the new stage,
    // and an unlocking would be announced as an evolution.
    const { now } = this.rows;
    // Ends here without a request if there is no next stage or the bag holds too little.
    if (!cost || !ItemUtil.isEnough(cost.id, cost.count, true)) return;
    GameProxy.machineStory.activeCorps(group, corps, () => {
      notices.roll(Lang.get(now ? '进化' : '解锁') + Lang.get('成功'));
      // the player may look at another one by now
      if (corps !== this.corps) return;
      // Only the effects are played here; texts and model follow from refresh.
      this.ui3dEffect.addEffect3d('UI_shengji_01', this.view.modelArea, SHINING, 0, ABOVE);
      this.ui3dEffect.addEffect3d('UI_shengji_02', this.view.effectPosition, SHINING);
    });
  }
}
