/*
 * Holds three small windows of a cup: one sends a comment, one invites the player to bet, and one
 * lists the rewards. Each takes its cup in the constructor and builds its component name from the
 * cup's name, so one class can serve several cups. The invitation alone has running state:
 * updateAll starts a countdown, and onHide must stop it.
 */
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import type { ToplistRewardRow } from '#core/tables/t_toplist_reward';
import { StringUtil } from '#core/values/StringUtil';
import { timer } from '#engine/stage/Timer';
import { COMMENT_COST } from '#rules/cups/cups';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { ToplistConfig } from '#rules/ranks/ToplistConfig';
import type {
  ChampionRewardItem as ItemFields,
  ChampionRewardWindow as RewardFields,
  ChampionSendDanMuWindow as SendFields,
  ChampionTipWindow as TipFields,
} from '#ui/fields/Champion';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { showBand } from '#widgets/cells/showRank';
import { type Cup, champion, weekChampion } from '../cups';

/**
 * Start of the countdown outside the weekly cup. The first count runs at once, so 10 is first
 * shown as 9 and reaches 0 nine ticks later.
 */
const WAITS = 10;
/** Seconds that the invitation stays open; fewer in the weekly cup, whose stages are shorter. */
const WAITS_SHORTLY = 7;

/** Sends a comment that flies over the screens of all players. */
export class ChampionSendDanMuWindow extends BaseWindow<SendFields> {
  constructor(readonly cup: Cup = champion) {
    super(cup.pkg, `${cup.name}SendDanMuWindow`);
  }
  override initOptUI(): void {
    this.view.btn_ok.onClick(this, this.send);
  }
  override updateAll(): void {
    this.view.input.text = '';
  }
  private send(): void {
    // Trimmed before the test, so a text of spaces counts as empty.
    const text = this.view.input.text.trim();
    if (!text) notices.roll(Lang.get('内容不能为空'));
    else if (MoneyUtil.checkEnough(MoneyId.coin, COMMENT_COST)) {
      // The window closes without waiting for a reply. When the coins don't suffice this is not
      // reached, and the text stays in the field.
      this.cup.proxy.sendDanmu(StringUtil.getValidString(text));
      this.close();
    }
  }
}

/** Invites the player to bet, and closes by itself after a while. */
export class ChampionTipWindow extends BaseWindow<TipFields> {
  private leftTime = 0;

  constructor(readonly cup: Cup = champion) {
    super(cup.pkg, `${cup.name}TipWindow`);
  }
  override initOptUI(): void {
    this.view.btn_cancel.onClick(this, () => this.close());
    this.view.btn_ok.onClick(this, () => {
      this.cup.enter();
      this.close();
    });
  }
  override updateAll(): void {
    this.view.list_item.data = RewardUtil.parseToItemDatas(this.cup.cache.copyCfg.rewards);
    this.leftTime = this.isWeekly ? WAITS_SHORTLY : WAITS;
    // Called directly because the first tick of the loop comes a second later; until then the
    // button would show no number.
    this.count();
    timer.loop(1000, this, this.count);
  }
  private get isWeekly(): boolean {
    // Compares the object itself, so the weekly cup must be passed as this very weekChampion, not
    // as a copy.
    return this.cup === weekChampion;
  }
  private count(): void {
    this.leftTime--;
    // The weekly cup puts the number in brackets: its first title ends in (6), that of another cup
    // in a bare 9.
    this.view.btn_cancel.title = Lang.get('取消') + (this.isWeekly ? `(${this.leftTime})` : this.leftTime);
    // Testing for exactly 0 is enough, since both start values are positive and each tick takes
    // off 1.
    if (!this.leftTime) this.close();
  }
  override onHide(): void {
    // Needs the same object and method as timer.loop. Without it the count would go on below 0 in
    // a hidden window and keep changing the title.
    timer.clear(this, this.count);
    this.view.btn_cancel.title = Lang.get('取 消');
    super.onHide();
  }
}

export class ChampionRewardItem extends ListRenderer<ToplistRewardRow, ItemFields> {
  override setData(row: ToplistRewardRow): void {
    super.setData(row);
    if (!row) return;
    showBand(this, row);
    this.view.list_item.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
  }
}
export class ChampionRewardWindow extends BaseWindow<RewardFields> {
  constructor(readonly cup: Cup = champion) {
    super(cup.pkg, `${cup.name}RewardWindow`);
  }
  override updateAll(): void {
    const { list_reward } = this.view;
    // The cup's toplist picks the reward rows; each row then draws its own rank band and items.
    list_reward.data = ToplistConfig.getRewardCfgs(this.cup.facts.toplist);
    list_reward.animateType = ListAnimation.FadeIn;
    list_reward.scrollToView(0);
    list_reward.doAnimateShow();
  }
}
