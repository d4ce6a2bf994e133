/**
 * The game from its sources: every save reloads the page, which comes back to the screen that was open. `npm run dev`
 * starts this anew when panels, tables or what the sandbox runs have changed.
 */
import { createServer, type ViteDevServer } from 'vite';
import { SCRIPTS } from '../vite.config';
import { listFamilies } from './families';
import { creditsPage } from './page';
import { serve } from './serve';
import { generateStale } from './steps';

await generateStale();
const sources = new Map(Object.entries(SCRIPTS).map(([name, file]) => [`/${name}.js`, `/${file}`]));

let ready: (vite: ViteDevServer) => void;
const starting = new Promise<ViteDevServer>((started) => {
  ready = started;
});
// imported here, since it needs what was just generated
await serve(await import('../sandbox/sandbox'), {
  fallback: async (request, response) => {
    // versions are ignored here; they would hide the ending that names the language
    const path = (request.url ?? '/').split('?')[0]!;
    if (path === '/credits.html') {
      response.writeHead(200, { 'content-type': 'text/html; charset=utf-8' }).end(creditsPage());
      return;
    }
    request.url = sources.get(path) ?? request.url;
    (await starting).middlewares(request, response, () => response.writeHead(404).end());
  },
});

// open pages wait for the server, and then load everything else again
const vite = await createServer({
  server: { middlewareMode: true },
  appType: 'mpa',
  plugins: [
    {
      name: 'comes-back',
      transformIndexHtml: () => [{ tag: 'script', attrs: { type: 'module', src: '/tools/comeBack.ts' } }],
    },
  ],
});
for (const change of ['add', 'unlink'])
  vite.watcher.on(change, (path: string) => {
    if (path.includes('features')) listFamilies().catch(({ message }) => console.log(message));
  });
ready!(vite);
