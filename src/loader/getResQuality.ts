import { LocalStorageUtil } from '#core/device/LocalStorageUtil';
import { page } from '#core/run/globals';
import { Paramas } from '#core/run/Paramas';
import { PhpPoint } from '#core/run/PhpPoint';
import { sign } from '#core/run/sign';
import { asJson, askOffice } from './page/askOffice';
import { DeviceUtil } from './page/DeviceUtil';

/** Key under which the player's choice of quality is stored. */
const CHOSEN = '_settingQuality';

/** Asks the operator whether this phone is too slow for full quality, unless the player has chosen. */
export async function getResQuality(): Promise<void> {
  if (Paramas.isDebug || Paramas.isPC || LocalStorageUtil.isExists(CHOSEN)) return;
  const device = DeviceUtil.model;
  const ts = String(Date.now());
  const address = Paramas.text('checkLFD');
  page.logMsg?.(`############请求资源品质${address}`);
  const query = new URLSearchParams({ device, ts, sign: sign(device, ts) });
  const answer = await askOffice(`${address}?${query}`, asJson<{ code: number; isLFD?: boolean }>);
  page.logMsg?.(`############php返回资源品质${JSON.stringify(answer)}`);
  if (answer?.code === 0) page.nxLowQuality = !!answer.isLFD;
  else PhpPoint.logError('获取资源品质失败');
}
