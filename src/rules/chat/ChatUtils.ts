import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import { EntityUtils } from '#core/values/EntityUtils';
import { GameProxy } from '#net/GameProxy';
import { Identity } from '#net/Identity';
import { VipConfig } from '#rules/recharge/VipConfig';

/** Where a line is heard. The numbers travel. */
export enum ChatChannel {
  World = 0,
  Guild = 1,
  CrossServer = 9,
  Private = 10,
  System = 11,
  Province = 13,
  /** Announcements of the server. */
  Notice = 102,
}
const PAUSED: readonly number[] = [ChatChannel.World, ChatChannel.CrossServer, ChatChannel.Province];
const PAUSE = 3;

const FEEDBACK = 6;
const HORNS: readonly number[] = [4, 5];
const FEEDBACK_PAUSE = 10 * Milliseconds.minute;

function feedbackPause(): string {
  const { feedbackDt } = Cache.chat.chatInfo;
  const wait = feedbackDt && feedbackDt + FEEDBACK_PAUSE - ClockManager.inst.nowMillisecond;
  return wait > 0 ? Lang.get('发送频繁，请{0}分钟后再发', Math.ceil(wait / Milliseconds.minute)) : '';
}
/** Why the player can't use a horn now: it takes a VIP level, and a few a day are allowed. */
function hornRefusal(): string {
  const { vipLevel } = Cache.role;
  const least = VipConfig.getTrumpOpenLevel();
  if (!vipLevel || vipLevel < least) return Lang.get('VIP{0}以上可以进行喇叭喊话', least);
  return Cache.chat.chatInfo.hornNum >= VipConfig.getTrumpTimes(vipLevel) ? Lang.get('今日喊话次数不足') : '';
}
/** Whether there is a horn, or the money that stands in for one. */
function canPayHorn(useGold: number): boolean {
  if (useGold) return Cache.role.enoughMoney(ConstConfig.getValue2('HornItem'), ConstConfig.getValue3('HornItem'));
  const horn = ConstConfig.getValue('HornItem');
  return !horn || Cache.role.enoughItem(horn, 1);
}

/** Helpers of the chat. */
export class ChatUtils {
  private static readonly sent = new Map<number, number>();

  /** Sends a line. If it isn't allowed, tells the player why and returns false. `useGold` 1 pays a horn with money. */
  static sendMsg(channel: number, content: string, extend = '', to = new Identity(), useGold = 0): boolean | undefined {
    const refuse = (text: string): undefined => notices.roll(text) as undefined;
    const least = ConstConfig.getValue('ChatLimit');
    if (Cache.role.level < least) return refuse(Lang.get('聊天系统{0}级开启，请努力升级', least));
    if (!content) return refuse(Lang.get('请点击输入信息'));
    const why = channel === FEEDBACK ? feedbackPause() : HORNS.includes(channel) ? hornRefusal() : '';
    if (why) return refuse(why);
    if (HORNS.includes(channel) && !canPayHorn(useGold)) return undefined;
    if (PAUSED.includes(channel)) {
      const now = ClockManager.inst.nowMillisecond;
      const wait = Math.floor(PAUSE + 1 - (now - (ChatUtils.sent.get(channel) ?? 0)) / 1000);
      if (wait > 0) return refuse(Lang.get('{0}秒后可发送', wait));
      ChatUtils.sent.set(channel, now);
    }
    if (channel === ChatChannel.Guild && !Cache.guild.myGuildInfo) return refuse(Lang.get('您还没有加入联盟'));
    if (channel === ChatChannel.Private && !to.id) return refuse(Lang.get('请选择聊天对象'));
    if (EntityUtils.isMySelf(to)) return undefined;
    // a red packet is sent as a single space
    if (content.length > 1 && !content.trim()) return true;
    GameProxy.chat.sendMsg(channel, content, extend, to, useGold);
    return true;
  }
}
