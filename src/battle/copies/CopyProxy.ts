import type { CopyRow } from '#core/tables/t_copy';
import type { SDailyCopyLayer } from '#protocol/copyresult';
import { NetProxy } from '#protocol/NetProxy';

declare module '#net/GameProxy' {
  interface Proxies {
    copy: CopyProxy;
  }
}

export class CopyProxy {
  /** Further entries for today; `bought` goes on once they are there. */
  buyCopyNum({ code }: CopyRow, num: number, bought?: () => void): void {
    NetProxy.copy.async_buyCopyNum(this, () => bought?.(), null, code, num);
  }
  /** What each floor of a daily copy asks for and brings. */
  getDailyCopyCombatLimit(code: number, told: (code: number, floors: Record<number, SDailyCopyLayer>) => void): void {
    NetProxy.copy.async_getDailyCopyCombatLimit(this, told, null, code);
  }
}
