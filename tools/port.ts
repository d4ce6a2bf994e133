/** Where the sandbox answers. Asked before anything is built, too: a first build takes minutes. */
import { createServer } from 'node:net';

const LAST_PORT = 65535;

export function giveUp(why: string): never {
  console.error(why);
  process.exit(1);
}

export async function freePort(): Promise<number> {
  const { PORT = '8080' } = process.env;
  const port = Number(PORT);
  if (!Number.isInteger(port) || port < 0 || port > LAST_PORT) {
    giveUp(`PORT=${PORT} is no port: choose a number up to ${LAST_PORT}.`);
  }
  await new Promise<void>((done, fail) => {
    const probe = createServer();
    probe.once('error', (error: NodeJS.ErrnoException) => {
      // Windows keeps whole ranges for itself, Linux those below 1024
      const why = { EADDRINUSE: 'taken', EACCES: 'reserved by the system' }[error.code ?? ''];
      if (why) giveUp(`Port ${port} is ${why}. Choose another one: PORT=8081 npm start`);
      else fail(error);
    });
    probe.listen(port, '127.0.0.1', () => probe.close(() => done()));
  });
  return port;
}
