import { Paramas } from '#core/run/Paramas';
import { timer } from '#engine/stage/Timer';
import { LoaderEvent, loaderEvents } from './loaderEvents';

const HINTS = [
  '加载完游戏即送会员5',
  '材料本是获取材料的理想之地',
  '经验副本中进行鼓舞可大大提升经验收益，经验转换修为巨划算',
  '提升会员等级可提升每日材料副本扫荡次数',
  '秘境首领掉落灵兽激活道具',
  '点击人物头像可打开设置面板',
  '世界首领掉落极品装备，有事没事打个首领',
  '每1个小时就会恢复一次世界首领次数，记得前往挑战哦',
  '符文塔通关层数越高可解锁的符文类型越多',
  '挑战关卡可获得大量元宝奖励，挑战越多关获得越多元宝',
  '通关关卡数越高，挂机收益越高',
  '等级越高，可挑战的首领等级越高，掉落越好',
];
const EVERY = 2000;

/** Advice that changes while the game loads. Builds under review promise nothing. */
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
