/** Starts the sandbox for a person: says where the game is, explains a taken port, ends on Ctrl-C. */
import { type SandboxOptions, startSandbox } from '../sandbox/sandbox';

export async function serve(options: Omit<SandboxOptions, 'port'> = {}): Promise<void> {
  const port = Number(process.env.PORT ?? 8080);
  try {
    const sandbox = await startSandbox({ sources: '.', ...options, port });
    console.log(`\nThe game is ready: ${sandbox.address}\nPress Ctrl-C to end it.`);
    for (const signal of ['SIGINT', 'SIGTERM'] as const) {
      process.once(signal, () => sandbox.close().finally(() => process.exit(0)));
    }
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error;
    console.error(`Port ${port} is taken. Choose another one: PORT=8081 npm start`);
    process.exit(1);
  }
}
