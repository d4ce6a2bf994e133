import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Paramas } from '#core/run/Paramas';
import { realName } from '#core/run/realName';

const ADULT = 1;
const UNDER_8 = 3;
/** The highest payment and the highest sum of a month, in yuan, by the age group of the real-name check. */
const LIMITS: Record<number, [once: number, month: number]> = { 4: [50, 200], 5: [100, 400] };

export interface Refusal {
  text: string;
  /** The player may pay, but not so much. */
  isOverLimit: boolean;
}

/** Why the player's age forbids a payment; undefined when it is allowed. The price is in tenths of a yuan. */
export function forbidsPayment(price: number): Refusal | undefined {
  const { issmStatus } = realName;
  if (!Paramas.isIssmStrict || issmStatus === ADULT) return undefined;
  if (issmStatus === UNDER_8) return { text: Lang.get('您未满8周岁，不能充值。'), isOverLimit: false };
  const limit = LIMITS[issmStatus];
  // without a known age the player could be a child
  if (!limit) return { text: Lang.get('充值失败！实名认证后方可进行充值相关操作。'), isOverLimit: false };
  const [once, most] = limit;
  const month = Cache.recharge.sRechargeInfo?.monthRecharge ?? 0;
  if (price <= once * 10 && month < most * 10 && month + price <= most * 10) return undefined;
  const text = Lang.get('充值失败，根据您的实名认证信息，您本次充值上限为{0}元，本月充值上限为{1}元。', once, most);
  return { text: `${text}\n${Lang.get('（本月已充值{0}元）', month / 10)}`, isOverLimit: true };
}
