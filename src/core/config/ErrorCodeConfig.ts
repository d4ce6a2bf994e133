import { errorCodeTable } from '../tables/t_error_code';

/** What the server's error codes tell the player. */
export class ErrorCodeConfig {
  static getErrorId(name: string): number | undefined {
    return errorCodeTable.where({ name })[0]?.code;
  }
  static getString(code: number): string {
    return errorCodeTable.get(code)?.text ?? `没有错误信息:${code}`;
  }
}
