import type { CopyRow } from '#core/tables/t_copy';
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
}
