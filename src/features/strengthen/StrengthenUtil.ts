import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { ArrangeReferralRow } from '#core/tables/t_arrange_referral';
import { type HeroRow, heroTable } from '#core/tables/t_hero';
import type { SourceGetRow } from '#core/tables/t_source_get';
import type { TPlayerRole } from '#protocol/playerrows';
import { ModuleUtil } from '#ui/views/ModuleUtil';

const HEROES = 4;

/** The screen on which each score can be improved: a tab of the hero's own screen, or another module. */
const PLACES: Record<number, [module: ModuleType, panel: PanelType | null]> = {
  101: [ModuleType.Hero, PanelType.HeroUpgrade],
  102: [ModuleType.Hero, PanelType.HeroEquip],
  103: [ModuleType.Hero, PanelType.HeroStar],
  104: [ModuleType.Hero, PanelType.HeroUpgrade],
  105: [ModuleType.ZhanJian, null],
  106: [ModuleType.Guild, null],
  107: [ModuleType.Forge, PanelType.ForgeRune],
};

export const StrengthenUtil = {
  /** Opens the screen on which a score can be improved; locked screens say so themselves. */
  goStrengthen(type: number, role: TPlayerRole): void {
    const [module, panel] = PLACES[type] ?? [];
    if (!module || !ModuleUtil.isModuleOpen(module, panel)) return;
    if (module !== ModuleType.Guild) ModuleUtil.goTo(module, panel, { role });
    else if (!Cache.guild.myGuildInfo) notices.roll(Lang.get('暂未加入联盟'));
    else {
      // these skills are learned in the guild's hall
      ModuleUtil.goTo(ModuleType.Guild);
      ModuleUtil.goTo(ModuleType.GuildSkill);
    }
  },
  heroesOf({ heroIdsList }: ArrangeReferralRow): HeroRow[] {
    return heroTable.pick(heroIdsList);
  },
  /** How many of these heroes the player has; copies count, too. */
  getHeroNumInBag(ids: readonly number[]): number {
    return ids.reduce((sum, id) => sum + Cache.player.roles.filter(({ heroId }) => heroId === id).length, 0);
  },
  /** Sorts line-ups by how many of their heroes the player has. */
  matchSortArange(rows: ArrangeReferralRow[]): ArrangeReferralRow[] {
    const { getHeroNumInBag } = StrengthenUtil;
    return rows.sort((a, b) => getHeroNumInBag(b.heroIdsList) - getHeroNumInBag(a.heroIdsList));
  },
  iconOf({ category, icon }: SourceGetRow): string {
    return category === HEROES ? URLManager.getIconHeroUrl(icon) : URLManager.getIconUrl(icon);
  },
};
