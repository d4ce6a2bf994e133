/** The game from its sources: every save reloads the page. */
import { createServer } from 'vite';
import { SCRIPTS } from '../vite.config';
import { serve } from './serve';
import { generateStale } from './steps';

await generateStale();
const vite = await createServer({ server: { middlewareMode: true }, appType: 'mpa' });
const sources = new Map(Object.entries(SCRIPTS).map(([name, file]) => [`/${name}.js`, `/${file}`]));

await serve({
  fallback: (request, response) => {
    const [path, query] = (request.url ?? '/').split('?');
    const source = sources.get(path!);
    if (source) request.url = query ? `${source}?${query}` : source;
    vite.middlewares(request, response, () => response.writeHead(404).end());
  },
});
