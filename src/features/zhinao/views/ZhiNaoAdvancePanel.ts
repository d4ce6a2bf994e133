/*
 * Shows one race's advance stage with its skills and price, and sends the request for the next
 * stage. Only the race is kept here; the brain, the next table row and the heroes wanted are
 * derived afresh at each use, so a redraw follows the cache. The heroes to be consumed are shared
 * through Cache.zhinao.selectedList, which the selection window writes before it fires
 * ZhiNaoSelectedWindowHide. A successful advance is announced by a local event, on which the
 * surrounding module plays its effect.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { DigitalBrainRow } from '#core/tables/t_digital_brain';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { type Brain, brainStage, brainStages } from '#rules/heroes/brains';
import { SkillInfo } from '#rules/heroes/SkillConfig';
import { type Reward, readRewards } from '#rules/items/rewardText';
import type { ZhiNaoAdvancePanel as Fields } from '#ui/fields/ZhiNao';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { canPay } from './canPay';

/** Advances a brain: that consumes heroes of its race, and gives all others of the race a skill. */
export class ZhiNaoAdvancePanel extends BaseTabView<Fields> {
  private race = 1;

  override initOptUI(): void {
    const { view } = this;
    view.heroItem.isShowLevel = false;
    view.heroItem.on('click', this, this.pick);
    view.btn_advance.onClick(this, this.advance);
    view.btn_view.onClick(this, () =>
      ViewManager.showView(ModuleType.ZhiNao, PanelType.ZhiNaoAdvanceTipWindow, this.race),
    );
  }
  override addListenerOnShow(): void {
    for (const event of [NetEventName.ZhiNaoInfoUpdate, NetEventName.PackItemsUpdate])
      this.addAutoNetEvent(event, this, this.refresh);
    // Passing true makes a choice that was confirmed empty show as a shortfall instead of as not
    // yet begun.
    this.addAutoLocalEvent(LocalEventName.ZhiNaoSelectedWindowHide, this, () => this.showHeroes(true));
  }
  override updateAll(data?: { type?: number } | null): void {
    // A call without data keeps the race shown before.
    this.race = data?.type ?? this.race;
    // A choice belongs to one race and one opening of the panel; ids left from another race would
    // count as material here.
    Cache.zhinao.selectedList = [];
    this.refresh();
  }

  private get brain(): Brain {
    return Cache.zhinao.getZhiNaoInfoByType(this.race);
  }
  /**
   * Undefined once the last stage is reached; the panel recognises the top by this alone.
   */
  private get next(): DigitalBrainRow | undefined {
    return brainStage(this.race, this.brain.advance + 1);
  }
  /** The star level and the number of heroes that the next advance consumes. */
  private get heroes(): Reward | undefined {
    // Here cost2 is not an item price: its id is a star level and its count a number of heroes, so
    // '4#2' means two heroes of star 4.
    return readRewards(this.next?.cost2)[0];
  }
  private refresh(): void {
    const { view, race, next } = this;
    const { level, advance } = this.brain;
    const now = brainStage(race, advance);
    // Advance 0 with a next stage gives 'beforeFirst', advance 1 with a next stage gives
    // 'between', and no next stage gives 'topAdvance' whatever the number.
    view.c_max.selectedPage = !next ? 'topAdvance' : advance ? 'between' : 'beforeFirst';
    // Both ends share one page, since only between them are there a present and a coming skill to
    // set side by side.
    view.c_pos.selectedPage = next && advance ? 'between' : 'firstTop';
    // before the first advance its skill is shown as one still to come
    const skill = now ?? next;
    if (skill) view.skillItem1.skillInfo = new SkillInfo(skill.skillId, !!now);
    if (next) view.skillItem2.skillInfo = new SkillInfo(next.skillId);
    view.txt_advanceLv.text = next ? Lang.get('{0}级可进阶', next.need) : '';
    view.txt_advanceLv.color = next && level < next.need ? Color.Color_16 : Color.Color_12;
    const [cost] = readRewards(next?.cost);
    view.moneyItem.visible = !!cost;
    if (cost) view.moneyItem.setData({ id: cost.id, needCount: cost.count });
    view.starList.extData = { num: advance };
    // Takes the stages reached and one more: advance 2 gives the first three rows. At the top the
    // slice simply ends with the last row.
    view.starList.data = brainStages(race)
      .slice(0, advance + 1)
      .map((row) => row.level);
    view.btn_advance.title = Lang.get(next ? '进 阶' : '已满阶');
    view.btn_advance.enabled = !!next;
    const isReady = Cache.zhinao.isRedAdvanceByPhyle(race);
    RedTipUtil.setCompRedTip(view.heroItem, isReady, { x: view.heroItem.width - 18, y: -13 });
    RedTipUtil.setCompRedTip(view.btn_advance, isReady);
    this.showHeroes();
  }
  /** `hasChosen`: the player comes from the window in which he chooses them. */
  private showHeroes(hasChosen = false): void {
    const { view, heroes, race } = this;
    // Drops ids for which the player has no role any more, so that heroes who are gone are not
    // counted towards the next advance.
    const chosen = Cache.zhinao.selectedList.filter((roleId) => Cache.player.getRole(roleId));
    Cache.zhinao.selectedList = chosen;
    view.txt_heroCount.text = '';
    // The first chosen hero stands for the whole choice in the single slot.
    view.heroItem.setData(Cache.player.getRole(chosen[0] ?? 0) ?? null);
    if (!chosen.length) view.heroItem.view.loader_icon.url = URLManager.getPkgResUrl(PackNameEnum.Hero, 'icon_none');
    if (!heroes) return;
    // An empty slot shows what is wanted instead: the star and the race of the heroes to choose.
    if (!chosen.length) {
      view.heroItem.star = heroes.id;
      view.heroItem.phyle = race;
    }
    const isEnough = chosen.length >= heroes.count;
    // With two heroes wanted, two chosen give LightGreen and one gives Color_16. None gives White
    // at first, but Color_16 once the player has come back from the selection window.
    const color = isEnough ? Color.LightGreen : chosen.length || hasChosen ? Color.Color_16 : Color.White;
    view.txt_heroCount.text = `${HtmlUtil.color(chosen.length, color)}/${heroes.count}`;
  }

  private pick(): void {
    const { next, race } = this;
    if (!next) notices.roll(Lang.get('已满阶！'));
    else ViewManager.showView(ModuleType.ZhiNao, PanelType.ZhiNaoSelectedWindow, { type: race, extend: next.cost2 });
  }
  /**
   * The checks run from level to price to heroes, and the first that fails ends the attempt with
   * its own message; canPay shows its message itself. The request goes out only when all have
   * passed.
   */
  private advance(): void {
    const { next, heroes, race } = this;
    const { selectedList: chosen } = Cache.zhinao;
    if (!next || !heroes) return;
    if (this.brain.level < next.need) notices.roll(Lang.get('{0}级方可进阶！', next.need));
    else if (!canPay(next.cost)) return;
    else if (!chosen.length) notices.roll(Lang.get('请选择相应英雄消耗材料！'));
    else if (chosen.length < heroes.count) notices.roll(Lang.get('选择英雄消耗材料数量不足！'));
    else GameProxy.zhinao.reqAdvance(race, chosen, () => this.advanced(next));
  }
  /**
   * Takes the row that was read before the request. By the time of the answer the cache may
   * already hold the new stage, and reading the next row then would show the skill after the one
   * just gained.
   */
  private advanced({ skillId }: DigitalBrainRow): void {
    Dispatcher.event(LocalEventName.ZhiNaoAdvanceSucceed);
    ViewManager.showView(null, PanelType.AdvanceSucceedWindow, new SkillInfo(skillId));
    notices.roll(Lang.get('进阶成功'));
  }
}
