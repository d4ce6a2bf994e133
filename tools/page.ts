/** Bundles the page's scripts and writes the page beside them. */
import { mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { basename, dirname, join } from 'node:path';
import { build, type Rolldown } from 'vite';

/** The page's own script: it shows the first picture, and asks for the next ones. */
const FIRST = ['index.js'];

/** Those that lead to the sign-in screen. */
const NEXT = ['libs/libCode_debug.js', 'libs/interface.js', 'libs/LoadingRoot.js'];

/** Those that the loader has on their way while the player looks at the servers. */
const LATER = ['libs/nxlib.js', 'js/message.js', 'js/Game.js'];

/** Views that open later. The first story and the line of the chat would wait for their scripts. */
const isScreen = ({ fileName, facadeModuleId }: Rolldown.OutputChunk): boolean =>
  fileName.startsWith('chunks/screens-') && !/\/src\/features\/(chat|story)\//.test(facadeModuleId ?? '');

/** What developers open; nobody else's page fetches it. */
const isTool = ({ facadeModuleId }: Rolldown.OutputChunk): boolean =>
  !!facadeModuleId?.includes('/src/features/devtools/');

/** Those of the chunks that these scripts import, and what these import in turn. */
function partsOf(scripts: string[], chunks: Rolldown.OutputChunk[]): string[] {
  const parts = new Set<string>();
  const add = (name: string): void => {
    const chunk = chunks.find(({ fileName }) => fileName === name);
    if (!chunk || parts.has(name)) return;
    parts.add(name);
    [...chunk.imports, ...chunk.dynamicImports].forEach(add);
  };
  scripts.forEach(add);
  return [...parts].filter((part) => !scripts.includes(part));
}

/** Names the authors of pictures and fonts, and leads to the licences of libraries; the settings screen opens it. */
export function creditsPage(): string {
  const escaped = (text: string): string => text.replace(/&/g, '&amp;').replace(/</g, '&lt;');
  const text = escaped(readFileSync('content/art/files/credits.txt', 'utf8').trim());
  const linked = text.replace(/https?:\/\/[^\s,;]+[^\s,;.]/g, '<a href="$&" rel="noopener">$&</a>');
  const paragraphs = linked.split(/\n\n+/).map((part) => `    <p>${part.replace(/\n/g, '<br />')}</p>`);
  return `<!doctype html>
<html lang="zh-CN">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width, initial-scale=1" />
    <title>素材与字体 · 星海远征</title>
    <style>
      body { margin: 0 auto; max-width: 40em; padding: 2em 1.2em; background: #0a0b2f; color: #cfe0ff; font: 15px/1.7 system-ui, sans-serif; }
      h1 { color: #ffd76a; font-size: 1.4em; }
      a { color: #7cc4ff; overflow-wrap: anywhere; }
    </style>
  </head>
  <body>
    <h1>素材与字体</h1>
${paragraphs.join('\n')}
    <p><a href="licences.txt">Licences of the libraries in the game's scripts</a></p>
  </body>
</html>
`;
}

/** Source maps lead from a line of a player's report to ours. They stay here when the page goes to the operator. */
function keepMaps(folder: string, { output }: Rolldown.RolldownOutput): void {
  const maps = join(dirname(folder), 'maps');
  rmSync(maps, { recursive: true, force: true });
  mkdirSync(maps, { recursive: true });
  for (const { fileName } of output)
    if (fileName.endsWith('.map')) renameSync(join(folder, fileName), join(maps, basename(fileName)));
}

/** Without settings it is the page of the sandbox. */
export async function buildPage(folder: string, settings?: object): Promise<void> {
  const define = settings && { __SETTINGS__: JSON.stringify(settings) };
  const built = await build({ logLevel: 'warn', define, build: { outDir: folder, emptyOutDir: true } });
  const bundle = built as Rolldown.RolldownOutput;
  keepMaps(folder, bundle);
  const chunks = bundle.output.filter((file) => file.type === 'chunk').filter((chunk) => !isTool(chunk));
  const early = chunks.filter((chunk) => !isScreen(chunk));
  // otherwise the browser would find them one after another, each only when the last has loaded
  const first = partsOf(FIRST, early);
  const next = partsOf(NEXT, early).filter((part) => !first.includes(part));
  const later = partsOf(LATER, early).filter((part) => ![...first, ...next].includes(part));
  const link = (rel: string) => (part: string) => `    <link rel="${rel}" href="${part}" />\n`;
  const links = [
    ...first.map(link('modulepreload')),
    ...next.map(link('next')),
    ...later.map(link('later')),
    ...chunks.filter(isScreen).map(({ fileName }) => link('calm')(fileName)),
  ];
  const page = readFileSync('index.html', 'utf8').replace('  </head>', `${links.join('')}  </head>`);
  writeFileSync(join(folder, 'credits.html'), creditsPage());
  writeFileSync(join(folder, 'index.html'), page);
}
