type Handler = ((...values: unknown[]) => void) | null;
type Stub = (self: unknown, done: Handler, failed: Handler, ...args: unknown[]) => void;

/** Fields that would give access to an account or a trade. */
const SECRETS = new Set(['flag', 'token', 'password']);
/** Calls with a secret among their plain arguments. */
const SECRET_CALLS = new Set(['async_publish', 'async_exchange']);
/** Handlers before a stub's arguments, and the caller's own parameter behind them. */
const FRAME = 4;

/** A record as text, without what must not be kept. */
export const contentOf = (value: unknown): string =>
  JSON.stringify(value, (name, each) => (SECRETS.has(name) && typeof each === 'string' ? '***' : each));

/** Reports every call of the services and its result from now on. */
export function traceCalls(
  services: Record<string, unknown>,
  tell: (name: string, text: string) => void,
  showError: (code: number, text: string) => void,
): void {
  for (const service of Object.values(services) as Record<string, Stub>[]) {
    for (const name of Object.getOwnPropertyNames(service).filter((each) => each.startsWith('async_'))) {
      const stub = service[name]!;
      const count = stub.length - FRAME;
      service[name] = (self, done, failed, ...args) => {
        tell(name, SECRET_CALLS.has(name) ? '***' : contentOf(args.slice(0, count)));
        const answered = (...results: unknown[]): void => {
          tell(`${name}(cb)`, contentOf(results.slice(0, -1)));
          done?.apply(self, results);
        };
        const refused = (code: unknown, text: unknown, param: unknown): void => {
          tell(`${name}(err)`, contentOf([code, text]));
          if (failed) failed.call(self, code, text, param);
          else showError(code as number, text as string);
        };
        stub.call(service, self, answered, refused, ...args);
      };
    }
  }
}
