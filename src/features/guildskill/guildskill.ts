/*
 * Keeps the player's guild skill levels, sends the requests to learn and reset, and supplies the
 * red dots and the entry on a hero's page. The controller passes the server's message to the cache
 * as `skillInfo`, together with the event that views and red dots listen for. The proxy doesn't
 * touch the levels after a request, so a new level shows once that message has come. The call at
 * the end registers the cache, proxy and controller, and loads the screens through a dynamic
 * import.
 */
import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { OpenConfig } from '#core/config/OpenConfig';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { type GuildSkillRow, guildSkillTable } from '#core/tables/t_guild_skill';
import type { Refused } from '#net/calls';
import { NetEventName } from '#net/NetEventName';
import { CMD_PLAYER_GUILD_SKILL_INFO, type SGuildSkillInfo } from '#protocol/guild';
import { NetProxy } from '#protocol/NetProxy';
import { CAREERS, getCareerNameByCareer, skillRow, TIER } from '#rules/guild/guildSkills';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { heroAdditions } from '#rules/heroes/heroAdditions';
import { RewardUtil } from '#rules/items/RewardUtil';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { RedTip } from '#widgets/reddots/RedTip';
import { TAB_DOTS } from './tabDots';

/**
 * These declarations only give `Cache.guildSkill`, the proxy and the opening arguments their
 * types; the objects themselves are registered by `contribute` at the end, and the keys must
 * agree.
 */
declare module '#core/cache/Cache' {
  interface Caches {
    guildSkill: GuildSkillCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    guildSkill: GuildSkillProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    /** The career whose tab opens. */
    [ModuleType.GuildSkill]: number;
    [PanelType.ResetSkillWindow]: { career: number; level: number };
  }
}

/** The levels of the player's guild skills, for each of the four careers. */
export class GuildSkillCache extends CacheBase {
  skillInfo?: SGuildSkillInfo;

  levelOf(career: number): number {
    // Reads as 0 both before the first message and for a career with no entry, so callers needn't
    // tell the two apart.
    return this.skillInfo?.skillLevel[career] ?? 0;
  }
  /** The group of six levels that holds the next one. */
  getGuildSkillCfgByCareer(career: number): readonly GuildSkillRow[] {
    const rows = guildSkillTable.where({ career });
    // With groups of six, level 5 gives 6 and so levels 1 to 6, while level 6 gives 12 and so
    // levels 7 to 12. At the highest level the minimum stops at the last row, which keeps the last
    // group on show. This relies on rows in order of level and on a last group that is full.
    const last = Math.min(TIER * (Math.floor(this.levelOf(career) / TIER) + 1), rows.length);
    return rows.slice(last - TIER, last);
  }
  /** Whether the next level can be learned now. */
  canRise(career: number): boolean {
    // There is no row beyond the highest level, so the answer is then false. A player without a
    // guild counts as guild level 0.
    const row = skillRow(career, this.levelOf(career) + 1);
    const guildLevel = Cache.guild.myGuildInfo?.level ?? 0;
    return !!row && guildLevel >= row.guildLevel && RewardUtil.isEnoughConsume(row.cost);
  }
  /**
   * Gives 1 or 0 rather than a boolean, as do the judges of the tabs below. One career that can
   * rise is enough.
   */
  isCanRiseSkillLevel(): number {
    if (!Cache.guild.myGuildInfo || !OpenConfig.isOpen('Guild', false)) return 0;
    return Number(CAREERS.some((career) => this.canRise(career)));
  }
  /** The price for resetting a career; the first time has a price of its own. */
  getCostMoneyByCareer(career: number): number {
    // A reset count of 0 or none at all means the fixed first price. After that the price belongs
    // to the row of the current level, or is 0 if there is no such row.
    if (!this.skillInfo?.resetTimes[career]) return ConstConfig.getValue2('GuildSkillInfo');
    return skillRow(career, this.levelOf(career))?.resetCost ?? 0;
  }
}

export class GuildSkillProxy {
  learnGuildSkil(career: number, level: number, done: () => void, failed: Refused): void {
    NetProxy.guild.async_learnGuildSkill(this, done, failed, career, level);
  }
  resetGuildSkill(career: number): void {
    // Success needs no handler here, since the page redraws on the event for the new levels.
    NetProxy.guild.async_resetGuildSkill(this, () => {}, null, career);
  }
}

class GuildSkillController extends BaseController {
  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override addRedOnInit(): void {
    const { guildSkill } = Cache;
    const { MoneyUpdate, GuildSkillInfo, GuildLvUpdate, MyGuildInfoUpdate, GuildExitSucc } = NetEventName;
    // These cover what `canRise` depends on: money, skill levels, guild level and membership. A
    // new condition there needs its event here, or the dots go stale.
    const events = [MoneyUpdate, GuildSkillInfo, GuildLvUpdate, MyGuildInfoUpdate, GuildExitSucc];
    // The method is passed without its object, so `caller` has to supply `this`; the judges of the
    // tabs close over `guildSkill` instead.
    this.redRegList[RedTip.GuildSkillBtn] = [{ caller: guildSkill, judge: guildSkill.isCanRiseSkillLevel }, events];
    for (const career of CAREERS)
      this.redRegList[TAB_DOTS[career]!] = [
        { caller: guildSkill, judge: () => Number(guildSkill.canRise(career)) },
        events,
      ];
  }
  override initServer(): void {
    this.addQueryMsg(CMD_PLAYER_GUILD_SKILL_INFO, (info) =>
      Cache.guildSkill.hear('skillInfo', info, NetEventName.GuildSkillInfo),
    );
  }
}

// A hero without a known career falls back to career 0, and where that has no name the hero gets
// no entry. No guild and level 0 both read as not activated. `open` looks at the guild again when
// pressed, as membership may have changed since the entry was built.
heroAdditions.guild = (heroId) => {
  const career = HeroConfig.getById(heroId)?.career ?? 0;
  const name = getCareerNameByCareer(career);
  if (!name) return undefined;
  const level = Cache.guild.myGuildInfo && Cache.guildSkill.levelOf(career);
  return {
    name,
    level: level ? Lang.get('等级:{0}', level) : Lang.get('未激活'),
    open() {
      if (Cache.guild.myGuildInfo) ViewManager.showView(ModuleType.GuildSkill, null, career);
      else notices.roll(Lang.get('未加入联盟'));
    },
  };
};

contribute({
  caches: { guildSkill: GuildSkillCache },
  proxies: { guildSkill: GuildSkillProxy },
  controllers: { GuildSkill: GuildSkillController },
  screens: { GuildSkill: () => import('./screens') },
});
