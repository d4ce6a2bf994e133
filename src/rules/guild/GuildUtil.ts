import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { guildUpgradeTable } from '#core/tables/t_guild_upgrade';
import { GuildPosition } from './GuildPosition';

const NAMES: Record<number, string> = {
  [GuildPosition.Member]: '成员',
  [GuildPosition.Senator]: '参议员',
  [GuildPosition.President]: '议会长',
};
/** From this level on a guild has the last badge. */
const GREATEST = 20;

/** What a guild's level and a member's position mean. */
export class GuildUtil {
  static getPosName(position: number): string {
    return position in NAMES ? Lang.get(NAMES[position]) : 'ERROR';
  }
  /** Without a position it checks the player's own. */
  static isPresident(position = 0): boolean {
    return (position || Cache.guild.myGuildInfo?.position) === GuildPosition.President;
  }
  static isSenator(position = 0): boolean {
    return (position || Cache.guild.myGuildInfo?.position) === GuildPosition.Senator;
  }
  static isMember(position = 0): boolean {
    return !GuildUtil.isPresident(position) && !GuildUtil.isSenator(position);
  }

  /** The badge of a level, of the own guild's without one. */
  static getGuildLevelImgUrl(level = 0): string {
    const of = level || Cache.guild.myGuildInfo?.level || 0;
    if (of < 1) return '';
    const badge = of < GREATEST ? Math.floor((of - 1) / 3) + 1 : 8;
    return URLManager.getImgUrl(`level${badge}.png`, PackNameEnum.Guild);
  }
  /** The guild level from which a feature is open; -1 for any. */
  static getOpenLvByName(name: string): number {
    return guildUpgradeTable.all().find(({ openList: [open] }) => open?.feature === name)?.level ?? -1;
  }
  /** Why a feature isn't open at a guild level; nothing while it is. */
  static whyClosed(name: string, level = Cache.guild.myGuildInfo?.level): string {
    if (level === undefined) return Lang.get('您还未加入联盟');
    const needed = GuildUtil.getOpenLvByName(name);
    return level < needed ? Lang.get('联盟等级{0}级开启', needed) : '';
  }
  /** Tells why, if it isn't. */
  static isOpen(key: ModuleType | PanelType, level?: number, isModule = true): boolean {
    const why = GuildUtil.whyClosed((isModule ? ModuleType[key] : PanelType[key]) ?? '', level);
    if (why) notices.roll(why);
    return !why;
  }
}
