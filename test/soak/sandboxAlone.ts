/** A sandbox in a process of its own, which can be killed. */
import { startSandbox } from '../../sandbox/sandbox';

const { address } = await startSandbox({ port: 0, players: process.argv[2] });
process.stdout.write(`${address}\n`);
// nobody is left to kill it
process.stdin.on('end', () => process.exit()).resume();
