/** Browsers by a mark in their own description, the particular ones before those whose name they also carry. */
const KINDS: readonly (readonly [name: string, mark: RegExp])[] = [
  ['UCBrowser', /ucbrowser/],
  ['Greenbrowser', /greenbrowser/],
  ['Baidu', /baidu/],
  ['QQbrowser', /qqbrowser/],
  ['TheWorld', /theworld/],
  ['Aoyou', /aoyou/],
  ['Sogou', /\bse\b/],
  ['IE', /msie\s|trident.*rv:/],
  ['Chrome', /^(?!.*opr).*chrome/],
  ['Firefox', /firefox/],
  ['Opera', /opr/],
  ['Safari', /^(?!.*(?:opr|chrome)).*safari/],
];
/** F1 to F8 and the key left of 1. */
const INTERCEPTED = /^(F[1-8]|Backquote)$/;

type KeyHandler = (event: KeyboardEvent) => void;

/** What pages around the game ask of the browser. For each kind of browser there is a mark of its own, such as `isChrome`. */
export class Brower {
  private static readonly handlers: KeyHandler[] = [];
  /** Is told when the page is left. */
  static objID?: { jsClose(): void };
  /** What it returns is asked of players who leave; nothing lets them go. */
  static addFavoriteFun: () => string | undefined = () => undefined;

  static check(pattern: RegExp): boolean {
    return pattern.test(navigator.userAgent.toLowerCase());
  }
  static getBrowserType(): string {
    return KINDS.find(([, mark]) => Brower.check(mark))?.[0] ?? 'Other';
  }
  /** A value of the page's address, as it stands there. */
  static getParams(name: string): string | undefined {
    const pieces = location.search.slice(1).split('&');
    return pieces.find((piece) => piece.startsWith(`${name}=`))?.slice(name.length + 1);
  }
  /** A whole number from `min` to `max`. */
  static random(min: number, max: number): number {
    return min + Math.round(Math.random() * (max - min));
  }

  static getURL(): string {
    return location.href;
  }
  /** Opens another address in place of this one: the way back leads past it. */
  static setUrlVariables(url: string): void {
    location.replace(url);
  }
  static getTitle(): string {
    return document.title;
  }
  static setTitle(title: string): void {
    document.title = title;
  }

  /** Older pages still ask for these two, which browsers leave to their users now. */
  static addFavorite(): void {}
  static setHomePage(): void {}

  /** These two write cookies as older pages do; `Cookie` is for new ones. */
  static setCookie(name: string, value: string, expires = '', secure = false): void {
    // biome-ignore lint/suspicious/noDocumentCookie: the newer interface is missing in most of the hosts' browsers
    document.cookie = `${name}=${escape(value)}${expires && `;expires=${expires}`}${secure ? ';secure' : ''}`;
  }
  static getCookie(name: string): string | undefined {
    const found = document.cookie.split('; ').find((piece) => piece.startsWith(`${name}=`));
    return found && unescape(found.slice(name.length + 1));
  }

  static addKeyDown(handler: KeyHandler): void {
    Brower.handlers.push(handler);
  }
  /** On a page with these helpers function keys work in the game and not in the browser. */
  static onKey(event: KeyboardEvent): void {
    if (!INTERCEPTED.test(event.code)) return;
    for (const handler of Brower.handlers) handler(event);
    event.stopPropagation();
    event.preventDefault();
  }

  /** With a text, the browser asks before the player leaves the page; without one, nobody is asked or told any more. */
  static confirmClose(text = ''): void {
    window.onbeforeunload = text ? () => text : null;
  }
  static onLeave(): string | undefined {
    Brower.objID?.jsClose();
    return Brower.addFavoriteFun();
  }

  /** Stops the mouse wheel from scrolling the page or a part of it. */
  static disableScroll(id?: string): void {
    const part = id ? document.getElementById(id) : document;
    part?.addEventListener('wheel', (event) => event.preventDefault(), { passive: false });
  }
}

for (const [name, mark] of [...KINDS, ['Webkit', /webkit/]] as const)
  Object.defineProperty(Brower, name === 'IE' ? 'isIe' : `is${name}`, { get: () => Brower.check(mark) });
