import { EngineDispatcher, EngineEventName } from '#net/EngineDispatcher';
import { Framework } from '../device/Framework';
import { notices } from '../device/notices';
import { type ErrorCodeName, errorCodeTable } from '../tables/t_error_code';
import { Language } from './Language';

/** What the server's error codes tell the player. */
export class ErrorCodeConfig {
  static getErrorId(name: ErrorCodeName): number | undefined {
    return errorCodeTable.where({ name })[0]?.code;
  }
  static getString(code: number): string {
    return errorCodeTable.get(code)?.text ?? `没有错误信息:${code}`;
  }
  /** Tells the player, in the server's own words where it sent some. Codes that nobody knows aren't told. */
  static showMsg(code: number, what = ''): void {
    EngineDispatcher.event(EngineEventName.ShowError, [code, what]);
  }
  /** Tells the player in the usual words, also of a code that nobody knows. */
  static roll(code: number): void {
    notices.roll(ErrorCodeConfig.getString(code));
  }
  /** The tip for an error that nobody else handles; empty for codes that players needn't know. */
  static getTip(code: number, extra = ''): string {
    const row = errorCodeTable.get(code);
    if (!row) {
      Framework.log(`ErroCode:${code}`);
      return '';
    }
    const plain = Framework.isDebug ? `${row.template}:${row.text}` : row.text;
    const tip = extra ? Language.format(row.template, null, extra) : plain;
    Framework.log(tip);
    return tip;
  }
}
