import { Lang } from '../config/Lang';
import * as geometry from './geometry';
import { StringUtil } from './StringUtil';

const HIGH = 2 ** 32;

/** Numbers and geometry. */
export class MathUtil {
  static readonly ONE_RADIANS = 180 / Math.PI;
  static readonly ONE_ANGLE = Math.PI / 180;
  static getAngleByPoint = geometry.getAngleByPoint;
  static getRadiansByXY = geometry.getRadiansByXY;
  static getRadiansByPoint = (from: geometry.Place, to: geometry.Place): number =>
    geometry.getRadiansByXY(from.x, from.y, to.x, to.y);
  static getDistance = geometry.getDistance;
  static getJumpControl = geometry.getJumpControl;
  static getDieCtrlPoint = geometry.getDieCtrlPoint;
  static isInSector = geometry.isInSector;
  static isInFaceRect = geometry.isInFaceRect;

  static getRadians(angle: number): number {
    return angle * MathUtil.ONE_ANGLE;
  }
  static getAngle(radians: number): number {
    return radians * MathUtil.ONE_RADIANS;
  }
  /** A whole number from `min` to `max`; both ends come half as often as the others. */
  static random(min: number, max: number): number {
    return min + Math.round(Math.random() * (max - min));
  }
  static inRange(value: number, left?: number | null, right?: number | null): boolean {
    return left != null && right != null && left <= value && value <= right;
  }
  static equal(a: number, b: number, error = 0): boolean {
    return Math.abs(a - b) - error <= 0;
  }
  /** Whether two sets of up to 53 flags share one. */
  static bitwiseAND(a: number, b: number): boolean {
    return (Math.trunc(a / HIGH) & Math.trunc(b / HIGH)) !== 0 || ((a % HIGH) & (b % HIGH)) !== 0;
  }
  /** Whole up to a hundred thousand, then 万 and 亿. */
  static formatNum(value: number, places = 2): string {
    return value >= 1e5 && value < 1e6
      ? Math.floor(value / 1e4) + Lang.get('万')
      : StringUtil.formatNumber(value, places);
  }
}
