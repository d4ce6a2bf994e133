/** Starts the sandbox for a person: says where the game is, explains a taken port, ends on Ctrl-C. */
import { FolderTakenError } from '../sandbox/enterFolder';
import { type SandboxOptions, startSandbox } from '../sandbox/sandbox';

const LAST_PORT = 65535;

function giveUp(why: string): never {
  console.error(why);
  process.exit(1);
}

export async function serve(options: Omit<SandboxOptions, 'port'> = {}): Promise<void> {
  const { PORT = '8080', PLAYERS: players } = process.env;
  const port = Number(PORT);
  if (!Number.isInteger(port) || port < 0 || port > LAST_PORT) {
    giveUp(`PORT=${PORT} is no port: choose a number up to ${LAST_PORT}.`);
  }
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
    if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error;
    giveUp(`Port ${port} is taken. Choose another one: PORT=8081 npm start`);
  }
}
