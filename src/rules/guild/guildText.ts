import { Lang } from '#core/config/Lang';

export const guildText = (name: string): string => (name ? `${Lang.get('联盟:')}${name}` : Lang.get('暂未加入联盟'));
