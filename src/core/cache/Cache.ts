import { contain } from '#engine/stage/contain';
import { CacheBase } from './CacheBase';
import { LoginCache } from './LoginCache';

/** The caches by name. Every family adds its own: `declare module '#core/cache/Cache' { interface Caches { ... } }`. */
export interface Caches {
  login: LoginCache;
}

type CacheClasses = { [Name in keyof Caches]?: new () => Caches[Name] };

/** Caches are created in this order, since some read others while they start. */
const ORDER = [
  'login',
  'pack',
  'role',
  'test',
  'setting',
  'skill',
  'fight',
  'player',
  'chat',
  'vip',
  'handup',
  'formation',
  'hero',
  'friend',
  'mail',
  'copy',
  'forge',
  'voyage',
  'trail',
  'playerZone',
  'arena',
  'guild',
  'onlineReward',
  'guildCopy',
  'temple',
  'allianceParty',
  'guildSkill',
  'secureArea',
  'mission',
  'thunder',
  'secureAreaPack',
  'story',
  'daily',
  'recharge',
  'evocation',
  'treasureSeek',
  'zhanjian',
  'shop',
  'champion',
  'magic',
  'fightTest',
  'prophe',
  'stele',
  'sevenTarget',
  'welfare',
  'robot',
  'active',
  'activeTemplate',
  'limitActicitie',
  'sevenDayLogin',
  'shopMarket',
  'training',
  'midasTouch',
  'zhinao',
  'firstRecharge',
  'trailTower',
  'rank',
  'newServerLimitBuy',
  'guildWar',
  'video',
  'superFund',
  'shenjieExplore',
  'fiveStarHero',
  'heroStory',
  'strengthen',
  'elementTemple',
  'xueba',
  'dailyCopy',
  'failGift',
  'crossLadder',
  'playerPk',
  'festival',
  'spiritGodTemple',
  'weekChampion',
  'tianJie',
  'hugeDiscountGift',
  'skinShop',
  'newServerRank',
  'heroExperience',
  'heroRelation',
  'peakChampion',
  'passportActivity',
  'transcendencyGame',
  'adventureDiary',
  'crossArena',
  'machineStory',
  'functionPreview',
  'onlineDiamond',
  'newServerExclusive',
  'crossTeam',
  'todayNotice',
  'assistant',
  'tradingCenter',
  'weekCard',
  'oneRMBSnapped',
  'home',
  'themeActivity',
];

type AnyCache = Partial<CacheBase>;

/** Features that keep nothing here. The developers' tools put their own in when they load. */
const EMPTY = ['test', 'fight', 'vip', 'fightTest', 'themeActivity'];

const classes: Record<string, new () => AnyCache> = {
  login: LoginCache,
  ...Object.fromEntries(EMPTY.map((name) => [name, CacheBase])),
};

const registry = {
  /** Takes the classes of a family. */
  offer(offered: CacheClasses): void {
    Object.assign(classes, offered);
  },

  /** Creates every cache that a family has brought in; the others are absent. */
  init(): void {
    const known = [...ORDER, ...Object.keys(classes).filter((name) => !ORDER.includes(name))];
    for (const name of known) {
      const cls = classes[name];
      if (!cls) continue;
      contain(() => {
        const cache = new cls();
        (Cache as unknown as Record<string, AnyCache>)[name] = cache;
        cache.init?.();
      });
    }
  },
};

/** The client's model of the player's state, one cache a feature: `Cache.mail` is the state of the mail. */
export const Cache = registry as typeof registry & Caches;
