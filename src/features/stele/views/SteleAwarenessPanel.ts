/*
 * Draws the stele's attributes now and at the next level, with the price between them, and sends
 * the request to raise it. The request changes nothing here by itself: the new level comes with
 * SteleAttrUpdate, and onChange compares it with the level and sums remembered from the last
 * drawing. A risen level is announced by a floating text with the gains. Changes of items or money
 * redraw just the price, and changes of the heroes just the squad.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { steleSacredSquadTable } from '#core/tables/t_stele_sacred_squad';
import { Color } from '#core/values/Color';
import type { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { GTextField } from '#engine/interface/GTextField';
import { Tween } from '#engine/stage/Tween';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { AttrInfo } from '#rules/heroes/AttrInfo';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { SteleAwarenessPanel as Fields, SteleAttrItem as ItemFields } from '#ui/fields/Stele';
import { redDots } from '#ui/hooks/redDots';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabView } from '#ui/views/BaseTabView';
import { RedTip } from '#widgets/reddots/RedTip';
import { showSquad } from './squad';

const HIGHLIGHT = '#58E03D';
/** Below the middle of the screen. */
const [FLOAT_FROM, FLOAT_TO] = [150, 100];
const SHINE = 'UI_yswl_02';
const RISE = ['UI_shengji_01', 'UI_shengji_02'];
const SHORT = 1200;

/** An attribute of a level, with the bonus for stars. */
function gainOf(info: AttrInfo, isNext: boolean): number {
  return (isNext ? info.nextValue : info.value) + Cache.stele.getAddition(info.type, isNext);
}
export class SteleAttrItem extends ListRenderer<AttrInfo, ItemFields> {
  /**
   * The list hands its extData over as isMax. At the highest level the second column repeats the
   * current values, as there is no next one.
   */
  override setData(info: AttrInfo, _index?: number, _length?: number, isMax?: unknown): void {
    super.setData(info);
    const text = (isNext: boolean): string => {
      const ofStars = HtmlUtil.color(`(+${Cache.stele.getAddition(info.type, isNext)})`, Color.LightGreen);
      return gainOf(info, isNext) + ofStars;
    };
    this.view.txt_name.text = info.name;
    this.view.txt_value.text = text(false);
    this.view.txt_add.text = text(!isMax);
  }
}

/** The stele's amplification: what it adds to every hero, and the price of the next level. */
export class SteleAwarenessPanel extends BaseTabView<Fields> {
  private infos: AttrInfo[] = [];
  /** What the shown level brings. */
  private sums: number[] = [];
  /**
   * The level last drawn; onChange takes a higher one in the cache as a rise.
   */
  private shownLevel = 0;
  private float?: GTextField;

  override initOptUI(): void {
    this.loadBg('matrix_bg.jpg', 'loader_bg', PackNameEnum.Stele);
    this.view.btn_ok.onClick(this, this.upgrade);
    redDots.attach(RedTip.SteleUpLevel, this.view.btn_ok);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.SteleAttrUpdate, this, this.onChange);
    this.addAutoNetEvent(NetEventName.SteleHerosUpdate, this, () => showSquad(this.view));
    for (const event of [NetEventName.PackItemsUpdate, NetEventName.MoneyUpdate])
      this.addAutoNetEvent(event, this, this.showCost);
  }
  override updateAll(): void {
    this.ui3dEffect.addEffect3d(SHINE, this.view.cnt);
    showSquad(this.view);
    this.showAttributes();
  }
  /**
   * A part that the price lacks leaves its item untouched. At the highest level the items are
   * hidden by the c_max page, not here.
   */
  private showCost(): void {
    const [first, second] = RewardUtil.parseConsumeToItemDatas(Cache.stele.amplification?.cost);
    if (first) this.view.costItem1.setData(first);
    if (second) this.view.costItem2.setData(second);
  }
  private showAttributes(): void {
    const { view } = this;
    const { steleAttr, isMaxAttrLevel: isMax } = Cache.stele;
    if (!steleAttr) return;
    const { level, totalStar, addition } = steleAttr;
    const now = AttrUtil.getAttrInfos(steleSacredSquadTable.get(level)?.attributes);
    const next = AttrUtil.getAttrInfos(steleSacredSquadTable.get(level + 1)?.attributes);
    this.infos = now.length ? now : AttrUtil.getAttrInfos(steleSacredSquadTable.get(1)?.attributes);
    // Rows of the two levels are matched by position, so both must list the same attributes in the
    // same order. A value of 100 followed by 120 gives an addValue of 20. At the highest level
    // there is no next row to read, hence the fixed 0.
    this.infos.forEach((info, i) => {
      info.addValue = isMax ? 0 : next[i]!.value - info.value;
    });
    this.shownLevel = level;
    // A new array each time, which lets onChange hold on to the old sums while this method
    // replaces them.
    this.sums = this.infos.map((info) => gainOf(info, false));
    this.showCost();
    view.c_max.selectedPage = isMax ? 'highestLevel' : 'belowHighest';
    view.btn_ok.grayed = isMax;
    view.txt_curLevel.text = Lang.get('{0}级', level);
    view.txt_nextLevel.text = isMax ? Lang.get('已达到最高等级') : Lang.get('{0}级', level + 1);
    const green = (text: string | number): string => HtmlUtil.color(text, HIGHLIGHT);
    const tip = '（历史供奉英雄最高总星数为：{0}，星级加成：{1}）';
    // The addition is in hundredths of a percent: 250 is shown as 2.5%.
    view.txt_tip.text = Lang.get(tip, green(totalStar), green(`${addition / 100}%`));
    // Set ahead of the data so that the rows are drawn with the flag of this level.
    view.list_attr.extData = isMax;
    view.list_attr.data = this.infos;
  }
  private upgrade(): void {
    if (Cache.stele.isMaxAttrLevel) notices.roll(Lang.get('已达到最高等级'));
    else if (RewardUtil.isEnoughConsume(Cache.stele.amplification?.cost, true, true)) {
      GameProxy.stele.upgradeSteleAmpl();
      // Plays as soon as the request is sent; the figures follow when the attributes are updated.
      this.ui3dEffect.addEffect3d('UI_cgsj_01', this, SHORT);
    }
  }

  /** Announces a new level; a changed bonus for stars is only drawn. */
  private onChange(): void {
    // Level and sums must be read before showAttributes, which overwrites both. If a sum goes from
    // 300 to 345, the line ends in +45. An attribute without an earlier sum counts from 0.
    const hasRisen = (Cache.stele.steleAttr?.level ?? 0) > this.shownLevel;
    const before = this.sums;
    this.showAttributes();
    if (hasRisen)
      this.showGains(this.infos.map(({ name }, i) => `${name}+${this.sums[i]! - (before[i] ?? 0)}`).join('\n'));
  }
  /**
   * One text field serves all announcements, so each call has to undo what the last one left, such
   * as the alpha of 0.6.
   */
  private showGains(text: string): void {
    this.float ??= new GTextField();
    const { float } = this;
    float.setup({ font: 'ruizi', size: 22, color: Color.Color_12, leading: 4, stroke: 1, strokeColor: '#000000' });
    float.text = text;
    float.setPivot(0.5, 0.5, true);
    float.touchable = false;
    float.alpha = 1;
    // The middle of the screen in the panel's own coordinates, since the text becomes a child of
    // the panel.
    const { y: middle } = this.globalToLocal(0, root.height / 2);
    float.setXY(this.width / 2 - 100, middle + FLOAT_FROM);
    this.addChild(float);
    // Stops a flight that is still under way. Otherwise its end would remove the field while the
    // new text is showing.
    Tween.clearAll(float);
    const away = (): void => void float.removeFromParent();
    // The second leg, started when the first ends: in one second the text climbs 50, from 150 to
    // 100 below the middle, fades to 0.6 and is removed.
    const rise = (): void => void Tween.to<GObject>(float, { y: middle + FLOAT_TO, alpha: 0.6 }, 1000, 'linear', away);
    // The first leg: the text slides 100 to the right, to the panel's centre, in 200 milliseconds.
    Tween.to<GObject>(float, { x: this.width / 2 }, 200, 'quadOut', rise);
    for (const effect of RISE) this.ui3dEffect.addEffect3d(effect, this, SHORT, 0, FLOAT_FROM);
  }
}
