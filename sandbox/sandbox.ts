/**
 * The parties around the client, played on the player's own machine. A stand-in for development:
 * it listens on the loopback address only and holds no production secret.
 */
import { createServer, type RequestListener } from 'node:http';
import type { AddressInfo } from 'node:net';
import { Files } from './files';

export interface SandboxOptions {
  /** 0 takes any free port. */
  port: number;
  /** Where players are kept; by default .players in this folder. */
  players?: string;
  /** The built page; by default that of the game. */
  site?: string;
  /** Answers what the game's own files don't, such as sources that are compiled on request. */
  fallback?: RequestListener;
}

export interface Sandbox {
  /** Where the game can be opened. */
  address: string;
  close(): Promise<void>;
}

export async function startSandbox(options: SandboxOptions): Promise<Sandbox> {
  const files = new Files([
    { path: '/assets/', folder: 'build/assets' },
    { path: '/assets/', folder: 'content/art/files' },
    ...(options.fallback ? [] : [{ path: '/', folder: options.site ?? 'build/site' }]),
  ]);
  const server = createServer(async (request, response) => {
    if (await files.serve(request, response)) return;
    if (options.fallback) options.fallback(request, response);
    else response.writeHead(404).end();
  });
  await new Promise<void>((listening, failed) => {
    server.once('error', failed);
    server.listen(options.port, '127.0.0.1', listening);
  });
  return {
    address: `http://localhost:${(server.address() as AddressInfo).port}/`,
    close: () =>
      new Promise((closed) => {
        server.close(() => closed());
        server.closeAllConnections();
      }),
  };
}
