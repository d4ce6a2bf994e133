/*
 * Builds the windows of the real-name check: a notice, the registration form and the choice
 * between registering and playing as a visitor. They judge no answers themselves; what the player
 * does goes out through loaderEvents or a callback. A window is disposed of before its result is
 * announced, so that a listener can open the next one. Two storage keys for each channel remember
 * who played as a visitor and when the time was found used up.
 */
import { Paramas } from '#core/run/Paramas';
import { runtime } from '#core/run/publisher';
import { timer } from '#engine/stage/Timer';
import { LoaderEvent, loaderEvents } from '#loader/page/loaderEvents';
import { openPanel, type Panel } from '#loader/page/panels';
import type { IssmAlert, IssmAlertView, IssmNameView } from '#ui/fields/Issm';
import { IssmCache } from './IssmCache';

/**
 * Fifteen days in milliseconds.
 */
const VISITOR_PAUSE = 15 * 86_400_000;
const coloured = (text: string, colour = '#ff0000'): string => `<span style='color:${colour}'>${text}</span>`;

/** A notice with one button. Words that depend on the game's tables are told anew while those are still loading. */
export function issmAlert(text: string | (() => string), closed?: () => void, title = '温馨提示'): void {
  const view = openPanel<IssmAlert>('IssmAlert', 'Issm');
  view.frame.title = title;
  const tell = (): void => {
    view.txt_tip.text = typeof text === 'string' ? text : text();
  };
  tell();
  if (typeof text !== 'string') timer.loop(1000, view, tell);
  const close = (): void => {
    // The loop writes into the view, so it stops before the view goes.
    timer.clear(view, tell);
    view.dispose();
    closed?.();
  };
  view.sure_btn.on('click', view, close);
  // The cross does the same as the button, callback included, so a refusal can't be evaded by it.
  view.frame.getChild('btn_close')?.on('click', view, close);
}

/** Asks for a real name until the game loads: the publisher may know the player after all. */
function openQuestion<Fields>(name: string): Panel<Fields> {
  const view = openPanel<Fields>(name, 'Issm');
  loaderEvents.once(LoaderEvent.LoadGame, view, () => view.dispose());
  return view;
}

const indent = (spaces: number, text: string): string => '&nbsp;'.repeat(spaces) + text;
const FORM = [
  indent(
    7,
    '您的帐号尚未进行实名注册。按照文化部《网络游戏管理暂行办法》的相关要求，网络游戏用户需使用有效身份证进行实名注册才可登录/充值游戏。',
  ),
  coloured(indent(6, '*身份信息只能提交一次不可修改，请慎重填写；')),
  coloured(indent(6, '*此信息属于个人隐私，本游戏承诺绝不公开、编辑或透露给第三方。')),
  indent(
    8,
    '您只需填写一次验证信息，即可同时进行实名注册和防沉迷系统认证。系统将根据用户填写信息判断，年龄已满18周岁的玩家，将不受防沉迷系统影响，自由进行游戏；根据身份信息，未成年玩家将受到防沉系统的游戏时长限制，累计在线3小时后收益减半，在线5小时后收益为零，累计下线时间满5小时后，才能恢复正常。为了顺畅的体验游戏，享受健康的游戏生活，请您及时填写您的身份证信息进行验证。',
  ),
  '（身份证尾号为“X”时，输入大写英文字母“X”即可）',
].join('<br/>');

/**
 * Stays set after the window has closed; whether it is open is told by isDisposed.
 */
let form: Panel<IssmNameView> | undefined;
/** Who was refused corrects what he has typed. */
let typed = { name: '', identity: '' };

/** The registration form. Sign-in and game may ask for it at the same time: it opens once. */
export function issmNameView(): void {
  if (form && !form.isDisposed) return;
  const view = openQuestion<IssmNameView>('IssmNameView');
  form = view;
  view.content.text = FORM;
  view.playername.text = typed.name;
  view.identity.text = typed.identity;
  view.submmit_btn.on('click', view, () => {
    // Read before the window goes. Only the name is trimmed; the card number is passed on as
    // typed.
    typed = { name: view.playername.text.trim(), identity: view.identity.text };
    view.dispose();
    loaderEvents.event(LoaderEvent.RealName, typed.name, typed.identity);
  });
  view.frame.getChild('btn_close')?.on('click', view, () => {
    view.dispose();
    // This listener may make the player leave if no visitor time remains; the login button is
    // enabled after it.
    loaderEvents.event(LoaderEvent.RealNameClosed);
    loaderEvents.event(LoaderEvent.EnableLogin, true);
  });
}

/** Storage may be closed; the server counts the hour, too. */
function kept(key: string): string | null {
  try {
    return localStorage.getItem(key);
  } catch {
    return null;
  }
}
function keep(key: string, value: string): void {
  try {
    localStorage.setItem(key, value);
  } catch {}
}

/** Offers to register now, or to play for an hour as a visitor. */
export function issmAlertView(): void {
  const view = openQuestion<IssmAlertView>('IssmAlertView');
  const channel = Paramas.text('qn_game_channel_id');
  // The first holds the id of the player who last came in as a visitor, the second the time in
  // milliseconds when the visitor time was found used up, or nothing.
  const [roleKey, timeKey] = [`nxTourist${channel}`, `nxTouristTime${channel}`];
  view.dec1.text = '根据国家法律法规要求，您的账号尚未进行实名注册，将无法登陆游戏，请立即进行认证。';
  view.dec2.text = '';
  view.time.text = '';

  const other = kept(roleKey);
  // A missing or empty entry becomes 0, which means not used up.
  const usedUp = Number(kept(timeKey) || 0);
  const minutes = IssmCache.visitorMinutesLeft;
  // Another player on the same device gets no visitor offer while the first one's time isn't used
  // up, nor for 15 days after. Used up 10 days ago still bars him; after 16 days his own minutes
  // decide.
  if (other && other !== Paramas.text('player_Id') && (!usedUp || Date.now() - usedUp < VISITOR_PAUSE))
    view.c.selectedIndex = 1;
  else if (minutes > 0) {
    view.c.selectedIndex = 0;
    // Time is left again, so the old mark no longer holds.
    keep(timeKey, '');
    const time = minutes >= 60 ? '1小时' : `${minutes}分钟`;
    const offer = `游客模式下，还可体验游戏${time}，体验时间过后将强制下线，请及时进行认证。`;
    view.dec2.text = coloured(offer, '#006518');
    let left = 60;
    const tick = (): void => {
      // at its end the choice stays open
      view.time.text = `(${left}秒)`;
      // Prints first and counts down after: the direct call below shows 60, the sixtieth turn of
      // the loop shows 0 and ends it.
      if (left-- <= 0) timer.clear(view, tick);
    };
    timer.loop(1000, view, tick);
    tick();
  } else {
    view.c.selectedIndex = 1;
    // Only the first time is kept. Writing it at each opening would put off the end of the 15 days
    // again and again.
    if (!usedUp) keep(timeKey, String(Date.now()));
    view.dec2.text = coloured('游客模式体验时间已过期，请立即认证，若不认证将强制下线。', '#d11111');
  }

  view.touristBtn.on('click', view, () => {
    view.dispose();
    // Stored only when the visitor really enters, not when the offer is shown.
    keep(roleKey, Paramas.text('player_Id'));
    loaderEvents.event(LoaderEvent.LoadGame);
  });
  view.nameBtn.on('click', view, () => {
    view.dispose();
    if (!IssmCache.authorByPlatformSdk) issmNameView();
    else {
      runtime()?.h5_certification?.();
      // The publisher's page reports nothing here, so the player must be able to press login
      // again.
      loaderEvents.event(LoaderEvent.EnableLogin, true);
    }
  });
  view.frame.getChild('btn_close')?.on('click', view, () => {
    view.dispose();
    loaderEvents.event(LoaderEvent.EnableLogin, true);
  });
}
