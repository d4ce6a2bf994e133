/*
 * Answers requests that the protocol knows but this server has no feature for. Two tables map such
 * requests to the name of what is lacking, one for closed features and one for activities that
 * aren't scheduled. `refusing` turns each table into handlers with its own error code, and the
 * family merges both sets. No request is in both tables, so the order of merging doesn't matter;
 * if one were, the handler for activities would win.
 */
import type { ErrorCodeName } from '#core/tables/t_error_code';
import type { Calls } from '#protocol/servercalls';
import { type Family, type Handlers, Refusal } from '../family';

/**
 * The keys are checked against the protocol, so a misspelt or removed request fails to compile.
 * Partial lets a table name just some of them. The value is text for the refusal, and several
 * requests may share it when they belong to one feature.
 */
type Named = Partial<Record<keyof Calls, string>>;

/** What this server never had, by the requests for it. */
const CLOSED: Named = {
  'RPC_Bag_Proxy.async_split': '道具拆分',
  'RPC_Bag_Proxy.async_chipSplit': '碎片拆分',
  'RPC_Bag_Proxy.async_moveItem': '道具仓库',
  'RPC_Bag_Proxy.async_getOutItems': '道具仓库',
  'RPC_Bag_Proxy.async_openBagGrid': '背包扩充',
  'RPC_Equip_Proxy.async_refreshMoNengShop': '魔能商店',
  'RPC_Equip_Proxy.async_buyMoNengItem': '魔能商店',
  'RPC_MagicField_Proxy.async_autoChallengeMagicField': '自动讨伐',
  'RPC_Mission_Proxy.async_quickComplete': '任务立即完成',
  'RPC_Role_Proxy.async_activeRole': '主角激活',
  'RPC_Role_Proxy.async_changeMainRole': '主角转职',
  'RPC_Vip_Proxy.async_getReward': 'VIP每日奖励',
  'RPC_Vip_Proxy.async_getWeekReward': 'VIP每周奖励',
  'RPC_Alliance_Proxy.async_joinAllianceParty': '联盟宴会',
  'RPC_Alliance_Proxy.async_getAlliancePartyRank': '联盟宴会',
  'RPC_Alliance_Proxy.async_canGetRedBagAllianceParty': '联盟宴会',
  'RPC_Alliance_Proxy.async_alliancePartyTodayCanHoldTimes': '联盟宴会',
};

/** Activities that are in no plan. */
const NOT_PLANNED: Named = {
  'RPC_Active_Proxy.async_getDayConsumeReward': '每日消费',
  'RPC_Active_Proxy.async_getAccuConsumeReward': '累计消费',
  'RPC_Active_Proxy.async_getActiveRechargeTurntable': '充值转盘',
  'RPC_Active_Proxy.async_getActiveConsumeTurntable': '消费转盘',
  'RPC_Active_Proxy.async_getActiveOneRecharge': '单笔充值',
  'RPC_Active_Proxy.async_buyActiveInvest': '投资计划',
  'RPC_Active_Proxy.async_getInvestReward': '投资计划',
  'RPC_Active_Proxy.async_rechargeBless': '充值祝福',
  'RPC_Active_Proxy.async_getRechargeBless': '充值祝福',
  'RPC_Active_Proxy.async_getRechargeDayRewards': '充值天数奖励',
  'RPC_Active_Proxy.async_getContinousLoginReward': '连续登录',
  'RPC_Active_Proxy.async_activeTemplateCompound': '活动合成',
  'RPC_Active_Proxy.async_shareGame': '分享有礼',
  'RPC_Active_Proxy.async_getShareReward': '分享有礼',
  'RPC_Active_Proxy.async_shareActive': '分享有礼',
  'RPC_Active_Proxy.async_getPlatformReward': '平台礼包',
  'RPC_Active_Proxy.async_getPlatformFestivalReward': '平台节日礼包',
  'RPC_Active_Proxy.async_platformGiftExchange': '平台礼包兑换',
  'RPC_Active_Proxy.async_exchangeReward': '集字兑换',
  'RPC_Active_Proxy.async_flushSecretSell': '神秘特卖',
  'RPC_Active_Proxy.async_buySecretSell': '神秘特卖',
  'RPC_Active_Proxy.async_getActiveFlashSaleInfo': '限时抢购',
  'RPC_Active_Proxy.async_buyActiveFlashSale': '限时抢购',
  'RPC_Active_Proxy.async_getTodayCombatReward': '今日战力',
  'RPC_Active_Proxy.async_getOnlinePointReward': '准点在线',
  'RPC_Active_Proxy.async_answerQuestion': '有奖问答',
  'RPC_Active_Proxy.async_answerAntiFraudQuestion': '防骗问答',
  'RPC_Active_Proxy.async_buyDirectBuyGift': '直购礼包',
  'RPC_Active_Proxy.async_getDirectGift': '直购礼包',
  'RPC_Active_Proxy.async_getDirectGiftDayReward': '直购礼包',
  'RPC_Active_Proxy.async_getLimitAccumRecharge': '限时累充',
  'RPC_Active_Proxy.async_upgradePassport': '通行证',
  'RPC_Active_Proxy.async_getPassportReward': '通行证',
  'RPC_Active_Proxy.async_getExtraEXP': '通行证',
  'RPC_Active_Proxy.async_getSummonTargetReward': '召唤目标',
  'RPC_Active_Proxy.async_getSummonTargetRank': '召唤目标',
  'RPC_SummonTarget_Proxy.async_takeSummonTarget': '召唤目标',
  'RPC_Active_Proxy.async_heroExchange': '英雄兑换',
  'RPC_Active_Proxy.async_getHeroGetReward': '英雄集结',
  'RPC_Recharge_Proxy.async_getRechargeReward': '充值奖励',
  'RPC_Recharge_Proxy.async_tryGetFengCeBackGold': '封测返利',
  'RPC_RechargeReward_Proxy.async_getDayRechargeReward': '每日充值',
  'RPC_RechargeReward_Proxy.async_getAccumDayReward': '累计充值天数',
  'RPC_Summon_Proxy.async_activeThemeSummon': '主题召唤',
  'RPC_Sign_Proxy.async_signEveryDay': '签到活动',
  'RPC_Sign_Proxy.async_getSignEveryDayTargetReward': '签到活动',
  'RPC_Sign_Proxy.async_signFourteenDay': '十四日签到',
};

/**
 * Builds one handler for each entry. The handlers take no arguments, because the answer is the
 * same whatever was sent: `async_split` of the bag, for example, is refused with FeatureClosed and
 * the name beside it in the table.
 */
const refusing = (reason: ErrorCodeName, named: Named): Handlers =>
  Object.fromEntries(
    Object.entries(named).map(([call, what]) => [
      call,
      () => {
        // Thrown when the request arrives and not while the table is built, so loading this module
        // refuses nothing.
        throw new Refusal(reason, what);
      },
    ]),
  );

/** Requests of the protocol for what other servers have and this one doesn't. */
export const unoffered: Family<object> = {
  name: 'unoffered',
  // There is nothing to remember about a player, but a family needs a state to start from.
  start: () => ({}),
  calls: { ...refusing('FeatureClosed', CLOSED), ...refusing('ActivityNotStarted', NOT_PLANNED) },
};
