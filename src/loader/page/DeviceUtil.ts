import { environment } from '#core/run/environment';
import { Paramas } from '#core/run/Paramas';
import { PhpPoint } from '#core/run/PhpPoint';
import { runtime } from '#core/run/publisher';
import { glRenderer, iosModel } from './iosModel';
import { marginList, marginList60, marginList80 } from './notchedDevices';

/** Screens of phones with a notch where nothing else tells them apart, longer side first. */
const IOS_SCREENS = ['2436x1125', '2688x1242', '2280x1080', '1792x828'];

/** How far the interface must keep from the top of the screen. */
export class DeviceUtil {
  private static offset?: number;

  /** In stage pixels; found once, since the interface is built for it. */
  static get screenOffsetY(): number {
    DeviceUtil.offset ??= DeviceUtil.find(DeviceUtil.model, DeviceUtil.screen);
    return DeviceUtil.offset;
  }

  /** What the publisher tells of the notch; -1 where it tells nothing. */
  static get sdkMarginTop(): number {
    return runtime()?.getNotchScreenHeight?.()?.notchSize ?? -1;
  }

  static get model(): string {
    const known = Paramas.text('iphoneType');
    if (known) return known;
    const model = DeviceUtil.findModel();
    Paramas.setParam('iphoneType', model);
    return model;
  }
  /** What a container tells about a new player's device, where the operator wants to know it. */
  static logWXDevices(): string | undefined {
    if (!environment.isMiniGame || !Paramas.getParam('outputDevice') || !Paramas.number('isFirstLogin'))
      return undefined;
    try {
      const { brand, model, version, system, platform, SDKVersion } = environment.systemInfo();
      return JSON.stringify({ device: DeviceUtil.model, brand, model, version, system, platform, SDKVersion });
    } catch {
      PhpPoint.logError('找不到用户手机信息');
      return undefined;
    }
  }
  private static findModel(): string {
    // only the native shell knows one iPhone from another
    const told = Paramas.isIOS && !environment.isNative ? undefined : environment.model;
    if (told) return told;
    if (Paramas.isIOS) return iosModel(glRenderer(), Math.min(...DeviceUtil.screen));
    return Paramas.isPC ? 'pc' : 'android';
  }
  private static get screen(): [number, number] {
    const sides = [innerWidth * devicePixelRatio, innerHeight * devicePixelRatio].map(Math.round);
    return [Math.max(...sides), Math.min(...sides)];
  }

  static find(model: string, [long, short]: [number, number]): number {
    if (Paramas.getParam('testLiuHai')) return 40;
    const { sdkMarginTop } = DeviceUtil;
    if (sdkMarginTop > 0) return sdkMarginTop;
    if (environment.onBaidu) return 40;
    if (Paramas.isIOS) return IOS_SCREENS.includes(`${long}x${short}`) ? 40 : 0;
    const height = DeviceUtil.notchOf(model, long, short);
    if (Paramas.getParam('showIphoneType')) alert(`iphonetype:${model},${long}x${short},${height}`);
    return height;
  }
  private static notchOf(model: string, long: number, short: number): number {
    // containers draw below the notch of these
    if (environment.isMiniGame && ['SM-G8870', 'SM-G9750', 'SM-G9860'].includes(model)) return 0;
    if (marginList80.has(model)) return 80;
    if (marginList60.has(model)) return 60;
    // these can hide their notch, which shortens the screen
    if (['VOG-AL00', 'VOG-TL00', 'VOG-AL10', 'TAS-AN00'].includes(model)) return 2340 - long < 100 ? 40 : 0;
    if (marginList.has(model) || (Paramas.getParam('isVivoGame') && model.includes('X21'))) return 40;
    const isShort = short === 720 && long === 1520;
    return isShort && ['XT1941-2', 'PBBM30', 'V1732A'].includes(model) ? 40 : 0;
  }
}
