/*
 * Asks for confirmation before a career's guild skills are reset, naming the price and listing the
 * items that come back. `updateAll` keeps the career for the OK button, which sends the request
 * for it. That button stays disabled until a countdown has run out, and the countdown is tied to
 * the button, so it is stopped when the window hides.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ClockManager } from '#core/time/ClockManager';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { getResetItems } from '#rules/guild/guildSkills';
import { ItemData } from '#rules/items/ItemData';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { MoneyId } from '#rules/player/MoneyId';
import type { ResetSkillWindow as Fields } from '#ui/fields/GuildSkill';
import { countDown, stopCount } from '#ui/parts/countDown';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { BaseWindow } from '#ui/views/BaseWindow';
import { CAREER_NAMES } from './cells';

const THINKING = 5000;

/** Resets all skills of a career; shows beforehand what the player gets back. */
export class ResetSkillWindow extends BaseWindow<Fields> {
  private career = 0;

  constructor() {
    super(PackNameEnum.GuildSkill, 'ResetSkillWindow');
  }
  override initOptUI(): void {
    this.view.btn_cancel.onClick(this, () => this.close());
    this.view.btn_ok.onClick(this, () => {
      // The price is read again on the press instead of being kept from the text, so the check
      // uses the levels and reset count cached by then.
      if (!MoneyUtil.checkDiamondEnough(Cache.guildSkill.getCostMoneyByCareer(this.career), false)) {
        notices.roll(Lang.get('钻石不足'));
        return;
      }
      GameProxy.guildSkill.resetGuildSkill(this.career);
      // Closes without waiting for the answer; the skill page redraws when the new levels are
      // announced.
      this.close();
    });
  }
  override updateAll({ career, level }: { career: number; level: number }): void {
    const { txt_desc, list_cost, btn_ok } = this.view;
    this.career = career;
    txt_desc.text = Lang.get(
      '是否消耗{0}{1}重置后{2}所有技能将被清空(变为未激活状态),请慎重考虑！同时返还{3}',
      Cache.guildSkill.getCostMoneyByCareer(career),
      HtmlUtil.addItemImg(MoneyId.diamond),
      HtmlUtil.color(Lang.get(CAREER_NAMES[career]) + Lang.get('职业'), Color.Color_16),
      HtmlUtil.color(Lang.get('50%的金币和100%的联盟技能贡献消耗'), Color.Color_15),
    );
    list_cost.data = getResetItems(level, career).map(({ id, count }) => new ItemData(id, count));
    // Disabled right away, so there is no moment in which OK can be pressed before the countdown
    // first reports.
    btn_ok.enabled = false;
    // Takes a point in time, not a length: now plus 5000 milliseconds. When `left` reaches 0 the
    // button is enabled and its title loses the number.
    countDown(btn_ok, ClockManager.inst.nowMillisecond + THINKING, (left) => {
      btn_ok.enabled = !left;
      btn_ok.title = left ? Lang.get('确定重置({0})', left) : Lang.get('确定重置');
    });
  }
  override onHide(): void {
    // Otherwise the countdown would go on changing the button of a hidden window.
    stopCount(this.view.btn_ok);
    super.onHide();
  }
}
