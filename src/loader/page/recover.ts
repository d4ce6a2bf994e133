import { page } from '#core/run/globals';
import { isLeaving, startAnew } from '#core/run/startAnew';
import { assetAddress } from '#loader/files/assetAddress';

/** Key under which the times of automatic restarts are stored. */
const RESTARTS = 'restarts';
const MOST = 3;
const WITHIN = 120_000;

/** Restarts the page after an error that makes the game unplayable, but only a few times. */
export function recover(): void {
  // one error leads to others
  if (isLeaving) return;
  if (mayRestart()) void startAnew();
  else showReloadView();
}

function mayRestart(): boolean {
  try {
    const before = JSON.parse(sessionStorage.getItem(RESTARTS) ?? '[]') as number[];
    const recent = before.filter((time) => Date.now() - time < WITHIN);
    if (recent.length >= MOST) return false;
    sessionStorage.setItem(RESTARTS, JSON.stringify([...recent, Date.now()]));
    return true;
  } catch {
    // without storage the page might restart for ever
    return false;
  }
}

/** The colours of the page before the game, since there may be nothing behind. */
const COVER = 'position:fixed;inset:0;z-index:10001;background:linear-gradient(#0a0b2fe6,#252170e6 50%,#59349be6)';
/** The colours show where the picture can't be loaded. */
const BOX =
  'position:absolute;left:50%;top:50%;width:310.4px;height:232px;transform:translate(-50%,-50%);border-radius:14px;' +
  'background:#14203a center/100% 100% no-repeat;box-shadow:0 12px 48px #000c;color:#dbe7ff;font-size:13px;line-height:20px';
const TEXT =
  'position:absolute;left:56px;top:56px;width:208px;height:80px;margin:0;white-space:pre-line;text-align:center';
const BUTTON =
  'position:absolute;left:50%;bottom:15.2px;width:80px;height:36px;margin-left:-40px;padding:0;border:0;border-radius:18px;' +
  'background:linear-gradient(#ffe39a,#e9a93c);color:#4a2a06;font:inherit;font-size:16px;font-weight:bold';

const USUAL = '很抱歉出错了,点击确定重启游戏\n如无法解决，您可通过客服反馈，我们将第一时间解决!';
export const UPDATED = '游戏已更新\n点击确定重新进入，游戏进度不会丢失';

/** Offers a restart on the page itself, since the game's own drawing may have failed. A known reason may come later. */
export function showReloadView(why = USUAL): void {
  try {
    buildReloadView(why);
  } catch {
    alert('游戏出现异常，请刷新重新登录');
  }
}
function buildReloadView(why: string): void {
  const asked = document.getElementById('reloadView');
  if (asked) {
    if (why !== USUAL) asked.querySelector('p')!.textContent = why;
    return;
  }
  const cover = document.createElement('div');
  cover.id = 'reloadView';
  cover.style.cssText = COVER;
  const box = document.createElement('div');
  box.style.cssText = BOX;
  box.style.backgroundImage = `url("${assetAddress('Preloading/unpack/loadingAlert3.png')}")`;
  const text = document.createElement('p');
  text.style.cssText = TEXT;
  text.textContent = why;
  const button = document.createElement('button');
  button.style.cssText = BUTTON;
  button.textContent = '确定';
  button.onclick = () => {
    // it may take a moment
    box.hidden = true;
    void startAnew();
  };
  box.append(text, button);
  cover.append(box);
  document.body.append(cover);
  page.removeLoading?.();
}
