/** The requests of each feature by name. Every family adds its own: `declare module '#net/GameProxy' { interface Proxies { ... } }`. */
// biome-ignore lint/suspicious/noEmptyInterface: filled by the families
export interface Proxies {}

type ProxyClasses = { [Name in keyof Proxies]?: new () => Proxies[Name] };

const registry = {
  offer(classes: ProxyClasses): void {
    for (const [name, cls] of Object.entries(classes) as [string, new () => unknown][]) {
      let proxy: unknown;
      // created when first used, and then shared
      Object.defineProperty(GameProxy, name, {
        configurable: true,
        get: () => {
          proxy ??= new cls();
          return proxy;
        },
      });
    }
  },
};

/** How views ask the server: `GameProxy.mail.getAward(id)`. */
export const GameProxy = registry as typeof registry & Proxies;
