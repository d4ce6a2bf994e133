/** Starts the sandbox for a person: says where the game is, explains a taken port, ends on Ctrl-C. */
import type { SandboxOptions } from '../sandbox/sandbox';
import { freePort, giveUp } from './port';

export async function serve(
  { startSandbox, FolderTakenError }: typeof import('../sandbox/sandbox'),
  options: Omit<SandboxOptions, 'port'> = {},
): Promise<void> {
  const { PLAYERS: players } = process.env;
  const port = await freePort();
  try {
    const sandbox = await startSandbox({ sources: '.', ...(players && { players }), ...options, port });
    console.log(`\nThe game is ready: ${sandbox.address}\nPress Ctrl-C to end it.`);
    for (const signal of ['SIGINT', 'SIGTERM'] as const) {
      process.once(signal, () => sandbox.close().finally(() => process.exit(0)));
    }
  } catch (error) {
    if (error instanceof FolderTakenError) {
      giveUp(`${error.message} Beside it: PORT=8081 PLAYERS=.players2 npm start`);
    }
    throw error;
  }
}
