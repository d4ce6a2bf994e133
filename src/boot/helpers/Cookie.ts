const DAY = 86_400_000;

/** Cookies of the page. */
export class Cookie {
  /** `expires` counts days from now; a cookie without them ends with the visit. */
  static set(key: string, value: string, domain = '', path = '/', expires?: number, ...more: unknown[]): void {
    if (value === undefined || more.length) throw new Error('设置cookie时参数错误！');
    const ends = expires === undefined ? '' : `; expires=${new Date(Date.now() + expires * DAY).toUTCString()}`;
    const where = domain && `; domain=${domain}`;
    // biome-ignore lint/suspicious/noDocumentCookie: the newer interface is missing in most of the hosts' browsers
    document.cookie = `${key}=${encodeURIComponent(value)}; path=${path}${where}${ends}`;
  }
  static get(key: string): string | undefined {
    // a value with a sign of equality wasn't written here, and may not be encoded
    const found = document.cookie
      .split('; ')
      .map((piece) => piece.split('='))
      .find(([name, ...value]) => name === key && value.length === 1);
    return found && decodeURIComponent(found[1]!);
  }
  static remove(key: string, domain?: string, path?: string): void {
    Cookie.set(key, '', domain, path, -1);
  }
  static encode(text: string): string {
    return encodeURIComponent(text);
  }
}
