/** A sandbox in a process of its own, so that it can be killed. */
import { startSandbox } from '../../sandbox/sandbox';

const { address } = await startSandbox({ port: 0, players: process.argv[2] });
process.stdout.write(`${address}\n`);
// the test has ended, so this process ends, too
process.stdin.on('end', () => process.exit()).resume();
