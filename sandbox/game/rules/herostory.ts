/*
 * Opens the pages of a hero's story in order and pays a reward once for each page opened. The
 * state holds three cases for a page: no entry while it is closed, false once it is open, and true
 * after the reward was claimed. Opening writes false and claiming turns it into true, and both
 * then push the whole map.
 */
import { constTable } from '#core/tables/t_const';
import { heroStoryTable } from '#core/tables/t_hero_story';
import { record } from '#net/records';
import { CMD_NEW_HERO_STORY_AWARD, SHeroStoryReward } from '#protocol/heromark';
import { type Family, Refusal, tell } from '../family';
import { give } from '../goods/bag';
import { heroes } from '../people/heroes';
import type { Session } from '../Session';

/** Hero to page to whether its reward was claimed. */
type Pages = Record<number, Record<number, boolean>>;
const infoOf = (session: Session): SHeroStoryReward =>
  record(SHeroStoryReward, { heroId_HasGetAward: session.of(herostory) });

/** The story of each hero, page by page. */
export const herostory: Family<Pages> = {
  name: 'herostory',
  start: () => ({}),
  data: [tell(CMD_NEW_HERO_STORY_AWARD, infoOf)],
  calls: {
    'RPC_HeroStory_Proxy.async_isUnlockStory': (session, heroId, page) => {
      const pages = session.of(herostory);
      const row = heroStoryTable.where({ heroId, storyNum: page })[0];
      // The best star ever reached counts, so a hero that is gone still opens pages; 0 means it
      // was never owned.
      const star = session.of(heroes).best[heroId] ?? 0;
      // Page 3 needs an entry for page 2, whether or not the reward of page 2 was claimed.
      const isNext = page === 1 || pages[heroId]?.[page - 1] !== undefined;
      if (!row || !star || star < row.needStar || !isNext || pages[heroId]?.[page] !== undefined)
        throw new Refusal('BadParameter');
      pages[heroId] = { ...pages[heroId], [page]: false };
      session.push(CMD_NEW_HERO_STORY_AWARD, infoOf(session));
      return [1];
    },
    'RPC_HeroStory_Proxy.async_getHeroIdReward': (session, heroId, page) => {
      const pages = session.of(herostory)[heroId];
      // The comparison with false refuses both a closed page and one already paid.
      if (pages?.[page] !== false) throw new Refusal('BadParameter');
      pages[page] = true;
      const reward = constTable.get('HeroStoryAwardValue')!;
      // In this constant value2 is the id of the item and value its count.
      give(session, [{ id: reward.value2, count: reward.value }]);
      session.push(CMD_NEW_HERO_STORY_AWARD, infoOf(session));
      return [true, page];
    },
  },
};
