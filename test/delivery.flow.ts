import { mkdtempSync, rmSync } from 'node:fs';
import { createServer, request } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { Files } from '../sandbox/files';
import { firstScript, writeDist } from '../tools/dist';
import { buildPage } from '../tools/page';
import { readSettings } from '../vite.config';
import { Player } from './Player';

/** Serves a folder as plain files, plus the addresses of the operator's services and the publisher. */
async function webServer(
  folder: string,
  path: string,
  backEnd?: string,
  headers = (): Record<string, string> => ({ 'access-control-allow-origin': '*' }),
): Promise<{ host: string; close(): void }> {
  const files = new Files([{ path, folder }]);
  const server = createServer(async (asked, answer) => {
    for (const [name, value] of Object.entries(headers())) answer.setHeader(name, value);
    if (backEnd && /^\/(kolt_center|sandbox)\//.test(asked.url!)) {
      const passed = request(new URL(asked.url!, backEnd), { method: asked.method }, (told) => {
        answer.writeHead(told.statusCode!, told.headers);
        told.pipe(answer);
      });
      asked.pipe(passed);
      return;
    }
    // an update may take a file away while it is being read
    const isThere = await files.serve(new URL(asked.url!, 'http://localhost'), asked, answer).catch(() => false);
    if (!isThere) answer.writeHead(404).end();
  });
  await new Promise<void>((listens) => server.listen(0, '127.0.0.1', listens));
  return {
    host: `localhost:${(server.address() as AddressInfo).port}`,
    close: () => {
      server.close();
      server.closeAllConnections();
    },
  };
}

/** The policy of a careful operator: nothing but what the game needs. */
const policyOf = (folder: string, content: string, server: string): string =>
  [
    `default-src 'self' ${content}`,
    `script-src 'self' ${firstScript(folder)}`,
    "style-src 'self' 'unsafe-inline'",
    `img-src 'self' ${content} data: blob:`,
    `connect-src 'self' ${content} ${server}`,
  ].join(';');

/**
 * The built page runs on any web server: in a subfolder, under a strict policy, and with its content on another host. A
 * page that was open during the update starts anew.
 */
export default async function delivery(browser: Browser, address: string): Promise<void> {
  const folder = mkdtempSync(join(tmpdir(), 'dist-'));
  const [site, dist] = [join(folder, 'site'), join(folder, 'dist')];
  const content = await webServer(dist, '/kolt/');
  const policy = () => policyOf(dist, content.host, `ws://${new URL(address).host}`);
  const page = await webServer(dist, '/games/voyage/', address, () => ({ 'content-security-policy': policy() }));
  const settings = { ...readSettings(), test: undefined };
  const visit = (account: string): Promise<Player> =>
    Player.visit(browser, `http://${page.host}/games/voyage/?account=${account}`);
  let early: Player | undefined;
  try {
    for (const contentServer of ['', content.host]) {
      await buildPage(site, { ...settings, contentServer });
      writeDist(site, dist);
      const player = await visit(`visitor${contentServer.length}`);
      await player.signUp();
      await player.page.close();
      early ??= await visit('early');
      await early.reaches('loginBtn');
    }
    await early!.enter();
    await early!.page.getByText('游戏已更新').waitFor();
    await early!.page.getByRole('button', { name: '确定' }).click();
    await early!.signUp();
    // from now on all comes from beside the page
    content.close();
    await early!.open(ModuleType.Setting);
    await early!.page.close();
  } finally {
    page.close();
    content.close();
    rmSync(folder, { recursive: true, force: true });
  }
}
