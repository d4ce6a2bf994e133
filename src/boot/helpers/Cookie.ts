const DAY = 86_400_000;

/** Cookies of the page. */
export class Cookie {
  /** `expires` counts days from now; a cookie without them ends with the visit. */
  static set(key: string, value: string, domain = '', path = '/', expires?: number, ...more: unknown[]): void {
    if (more.length) throw new Error('设置cookie时参数错误！');
    const ends = expires === undefined ? '' : `; expires=${new Date(Date.now() + expires * DAY).toUTCString()}`;
    const where = domain && `; domain=${domain}`;
    // biome-ignore lint/suspicious/noDocumentCookie: the newer interface is missing in most of the hosts' browsers
    document.cookie = `${key}=${encodeURIComponent(value)}; path=${path}${where}${ends}`;
  }
  static get(key: string): string | undefined {
    const found = document.cookie.split('; ').find((piece) => piece.startsWith(`${key}=`));
    return found && decodeURIComponent(found.slice(key.length + 1));
  }
  static remove(key: string, domain?: string, path?: string): void {
    Cookie.set(key, '', domain, path, -1);
  }
  static encode(text: string): string {
    return encodeURIComponent(text);
  }
}
