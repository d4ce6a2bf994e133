import { environment } from '#core/run/environment';
import { Paramas } from '#core/run/Paramas';

/** Kinds of devices that differ in how much memory the game's pictures may take. */
export enum DeviceType {
  Unknown,
  PC,
  Native,
  Android_Web,
  Safari,
  WxMiniGame,
}

/** In megabytes. */
const memsThreshold: Record<DeviceType, number> = {
  [DeviceType.Unknown]: 300,
  [DeviceType.PC]: 600,
  [DeviceType.Native]: 500,
  [DeviceType.Android_Web]: 500,
  [DeviceType.Safari]: 400,
  [DeviceType.WxMiniGame]: 300,
};

/** Says when pictures that nobody uses have to go at once. */
export class GCStrategy {
  readonly deviceType = GCStrategy.checkDeviceType();

  static checkDeviceType(): DeviceType {
    if (environment.isNative) return DeviceType.Native;
    if (Paramas.isPC) return DeviceType.PC;
    if (Paramas.isAndroid) return DeviceType.Android_Web;
    // all browsers on iOS are Safari, and say so
    if (navigator.userAgent.includes('Safari')) return DeviceType.Safari;
    return environment.isMiniGame ? DeviceType.WxMiniGame : DeviceType.Unknown;
  }
  isOverMemThreshold(megabytes: number): boolean {
    return megabytes > memsThreshold[this.deviceType];
  }
}
