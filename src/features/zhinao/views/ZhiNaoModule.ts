/*
 * Shows the brain screen: a picker of races, the picture, light and attributes of the chosen
 * brain, and a tab for upgrading or advancing it. A change of race takes one path: the arrows and
 * updateAll call select, which only moves the icon list, and the list's change handler calls
 * choose, which stores the race, swaps picture and light, redraws and reopens the first tab. The
 * tab panels report success through local events, and this module answers with effects on its
 * scene.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { Color } from '#core/values/Color';
import { NetEventName } from '#net/NetEventName';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { BRAINS, brainAttributes } from '#rules/heroes/brains';
import { PhyleName } from '#rules/heroes/names';
import type { Main } from '#ui/fields/ZhiNao';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { openHelp } from '#ui/views/help';
import { FlyUtil } from '#widgets/FlyUtil';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { ZhiNaoAdvancePanel } from './ZhiNaoAdvancePanel';
import { ZhiNaoUpgradePanel } from './ZhiNaoUpgradePanel';

/**
 * The order matters: the first entry opens after each change of race, and the positions decide
 * from which side a tab slides in.
 */
const TABS = [PanelType.ZhiNaoUpgradePanel, PanelType.ZhiNaoAdvancePanel];
/**
 * Indexed by race number less one, so race 3 takes 'UI_zl_hong'.
 */
const LIGHTS = ['UI_zl', 'UI_zl_lv', 'UI_zl_hong', 'UI_zl_huang', 'UI_zl_zi'];
const SHINING = 2000;
const SLIDING = 200;
const ABOVE = -150;

/** The brains of the five races, each of which strengthens its heroes. */
export class ZhiNaoModule extends BaseTabView<Main> {
  protected override className = {
    [PanelType.ZhiNaoUpgradePanel]: ['ZhiNaoUpgradePanel', ZhiNaoUpgradePanel],
    [PanelType.ZhiNaoAdvancePanel]: ['ZhiNaoAdvancePanel', ZhiNaoAdvancePanel],
  } as BaseTabView['className'];
  /**
   * Stands for no race until choose has run for the first time.
   */
  private race = 0;
  /**
   * Name of the light now on the model, kept so that choose can take it off before adding the next
   * one.
   */
  private light = '';

  override initOptUI(): void {
    const { view } = this;
    this.loadBg('moduleBg.jpg', 'loader_bg', PackNameEnum.Common);
    this.loadBg('zhinaoBg.jpg', 'zhinaoBg', PackNameEnum.ZhiNao);
    view.phyleIconList.DeleteNum = [0];
    view.phyleIconList.setChangeHandler(this, (race) => this.choose(race));
    view.btnLeft.onClick(this, () => this.select(this.race - 1));
    view.btnRight.onClick(this, () => this.select(this.race + 1));
    view.btn_jianjie.onClick(this, () => ViewManager.showView(ModuleType.ZhiNao, PanelType.ZhiNaoJianJieWindow));
    view.attrList.extData = { nameColor: Color.White, valueColor: Color.LightGreen };
  }
  override getTabTypes(): PanelType[] {
    return TABS;
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.ZhiNaoInfoUpdate, this, this.refresh);
    // Items and heroes change only what can be afforded, so the dots are redrawn and the rest is
    // left alone.
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, this.markDots);
    this.addAutoLocalEvent(LocalEventName.PlayerHerosUpdated, this, this.markDots);
    this.addAutoLocalEvent(LocalEventName.ZhiNaoUpSucceed, this, () => {
      this.shine('UI_shengji_01');
      this.shine('UI_shengji_02');
      this.shine('UI_cgsj_01', ABOVE);
    });
    this.addAutoLocalEvent(LocalEventName.ZhiNaoAdvanceSucceed, this, () => this.shine('UI_cgjj_01', ABOVE));
  }
  /** `index` is the race to show, `page` one of its tabs. */
  override updateAll(data?: { index?: number; page?: PanelType } | null): void {
    const race = data?.index ?? 0;
    // A missing or unknown index falls back to the first race.
    this.select(BRAINS.includes(race) ? race : BRAINS[0]!);
    // Must come after select, because choosing a race opens the first tab and would override the
    // page asked for.
    if (data?.page) this.setIndex(data.page);
  }
  override clickDesc(): void {
    openHelp(ModuleType.ZhiNao);
  }

  private select(race: number): void {
    // The list counts positions, not race numbers: with races numbered from 1, race 3 sits at
    // index 2.
    this.view.phyleIconList.selectedIndex = BRAINS.indexOf(race);
  }
  private choose(race: number): void {
    this.race = race;
    const { view } = this;
    this.loadBg(`brain${race}.png`, 'loader_brain', PackNameEnum.ZhiNao);
    this.ui3dEffect.removeEffect3d(this.light);
    this.light = LIGHTS[race - 1]!;
    this.ui3dEffect.addEffect3d(this.light, view.model);
    this.refresh();
    // Without isForceTab, setIndex would return early when the first tab is already open, and its
    // panel would go on showing the previous race.
    this.setIndex(TABS[0]!, { type: race, isForceTab: true });
  }
  private refresh(): void {
    const { view, race } = this;
    const name = Lang.get(PhyleName[race]);
    const brain = Cache.zhinao.getZhiNaoInfoByType(race);
    const attributes = AttrUtil.parseByAttributes(brainAttributes(race, brain));
    view.txt_name.text = `${name}${Lang.get('智脑')}Lv.${brain.level}`;
    view.txt_addName.text = name + Lang.get('英雄属性加成');
    view.attrList.data = attributes;
    view.c_attr.selectedPage = attributes.length ? 'attributes' : 'noAttributes';
    view.btnLeft.enabled = race > BRAINS[0]!;
    // Comparing with the length takes the races to be numbered from 1 without gaps: with five of
    // them, race 5 switches the right arrow off. The disabled arrows keep select within the list.
    view.btnRight.enabled = race < BRAINS.length;
    this.markDots();
  }
  private markDots(): void {
    const { zhinao } = Cache;
    for (const [i, race] of BRAINS.entries()) {
      // Each term is 0 or 1, so the sum is above zero as soon as either an upgrade or an advance
      // is possible for that race.
      const dots = zhinao.isRedUpgradeByPhyle(race) + zhinao.isRedAdvanceByPhyle(race);
      this.view.phyleIconList.setCompRedTip(i, dots);
    }
    RedTipUtil.setCompRedTip(this.tabs!.button(TABS[0]!), zhinao.isRedUpgradeByPhyle(this.race));
    RedTipUtil.setCompRedTip(this.tabs!.button(TABS[1]!), zhinao.isRedAdvanceByPhyle(this.race));
  }
  /** Opens the same tab again for another race. */
  override setIndex(type: PanelType, data: Parameters<BaseTabView['setIndex']>[1] = null): void {
    // Has to be read before super.setIndex, since the slide below compares the old tab with the
    // new one.
    const before = this.curType;
    if (type === before && !data?.isForceTab) return;
    // The current race is the default, and a type given in data replaces it; null data adds
    // nothing.
    super.setIndex(type, { type: this.race, ...data });
    // Going from upgrade to advance compares 1 with 0 and uses an offset of minus one width; going
    // back uses plus one width. Reopening the same tab counts as further, the very first opening
    // does not.
    const isFurther = before !== null && TABS.indexOf(type) >= TABS.indexOf(before);
    const { tabContainer } = this.view;
    FlyUtil.arrive(tabContainer, ({ x }) => ({ x: x + (isFurther ? -1 : 1) * tabContainer.width }), SLIDING);
  }
  private shine(name: string, y = 0): void {
    // Takes away an effect of the same name that may still be running, so that a second success
    // soon after the first starts it anew.
    this.ui3dEffect.removeEffect3d(name);
    this.ui3dEffect.addEffect3d(name, this.view.scene, SHINING, 0, y);
  }
}
