import { Lang } from '#core/config/Lang';

/** How many signs names of guilds have, and the most of their purposes and notices. */
export const [SHORTEST_NAME, LONGEST_NAME, LONGEST_TEXT] = [2, 6, 30];
export const guildText = (name: string): string => (name ? `${Lang.get('联盟:')}${name}` : Lang.get('暂未加入联盟'));
