/**
 * Stands in for the servers around the client, on the player's own machine and for development only: it listens on the
 * loopback address and holds no production secret.
 */
import { readFileSync } from 'node:fs';
import { createServer, type IncomingMessage, type RequestListener, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { checkpointTable } from '#core/tables/t_checkpoint';
import { levelTable } from '#core/tables/t_level';
import { type Conditions, change, usualConditions } from './conditions';
import { enterFolder, FolderTakenError } from './enterFolder.mjs';
import { Files } from './files';
import { families } from './game/families';
import { Gate } from './game/Gate';
import { loadTables } from './game/loadTables';
import { enrol, welcome } from './game/stages';
import { World } from './game/World';
import { Office, SERVERS } from './office';
import { Players } from './players';
import { Tickets } from './tickets';
import { Till } from './till';
import { isOwnPage, Workshop } from './Workshop';

/** Client and back end sign with the same key; the example settings hold that of the sandbox. */
const SIGN_KEY = '00000000000000000000000000000000';

/** Here lie the publisher's script, and those that play a container or a native shell. */
const SCRIPTS = 'sandbox';
/** Milliseconds for which a connection is kept without a request: on a busy machine one may come just when it is closed. */
const IDLE = 60_000;
/** What the word `place` in the page's address may say. The native shell has a first script of its own, and no page. */
const PLACES = new Map<string, { script: string; entry?: string }>([
  ['miniGame', { script: 'miniGame.js' }],
  ['nativeShell', { script: 'nativeShell.js', entry: 'native.js' }],
  ['nativeDebug', { script: 'nativeShell.js', entry: 'nativeDebug.js' }],
]);

export { FolderTakenError };

export interface SandboxOptions {
  /** 0 takes any free port. */
  port: number;
  /** Where players are kept; by default .players in this folder. */
  players?: string;
  /** They are forgotten when the process ends: writing them down takes longer than the rules. */
  isFleeting?: boolean;
  /** The built page; by default that of the game. */
  site?: string;
  /** Answers what the game's own files don't, such as sources that are compiled on request. */
  fallback?: RequestListener;
  /** The project, where the developers' tools in the game may save; without it they can't. */
  sources?: string;
  /** What the sandbox pretends at the start. */
  conditions?: Partial<Conditions>;
  /** Is told of calls that were refused or that nobody answers; otherwise the console hears of the latter. */
  hears?: (news: string) => void;
}

export interface Sandbox {
  /** Where the game can be opened. */
  address: string;
  close(): Promise<void>;
}

export async function startSandbox(options: SandboxOptions): Promise<Sandbox> {
  await loadTables();
  const folder = options.players ?? '.players';
  const leave = enterFolder(folder);
  const conditions = { ...usualConditions(), ...options.conditions };
  const players = new Players(options.isFleeting ? undefined : folder);
  const tickets = new Tickets(folder);
  const office = new Office(players, tickets, conditions, SIGN_KEY, () => Date.now() + conditions.clockAhead);
  const site = options.site ?? 'build/site';
  const files = new Files(
    [
      { path: '/assets/', folder: 'build/assets' },
      { path: '/assets/', folder: 'content/art/files' },
      { path: '/assets3dBin/', folder: 'build/assets3dBin' },
      { path: '/nxupdate/', folder: 'build/nxupdate' },
      { path: '/txt/', folder: 'content/txt' },
      { path: '/Preloading/unpack/', folder: 'content/art/files/unpack' },
      // the login screen belongs to the platform, not to a server's content
      ...['/Preloading/qn/platform/', '/platform/'].flatMap((path) => [
        { path: `${path}default/login/`, folder: 'build/assets/fui/ui' },
        ...['spine', 'icon'].map((art) => ({ path: `${path}default/${art}/`, folder: `content/art/files/${art}` })),
        { path, folder: 'content/art/files/platform' },
      ]),
      ...(options.fallback ? [] : [{ path: '/', folder: site }]),
    ],
    !!options.fallback,
  );

  const serve = async (request: IncomingMessage, response: ServerResponse): Promise<void> => {
    const { port } = server.address() as AddressInfo;
    const { url = '/', method, headers } = request;
    const isForeign = method === 'POST' && headers.origin !== undefined && !isOwnPage(headers);
    if (!URL.canParse(url, 'http://localhost') || isForeign) {
      response.writeHead(isForeign ? 403 : 400).end();
      return;
    }
    const address = new URL(url, 'http://localhost');
    if (till.serve(address, request, response) || office.serve(address, response, port)) return;
    if (await workshop.serve(address, request, response)) return;
    if (await serveOwn(address, request, response, world, tickets, () => gate.beat())) return;
    const refusal = refusalOf(address);
    if (refusal) {
      response.writeHead(400, { 'content-type': 'text/plain; charset=utf-8' }).end(refusal);
      return;
    }
    if (!options.fallback && servePlace(address, response, site)) return;
    if (await files.serve(address, request, response)) return;
    if (options.fallback) options.fallback(request, response);
    else response.writeHead(404).end();
  };
  const server = createServer((request, response) => {
    serve(request, response).catch((error) => {
      console.error('sandbox:', error);
      if (!response.headersSent) response.writeHead(500);
      response.end();
    });
  });
  server.keepAliveTimeout = IDLE;
  const world = new World(players, conditions, families);
  const till = new Till(world, tickets);
  const workshop = new Workshop(options.sources);
  const gate = new Gate(server, world, tickets, options.hears);
  await new Promise<void>((listening, failed) => {
    server.once('error', failed);
    server.listen(options.port, '127.0.0.1', listening);
  });
  gate.beat();
  return {
    address: `http://localhost:${(server.address() as AddressInfo).port}/`,
    close: async () => {
      await gate.close();
      await new Promise<void>((closed) => {
        server.close(() => closed());
        server.closeAllConnections();
      });
      leave();
    },
  };
}

/** Says what the page's address asks for in vain: else the game would begin as if nothing had been asked. */
function refusalOf({ pathname, searchParams }: URL): string | undefined {
  if (pathname !== '/') return undefined;
  const [place, stage, checkpoint] = ['place', 'stage', 'checkpoint'].map((word) => searchParams.get(word));
  if (place && !PLACES.has(place)) return `place=${place}: there are ${[...PLACES.keys()].join(', ')}`;
  if (stage && !levelTable.get(Number(stage))) return `stage=${stage}: levels go from 1 to ${levelTable.all().length}`;
  if (checkpoint && !checkpointTable.get(Number(checkpoint))) return `checkpoint=${checkpoint}: there is none`;
  return undefined;
}

/** The game inside a container or shell, which a script plays. It must come before all others. */
function servePlace({ pathname, searchParams }: URL, response: ServerResponse, site: string): boolean {
  const place = PLACES.get(searchParams.get('place') ?? '');
  if (pathname !== '/' || !place) return false;
  const surroundings = readFileSync(`${SCRIPTS}/${place.script}`, 'utf8');
  const page = place.entry
    ? `<!doctype html><head></head><body><script type="module" src="${place.entry}"></script></body>`
    : readFileSync(join(site, 'index.html'), 'utf8');
  response
    .writeHead(200, { 'content-type': 'text/html; charset=utf-8', 'cache-control': 'no-cache' })
    .end(page.replace('<head>', () => `<head><script>${surroundings}</script>`));
  return true;
}

/** The publisher's runtime, signs for test accounts, the sandbox's own switches, and what it knows of an account. */
async function serveOwn(
  { pathname, searchParams }: URL,
  request: IncomingMessage,
  response: ServerResponse,
  world: World,
  tickets: Tickets,
  changed: () => void,
): Promise<boolean> {
  const { players, conditions } = world;
  if (pathname === '/sandbox/publisher.js') {
    response.writeHead(200, { 'content-type': 'text/javascript; charset=utf-8', 'cache-control': 'no-cache' });
    response.end(readFileSync(`${SCRIPTS}/publisher.js`));
  } else if (pathname === '/flag.php') {
    const ticket = tickets.issue(`account ${searchParams.get('user_id')}`, Date.now() + conditions.clockAhead);
    response.writeHead(200, { 'content-type': 'text/plain' }).end(`sandbox|${ticket}`);
  } else if (pathname === '/sandbox/players' && request.method === 'POST') {
    enrol(world, searchParams.get('account') ?? '', SERVERS.length);
    response.writeHead(204).end();
  } else if (pathname === '/sandbox/players') {
    response.writeHead(200, { 'content-type': 'application/json; charset=utf-8' });
    response.end(JSON.stringify(players.of(searchParams.get('account') ?? '')));
  } else if (pathname === '/sandbox/stage' && request.method === 'POST') {
    const [account, level] = [searchParams.get('account') ?? '', Number(searchParams.get('level'))];
    const isKnown = account && levelTable.get(level);
    if (isKnown) welcome(world, account, level, Number(searchParams.get('checkpoint')));
    response.writeHead(isKnown ? 204 : 400).end();
  } else if (pathname === '/sandbox/conditions' && request.method === 'POST') {
    let body = '';
    for await (const part of request) body += part;
    try {
      change(conditions, JSON.parse(body) as Record<string, unknown>);
      // the clock may have been moved
      changed();
      response.writeHead(200, { 'content-type': 'application/json' }).end(JSON.stringify(conditions));
    } catch (error) {
      response.writeHead(400).end((error as Error).message);
    }
  } else return false;
  return true;
}
