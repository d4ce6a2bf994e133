/** What the game's tables say about those who need pictures. */
import { Rows } from '../../../tools/tables/Rows';
import { readTables } from '../../../tools/tables/schema';

export const tables = new Rows(readTables());

/** Number and name of each hero, and the name among our figures. */
export const heroRows = (): { id: number; name: string; icon: string }[] =>
  tables.of('t_hero').map((row) => ({ id: Number(row.id), name: String(row.name), icon: String(row.icon) }));

const TITLE = 3;
export const titleRows = (): { name: string; icon: string }[] =>
  tables
    .of('t_dress_show')
    .filter((row) => row.type === TITLE)
    .map((row) => ({ name: String(row.name), icon: String(row.icon) }));
