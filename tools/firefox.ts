/** Starts Firefox for `BROWSER=firefox npm test -- flows`. Its graphics need a display, such as that of `xvfb-run`. */
import { type Browser, firefox } from 'playwright-core';
import { onPath } from './chromium';

/** The driver's line to the browser. */
interface Session {
  send(method: string, params: unknown): Promise<unknown>;
}
interface Driven {
  _connection: { toImpl(browser: unknown): { _browserSession: Session } };
}

/** The driver sends it for each page, and Firefox doesn't know it yet. */
const UNKNOWN = 'emulation.setMediaFeaturesOverride';

export async function openFirefox(): Promise<Browser> {
  const browser = await firefox.launch({
    channel: 'moz-firefox',
    executablePath: onPath(['firefox', 'firefox-esr']),
    firefoxUserPrefs: { 'webgl.force-enabled': true },
  });
  const { _connection } = browser as unknown as Driven;
  const lines = Object.getPrototypeOf(_connection.toImpl(browser)._browserSession) as Session;
  const { send } = lines;
  lines.send = async function (method, params) {
    return method === UNKNOWN ? {} : send.call(this, method, params);
  };
  return browser;
}
