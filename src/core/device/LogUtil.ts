/*
 * Sends `trace`, `debug` and `info` through one filter in `log`, which drops whatever ranks below
 * the shared `logLevel`; `error` skips that filter and goes straight to `Framework`.
 */
import { Lang } from '../config/Lang';
import { Framework } from './Framework';

export enum LogLevel {
  TRACE,
  DEBUG,
  INFO,
}
export enum LogType {
  DEFAULT,
  PACKAGE,
}

/** Levelled lines on the console, which release runs silence. */
export class LogUtil {
  static logLevel = LogLevel.TRACE;

  static trace(message: unknown, ...more: unknown[]): void {
    LogUtil.log(LogType.DEFAULT, LogLevel.TRACE, message, more);
  }
  static debug(message: unknown, type = LogType.DEFAULT, ...more: unknown[]): void {
    LogUtil.log(type, LogLevel.DEBUG, message, more);
  }
  static info(message: unknown, type = LogType.DEFAULT, ...more: unknown[]): void {
    LogUtil.log(type, LogLevel.INFO, message, more);
  }
  static error(message: unknown, ...more: unknown[]): void {
    Framework.logError(message, more);
  }
  static log(type: LogType, level: LogLevel, message: unknown, more: unknown[]): void {
    // Levels compare by their place in the enum: with `logLevel` at INFO (2), DEBUG (1) is dropped
    // and INFO still prints.
    if (level < LogUtil.logLevel) return;
    const prefix = `【${LogUtil.getLogTypeName(type)}-${LogLevel[level]}】: `;
    // A lone message stays an argument of its own, so the console can show an object's fields;
    // beside further values it becomes text.
    if (more.length) console.log(prefix + String(message), more);
    else console.log(prefix, message);
  }
  static getLogTypeName(type: LogType): string {
    return Lang.get(type === LogType.PACKAGE ? '资源包' : '默认');
  }
}
