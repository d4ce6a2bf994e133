/*
 * Fills a purchase window for either a pass or the king's proof, told apart by the type it is
 * opened with. The type selects the recharge row, the source of the end time and the table whose
 * rewards are added up. Buying looks the same row up again, starts the payment with parameters
 * that fit the type, and closes the window without waiting for the outcome.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { gradematchKingproveTable } from '#core/tables/t_gradematch_kingprove';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { GameProxy } from '#net/GameProxy';
import { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import { sumRewards } from '#rules/items/rewardText';
import { KING_PROOF } from '#rules/ranks/gradeMatch';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig } from '#rules/recharge/RechargeConfig';
import type { XueBaAdvanceWindow as Fields } from '#ui/fields/XueBa';
import { BaseWindow } from '#ui/views/BaseWindow';
import { passKinds } from '../passKinds';
import { XueBaConfig } from '../XueBaConfig';

const BUY = 'UI_chongzhi_01';
const TITLE = 'UI_jssy';

/** Sells the paid tier of a pass, and shows all its rewards. */
export class XueBaAdvanceWindow extends BaseWindow<Fields> {
  /**
   * Set by updateAll; the getters, the effects and the purchase all depend on it.
   */
  private type = 0;

  constructor() {
    super(PackNameEnum.XueBa, 'XueBaAdvanceWindow');
  }
  override initOptUI(): void {
    this.view.btn_buy.onClick(this, this.buy);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.ViewOpenComplete, this, this.shine);
  }
  private get isBought(): boolean {
    return this.type === KING_PROOF && Cache.transcendencyGame.isBuyKing;
  }
  /** Only what is done until the end counts: few steps are left to whoever buys late. */
  private get timeLeft(): string {
    const isProof = this.type === KING_PROOF;
    // Without info on the pass the end counts as 0.
    const end = isProof ? Cache.transcendencyGame.endTime : (Cache.xueba.getInfoByType(this.type)?.endDt ?? 0);
    const left = DateUtil.formatTime3(ClockManager.inst.getIntervalTimer(end));
    return Lang.get(isProof ? '本赛季还剩{0}' : '本期还剩{0}', left);
  }
  override updateAll(type: number): void {
    // Must come first, because timeLeft and isBought below read the field and not the parameter.
    this.type = type;
    const { view } = this;
    const row = XueBaConfig.getRechargeCfg(type);
    // Without a recharge row the description, the button's title and the granted items stay
    // untouched, while the summed rewards are still filled.
    if (row) {
      view.txt_desc.text = `${row.desc}\n${this.timeLeft}`;
      view.btn_buy.title = this.isBought ? Lang.get('已购买') : `￥${row.price}${Lang.get('购买')}`;
      view.list_granted.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
    }
    view.btn_buy.enabled = !this.isBought;
    // The king's proof contributes both columns, so two rows give four reward texts: basic,
    // advanced, basic, advanced. A pass contributes just its advanced column, since its free
    // rewards need no purchase.
    const steps =
      type === KING_PROOF
        ? gradematchKingproveTable.all().flatMap(({ basic, advanced }) => [basic, advanced])
        : XueBaConfig.getRewardCfg(type).map(({ advanced }) => advanced);
    view.list_summedAdvancedRewards.data = sumRewards(steps).map(({ id, count }) => new ItemData(id, count));
    // Tests for the king's proof before reading passKinds, which is looked up for passes alone.
    // For the pioneer pass the counted word becomes 先锋值.
    const counted = type === KING_PROOF ? '胜场数' : `${passKinds[type]!.name}值`;
    view.txt_hint.text = Lang.get(`激活后，累计${counted}可获得`);
  }
  /**
   * Runs once the window has finished opening. The button gets its effect just while there is
   * something to buy.
   */
  private shine(): void {
    this.ui3dEffect.addEffect3d(TITLE, this.view.titleBg);
    if (!this.isBought) this.ui3dEffect.addEffect3d(BUY, this.view.btn_buy);
  }
  override onHide(): void {
    // Both effects are removed, even if shine left out the one on the button.
    for (const effect of [BUY, TITLE]) this.ui3dEffect.removeEffect3d(effect);
    super.onHide();
  }

  private buy(): void {
    const { type } = this;
    const product = XueBaConfig.getRechargeCfg(type);
    // A missing product leads to a lookup with id 0; the check below then stops the purchase and
    // leaves the window open.
    const row = RechargeConfig.getCfgById(product?.rechargeId ?? 0);
    if (!product || !row) return;
    // The two payments identify the goods differently: the king's proof by its pay type alone, a
    // pass also by its product id.
    if (type === KING_PROOF) GameProxy.recharge.recharge(row, { payType: PayType.KingProof });
    else
      GameProxy.recharge.recharge(row, {
        payType: PayType.Pass,
        payParams: { productId: product.product },
      });
    this.close();
  }
}
