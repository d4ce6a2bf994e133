/*
 * Shows a hero's level, stage, attributes and the price of the next level, and sends the request
 * to raise the level. updateAll redraws everything from the cache, and the success, combat data
 * and money events lead back to it, so the click handlers change nothing on screen themselves. Two
 * results of a redraw are kept for later: levels, which the button for several levels sends, and
 * last, against which the next attribute values are compared to show the gains.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { GuideRow } from '#core/tables/t_guide';
import { Color } from '#core/values/Color';
import { MathUitl } from '#core/values/MathUitl';
import type { GObject } from '#engine/interface/GObject';
import { GTextField } from '#engine/interface/GTextField';
import { Tween } from '#engine/stage/Tween';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SFightAttribute } from '#protocol/cards';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import { MoneyId } from '#rules/player/MoneyId';
import type { HeroUpgradePanel as Fields } from '#ui/fields/Hero';
import { redDots } from '#ui/hooks/redDots';
import { ViewManager } from '#ui/ViewManager';
import { RedTip } from '#widgets/reddots/RedTip';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { HeroPage } from './HeroPage';

/**
 * The values are page indexes of c_upStage, and those of Level are page indexes of c_upLevel, so
 * their order must follow the pages in the UI.
 */
enum Stage {
  Level,
  Stage,
  Full,
}
enum Level {
  One,
  Many,
  Full,
}
/**
 * NAMES and the list of parts in updateAttr follow this order by index. Attack must stay first,
 * because values[0] decides whether the gains are shown.
 */
const SHOWN = ['attack', 'maxLife', 'defence', 'attackSpeed'] as const satisfies readonly (keyof SFightAttribute)[];
const NAMES = ['攻击', '生命', '防御', '速度'];

/** Height above the panel, at the figure's feet. */
const GAINS_AT = -330;

/** Raises a hero's level and stage. */
export class HeroUpgradePanel extends HeroPage<Fields> {
  private levels = 1;
  private last?: { roleId: number; values: number[] };
  private tip?: GTextField;

  override initOptUI(): void {
    const { btn_upLevel, btn_upLevelOnekey, btn_upStage, btn_attr } = this.view;
    btn_upLevel.onClick(this, () => this.clickUpLevel(1));
    btn_upLevelOnekey.onClick(this, () => this.clickUpLevel(this.levels));
    btn_upStage.onClick(this, this.clickUpStage);
    btn_attr.onClick(this, () => ViewManager.showView(ModuleType.Hero, PanelType.HeroAttrWindow, { role: this.role }));
    redDots.attach(RedTip.HeroUpLevelBtn, btn_upLevel);
    redDots.attach(RedTip.HeroUpStageBtn, btn_upStage);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.HeroUpgradeSuccess, this, this.redraw);
    this.addAutoLocalEvent(LocalEventName.HeroStageSuccess, this, this.redraw);
    this.addAutoNetEvent(NetEventName.RoleCombatDataUpdate, this, this.redraw);
    this.addAutoNetEvent(NetEventName.MoneyUpdate, this, this.redraw);
  }

  override updateAll({ role }: { role: TPlayerRole }): void {
    // Stored before the rest, since barred, updateAttr and updateUpLevelConsume all read the role
    // from the field.
    this.role = role;
    const { view } = this;
    const { hero } = Cache;
    const stages = view.stageList;
    stages.max = HeroConfig.getMaxStage(role.heroId);
    stages.value = role.stage;
    view.txt_level.text = `${role.level}/${HeroConfig.getMaxLevel(role.star, role.stage)}`;
    const isFull = hero.getIsStarMaxLevel(role);
    // The star's limit is tested before the stage's, so a hero who has reached both gets the Full
    // page.
    view.c_upStage.selectedIndex = isFull ? Stage.Full : hero.isStageMaxLevel(role) ? Stage.Stage : Stage.Level;
    view.txt_barred.text = Lang.get(this.barred ?? '');
    this.updateAttr();
    this.updateUpLevelConsume();
  }
  private updateAttr(): void {
    const fight = Cache.role.roleCombatDataDict.get(this.role.roleId)?.fightAttr as SFightAttribute | undefined;
    // Without combat data the old texts and last stay as they are; RoleCombatDataUpdate brings
    // another redraw.
    if (!fight) return;
    const { comp_attack, comp_life, comp_defence, comp_attackSpeed } = this.view;
    const values = SHOWN.map((name) => Number(fight[name]));
    [comp_attack, comp_life, comp_defence, comp_attackSpeed].forEach((part, i) => {
      part.txt_value.text = String(values[i]);
    });
    const { last } = this;
    // Gains play for the same hero and a higher attack, not after a switch to another hero. With
    // attack going from 100 to 120 and life from 900 to 950, the gains begin with 20 and 50; a
    // value that did not change gives +0.
    if (last?.roleId === this.role.roleId && values[0]! > last.values[0]!)
      this.playAttrAddEffect(values.map((value, i) => value - last.values[i]!));
    this.last = { roleId: this.role.roleId, values };
  }
  private updateUpLevelConsume(): void {
    const { view, role } = this;
    const cost = HeroConfig.getLevelConsume(role.level);
    for (const [id, text] of [
      [MoneyId.coin, view.txt_coin],
      [MoneyId.heroExp, view.txt_exp],
    ] as const) {
      // A currency absent from the price costs 0.
      const amount = cost.get(id) ?? 0;
      text.text = MathUitl.formatNum(amount);
      text.color = Cache.role.money.getMoney(id) >= amount ? Color.Black : Color.Color_16;
    }
    // Must come before the title and the choice of button below, and stays in the field for the
    // click handler and guideTarget.
    this.levels = Cache.hero.getMaxUpgradeLevel(role.level, role.stage);
    view.btn_upLevelOnekey.title = Lang.get('升{0}级', this.levels);
    const offered = Cache.hero.getIsStarMaxLevel(role) ? Level.Full : this.levels > 1 ? Level.Many : Level.One;
    view.c_upLevel.selectedIndex = offered;
    // only one of the two buttons has the dot
    const canRise = Cache.hero.checkUpLevelRedTip(role) > 0;
    RedTipUtil.setCompRedTip(view.btn_upLevelOnekey, canRise && offered === Level.Many);
    RedTipUtil.setCompRedTip(view.btn_upLevel, canRise && offered === Level.One);
  }
  /** Shows the gained attributes as rising text. */
  private playAttrAddEffect(gains: readonly number[]): void {
    this.tip ??= new GTextField();
    const { tip } = this;
    tip.setup({ font: 'ruizi', size: 22, color: Color.Color_12, stroke: 1, strokeColor: '#000000' });
    tip.text = gains.map((gain, i) => `${Lang.get(NAMES[i]!)}+${gain}`).join('\n');
    tip.setPivot(0.5, 0.5, true);
    tip.touchable = false;
    tip.alpha = 1;
    tip.setXY(this.width / 2 - 100, GAINS_AT);
    this.addChild(tip);
    // The one text is reused, so the motion of an earlier gain must be stopped here; otherwise its
    // end would remove the text while the new gain is showing. The text slides 100 to the right in
    // 200 ms, then rises from -330 to -350 in 1000 ms while it fades to 0.6.
    Tween.clearAll(tip);
    const away = (): void => void tip.removeFromParent();
    const rise = (): void => void Tween.to<GObject>(tip, { y: GAINS_AT - 20, alpha: 0.6 }, 1000, 'linear', away);
    Tween.to<GObject>(tip, { x: this.width / 2 }, 200, 'quadOut', rise);
  }

  /** The tutorial doesn't point at a button whose price the player can't pay. */
  override guideTarget({ target }: GuideRow): null | undefined {
    const cost = [...HeroConfig.getLevelConsume(this.role.level)];
    const isPaid = cost.every(([id, amount]) => Cache.role.money.getMoney(id) >= amount);
    // The button for several levels is judged by the count from the last redraw, other targets by
    // the price of the next level.
    const isIdle = target === 'btn_upLevelOnekey' ? this.levels < 2 : !isPaid;
    return isIdle || Cache.hero.getIsStarMaxLevel(this.role) ? null : undefined;
  }
  /** Why the hero can't gain a level; undefined when he can. */
  private get barred(): string | undefined {
    // The first reason that applies wins. The text is a key for Lang.get, both under the buttons
    // and in the notice of a press.
    const { role } = this;
    if (Cache.stele.isRoleInSlot(role.roleId)) return '意识网络中无法升级';
    if (Cache.stele.isCreateRole(role.roleId)) return '限时英雄无法升级';
    return Cache.hero.getIsStarMaxLevel(role) ? '已达到等级上限' : undefined;
  }
  private clickUpLevel(count: number): void {
    const { role } = this;
    const { barred } = this;
    if (barred) {
      notices.roll(Lang.get(barred));
      return;
    }
    // The price looked up here is that of the current level, also when count is greater. Coins are
    // tested first, so a player short of both currencies doesn't reach the second test. A count of
    // 0 is sent as 1.
    const cost = HeroConfig.getLevelConsume(role.level);
    const priceIn = (id: number): ItemData => new ItemData(id, cost.get(id) ?? 0);
    // everybody knows where coins come from
    if (!RewardUtil.isEnoughItem(priceIn(MoneyId.coin), true)) return;
    if (RewardUtil.isEnoughItem(priceIn(MoneyId.heroExp), true, true))
      GameProxy.player.upgradeRole(role.roleId, Math.max(1, count));
  }
  private clickUpStage(): void {
    // The same three obstacles in the same order as in barred, but the first two have their own
    // wording for stages.
    if (Cache.stele.isRoleInSlot(this.role.roleId)) notices.roll(Lang.get('意识网络中无法进阶'));
    else if (Cache.stele.isCreateRole(this.role.roleId)) notices.roll(Lang.get('限时英雄无法进阶'));
    else if (Cache.hero.getIsStarMaxLevel(this.role)) notices.roll(Lang.get('已达到等级上限'));
    else ViewManager.showView(ModuleType.Hero, PanelType.HeroUpgradeWindow, { role: this.role });
  }
  override onHide(): void {
    // Forgotten so that values which changed while the panel was hidden don't play as gains when
    // it opens again.
    this.last = undefined;
    super.onHide();
  }
}
