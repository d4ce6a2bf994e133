import type { Page } from 'playwright-core';

/** Milliseconds until an answer, bits a second, and by how much slower than this machine the page runs. */
const LATENCY = [150, 600] as const;
const SPEED = [700_000, 1_500_000] as const;
const SLOWER = 4;
const CHANGE = 3000;

const between = ([least, most]: readonly [number, number]): number => least + Math.random() * (most - least);

/** A poor phone on a train: files and answers come late, and in changing order. */
export async function slowLine(page: Page): Promise<void> {
  const tools = await page.context().newCDPSession(page);
  let latency = 0;
  const change = async (): Promise<void> => {
    latency = between(LATENCY);
    const speed = between(SPEED) / 8;
    const line = { offline: false, latency, downloadThroughput: speed, uploadThroughput: speed / 4 };
    await tools.send('Network.emulateNetworkConditions', line);
  };
  await change();
  const changes = setInterval(() => void change().catch(() => clearInterval(changes)), CHANGE);
  await tools.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
  // the browser doesn't slow down sockets
  await page.routeWebSocket(/./, (socket) => {
    const server = socket.connectToServer();
    const late = (send: (frame: string | Buffer) => void): ((frame: string | Buffer) => void) => {
      let last = Promise.resolve();
      return (frame) => {
        const arrival = new Promise<void>((arrive) => setTimeout(arrive, latency / 2));
        last = last.then(() => arrival).then(() => send(frame));
      };
    };
    socket.onMessage(late((frame) => server.send(frame)));
    server.onMessage(late((frame) => socket.send(frame)));
  });
}
