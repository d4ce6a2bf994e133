import type { Plugin } from 'esbuild';
import pbjs from 'protobufjs-cli/pbjs.js';
import type { Measure } from './measure';
import { inTurns, onPage } from './onPage';

/** Compiles .proto files into the peer's static code, its fastest. */
const proto: Plugin = {
  name: 'proto',
  setup: (build) =>
    build.onLoad({ filter: /\.proto$/ }, async ({ path }) => {
      const unused = ['create', 'verify', 'convert', 'delimited', 'typeurl', 'service', 'comments'];
      const flags = ['-t', 'static-module', '-w', 'es6', ...unused.map((part) => `--no-${part}`)];
      const contents = await new Promise<string>((done, failed) => {
        pbjs.main([...flags, path], (error, code) => (error ? failed(error) : done(code!)));
      });
      return { contents, loader: 'js' };
    }),
};

/** Records per second, given as megabytes of our own frames, since the peer's differ a little in size. */
const compare = (what: string) => (): Promise<{ ours: number; peer: number }> =>
  onPage({ script: 'bench/protocol/page.ts', plugins: [proto] }, async (page) => {
    const times = await inTurns(page, what, 20, 400);
    const size = ((await page.evaluate('size')) as number) / 1e6;
    return { ours: (size / times.ours) * 1000, peer: (size / times.peer) * 1000 };
  });

/** A login's worth of pushes, against protobuf.js. */
export const measures: Measure[] = [
  { name: 'protocol.read', unit: 'MB/s', run: compare('read') },
  { name: 'protocol.write', unit: 'MB/s', run: compare('write') },
];
