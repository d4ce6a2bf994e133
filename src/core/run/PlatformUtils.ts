/*
 * Answers where the client runs and what that allows by comparing run parameters, the container's
 * `OPEN_DATA` and the operator's settings. Nothing is stored between calls: the getters read their
 * sources anew, so an answer can change once a parameter does. Platform and channel are separate
 * questions, and several getters may be true at once.
 */
import { Lang } from '../config/Lang';
import { Framework } from '../device/Framework';
import { MathUtil } from '../values/MathUtil';
import { environment } from './environment';
import { page } from './globals';
import { Paramas } from './Paramas';
import { PlatformType } from './PlatformType';
import { settings } from './settings';

/** Texts for shared links, of which one is chosen at random. */
const SHARE_TITLES = [
  '星海远征，等你启航！',
  '长灯已灭，英雄何在？',
  '我的舰队还差一位指挥官',
  '点一盏灯，看看谁会来',
  '离线也能变强的星际冒险',
  '集结英雄，点亮星海',
  '晚饭前，我们就回港',
  '你的老朋友在星海等你',
  '一起挑战星域首领吧',
  '凑齐五个人，就能开船',
  '第二天上船，五星伙伴来报到',
];

/**
 * The match is exact, case included: `pendra` is a platform here, `Pendra` is only the key in
 * `PlatformType`.
 */
const isOn = (platform: string): boolean => Paramas.platform === platform;
/**
 * A name without an id in the settings is never the current channel. Without the `!!id` test, a
 * missing id would equal a channel id that is missing too.
 */
const isChannel = (name: string): boolean => {
  const id = settings.knownChannels[name];
  return !!id && id === Paramas.qn_game_channel_id;
};

/** Where this page runs: the platform, the channel, the container around it. */
export class PlatformUtils {
  static isPlatformUI = false;
  static readonly isRechargeVerify = false;
  static readonly isHastel = false;
  static readonly isZelmarwx = false;

  static get isQQ(): boolean {
    return isOn(PlatformType.QQ);
  }
  static get Test(): boolean {
    return isOn(PlatformType.Test);
  }
  static get Quarn(): boolean {
    return isOn(PlatformType.Quarn);
  }
  static get isWeiXin(): boolean {
    return isOn(PlatformType.WeiXin);
  }
  static get isPendra(): boolean {
    return isOn(PlatformType.Pendra);
  }
  static get isTesvik(): boolean {
    return isOn(PlatformType.Tesvik);
  }
  static get isCavor(): boolean {
    return isOn(PlatformType._Cavor);
  }
  static get isQuillon(): boolean {
    return isOn(PlatformType.Quillon);
  }
  static get isZelmar(): boolean {
    return isOn(PlatformType._Zelmar);
  }
  static get isZelmarios(): boolean {
    return isOn(PlatformType._Zelmarios);
  }
  static get isRistel(): boolean {
    return isOn(PlatformType.Ristel);
  }
  static get isDorvel(): boolean {
    return isOn(PlatformType.Dorvel);
  }
  static get isWanBaQQ(): boolean {
    return isOn(PlatformType.wanBaQQ);
  }

  // ---- containers

  static get isQQVip(): boolean {
    // `OPEN_DATA` is there only if the container set it; elsewhere the optional chain yields
    // undefined and the answer is false.
    return page.OPEN_DATA?.channel === 'QQVip';
  }
  static get isXinYueClub(): boolean {
    return page.OPEN_DATA?.channel === 'xinYueClub';
  }
  static get isWanBaJieHe(): boolean {
    return page.OPEN_DATA?.channel === 'SQ';
  }
  static get isWanba(): boolean {
    return page.OPEN_DATA?.channel === 'Hastel';
  }
  static get isQQVideo(): boolean {
    return page.OPEN_DATA?.qua?.app === 'QQLive';
  }
  static get isQQNews(): boolean {
    return Paramas.text('via') === 'H5.NEWSAPP.QQ';
  }

  // ---- channels

  static get ismoriel(): boolean {
    return isChannel('moriel');
  }
  static get isQQMiniGame(): boolean {
    return isChannel('qqMiniGame');
  }
  static get isYingYongBao(): boolean {
    // Debug runs count as this channel whatever their id, so it may be true beside another
    // channel.
    return Framework.isDebug || isChannel('yingYongBao');
  }
  static get isWendric(): boolean {
    return isChannel('wendric');
  }

  // ---- what this page offers

  static get isPalvo(): boolean {
    return Framework.isDebug || ['isWxPalvo', 'isWxPalvo2', 'isWxPalvo3'].some((name) => !!Paramas.getParam(name));
  }
  static get isUpdateRechargeLater(): boolean {
    return Paramas.closeRechargeType === 2;
  }
  static get isOpenSuperVipKeFu(): boolean {
    return Paramas.text('superVipKeFu') !== '' && !environment.isMiniGame;
  }

  /**
   * Title and picture share one index: 3 gives the fourth title and `shareIcon3.png`. A twelfth
   * title would need `shareIcon11.png`. Each read draws again, so take both values from a single
   * read.
   */
  static get wxShareInfo(): { title: string; path: string } {
    const at = MathUtil.random(0, SHARE_TITLES.length - 1);
    return { title: Lang.get(SHARE_TITLES[at]), path: `assets/style/ui/shareIcon/shareIcon${at}.png` };
  }
}
