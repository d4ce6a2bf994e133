import { Paramas } from '#core/run/Paramas';
import { timer } from '#engine/stage/Timer';
import { LoaderEvent, loaderEvents } from './loaderEvents';

/** The operator's own, save for those that promise what this game doesn't have. */
const HINTS = [
  '离开以后舰队还在打工，回来记得领取挂机收益',
  '材料本是获取材料的理想之地',
  '前排适合站坦克，后排适合站射手和治疗',
  '提升会员等级可提升每日材料副本扫荡次数',
  '五位同族英雄一起上阵，整队都会更强',
  '点击人物头像可打开设置面板',
  '打不过首领时，先看看英雄的等级和装备',
  '竞技场输了也有奖励，每天都值得去打几场',
  '闲着的英雄可以去星际探索，回来会带礼物',
  '通关奖励里有钻石，走得越远领得越多',
  '通关关卡数越高，挂机收益越高',
  '等级越高，可挑战的首领等级越高，掉落越好',
];
const EVERY = 2000;

/** Changing advice while the game loads. Builds under review show none. */
export const loadingHints = {
  next: 0,

  start(): void {
    if (Paramas.isIOSAudit) return;
    timer.loop(EVERY, loadingHints, loadingHints.show);
    loadingHints.show();
  },
  show(): void {
    loaderEvents.event(LoaderEvent.Hint, HINTS[loadingHints.next++ % HINTS.length]);
  },
  stop(): void {
    timer.clear(loadingHints, loadingHints.show);
  },
};
