import sharp from 'sharp';
import type { Step } from './Step';
import { clear, save } from './save';

/** Twice the size on the page, for phones. */
const [WIDTH, HEIGHT] = [776, 580];

const FRAME = `<svg xmlns="http://www.w3.org/2000/svg" width="${WIDTH}" height="${HEIGHT}" viewBox="0 0 388 290"><defs>
  <linearGradient id="ground" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#1d2f5c"/><stop offset="1" stop-color="#10182f"/></linearGradient>
  <linearGradient id="rim" x1="0" y1="0" x2="1" y2="1"><stop offset="0" stop-color="#9fd4ff"/><stop offset=".5" stop-color="#4c6ea8"/><stop offset="1" stop-color="#ffd98a"/></linearGradient></defs>
  <rect x="3" y="3" width="382" height="284" rx="18" fill="url(#ground)" stroke="url(#rim)" stroke-width="3"/>
  <path d="M70 30 H318" stroke="url(#rim)" stroke-width="1.5" opacity=".7"/>
  <path d="M194 18 Q196 28 206 30 Q196 32 194 42 Q192 32 182 30 Q192 28 194 18 Z" fill="#ffe9a6"/>
  <g fill="#cfe4ff"><circle cx="40" cy="60" r="1.6"/><circle cx="352" cy="88" r="1.3"/><circle cx="30" cy="214" r="1.2"/><circle cx="346" cy="236" r="1.8"/><circle cx="70" cy="252" r="1"/></g>
</svg>`;

/** The ground of the question whether to start anew. It lies on the page itself, apart from the game's panels. */
export const restart: Step = {
  sources: ['steps/restart.ts'],
  async build(files) {
    clear(files, 'unpack');
    const picture = sharp(Buffer.from(FRAME)).webp({ quality: 85, effort: 6 });
    save(files, 'unpack/loadingAlert3.png', await picture.toBuffer());
  },
};
