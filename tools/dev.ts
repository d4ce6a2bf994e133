/** The game from its sources: every save reloads the page. */
import { createServer } from 'vite';
import { SCRIPTS } from '../vite.config';
import { creditsPage } from './page';
import { generateStale } from './steps';

await generateStale();
const vite = await createServer({ server: { middlewareMode: true }, appType: 'mpa' });
const sources = new Map(Object.entries(SCRIPTS).map(([name, file]) => [`/${name}.js`, `/${file}`]));

// needs what was just generated
const { serve } = await import('./serve');
await serve({
  fallback: (request, response) => {
    // versions say nothing here, and would hide the ending that names the language
    const path = (request.url ?? '/').split('?')[0]!;
    if (path === '/credits.html') {
      response.writeHead(200, { 'content-type': 'text/html; charset=utf-8' }).end(creditsPage());
      return;
    }
    request.url = sources.get(path) ?? request.url;
    vite.middlewares(request, response, () => response.writeHead(404).end());
  },
});
