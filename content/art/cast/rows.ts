/** What the game's tables say about those who need pictures. */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';

const rows = <T>(table: string): T[] =>
  JSON.parse(readFileSync(join(import.meta.dirname, `../../tables/rows/${table}.json`), 'utf8')) as T[];

/** Number, name and the name among our figures. */
export const heroRows = (): { id: number; name: string; icon: string }[] =>
  rows<{ id: number; name: string; icon: string }>('t_hero').map(({ id, name, icon }) => ({ id, name, icon }));

const TITLE = 3;
export const titleRows = (): { icon: string; name: string; honour: number }[] =>
  rows<{ type: number; icon: string; name: string; id: number }>('t_dress_show')
    .filter((row) => row.type === TITLE)
    .map(({ icon, name }, i) => ({ icon, name, honour: i }));
