/*
 * Fills a game's caches with enough of a run for the screens of the feature to have something to
 * show, and hands back what each of them opens with. Every entry is a function keyed by the name
 * of a screen. Small helpers write straight into the cached state, so that state must exist before
 * they run. Entries that read `team` choose the heroes first.
 */
import { record } from '#net/records';
import { SGridEventAndStatus, SShenJieExploreRankNodeMsg } from '#protocol/shenjie';
import { SIntIntMap } from '#protocol/value';
import { CopyType } from '#rules/copies/CopyType';
import { ShenJieEvent, ShenJieItem } from '#rules/copies/shenjie';
import type { SampleGame, Samples } from '#ui/samples';

/** Chooses the heroes of the campaign's line-up for the run. */
function choose({ Cache }: SampleGame): void {
  const heroes = [...Cache.formation.getMainRoles().values()];
  // The places count from 1: heroes 11, 12 and 13 give the map 11→1, 12→2, 13→3.
  Cache.formation.updateToArrange(CopyType.ShenJie, 1, new Map(heroes.map(({ roleId }, i) => [roleId, i + 1])));
}
/** Puts something on a free cell that no guard hides. */
const lay =
  (cell: number, event: ShenJieEvent, content: Record<number, number>) =>
  ({ Cache }: SampleGame): number => {
    // Replaces whatever lay on that cell, so two entries can both use cell 2.
    Cache.shenjieExplore.shenjieInfo!.positionEvents[cell] = record(SGridEventAndStatus, { event, content });
    return cell;
  };
const quiz = lay(1, ShenJieEvent.Quiz, { 301: 1, 302: 3, 303: 3 });
const merchant = lay(5, ShenJieEvent.Merchant, { 801: 1, 802: 0, 804: 1 });

export default {
  ShenJieExplore(game) {
    choose(game);
    quiz(game);
    merchant(game);
    lay(2, ShenJieEvent.Talk, { 401: 1 })(game);
    lay(3, ShenJieEvent.Finger, { 701: 1 })(game);
    lay(4, ShenJieEvent.Chest, { 901: 1 })(game);
    const info = game.Cache.shenjieExplore.shenjieInfo!;
    // Read after `choose`, which sets the line-up for this copy.
    const [hero] = game.Cache.shenjieExplore.team;
    // Zeros for the guards on cells 7 and 9 and for the first hero show the fallen state too.
    info.monsterBloods = { 7: 0, 9: 0 };
    info.roleBloods = { [hero!.roleId]: 0 };
    Object.assign(info, { itemNums: { 1: 2, 3: 1 }, buffs: { 1: 2, 4: 1, 12: 1 } });
    return null;
  },
  ShenJieExploreChallengeWindow(game) {
    choose(game);
    return { pos: 17, roleId: game.Cache.shenjieExplore.team.at(-1)!.roleId };
  },
  ShenJieExplorePotionWindow: () => ShenJieItem.Soul,
  // `merchant` returns its cell, so the window opens with `pos` 5.
  ShenJieExploreCallWindow: (game) => ({ pos: merchant(game) }),
  ShenJieExploreAnswerWindow: quiz,
  ShenJieExploreNpcWindow: lay(2, ShenJieEvent.Talk, { 404: 1 }),
  ShenJieExploreFingerWindow: lay(3, ShenJieEvent.Finger, { 701: 1, 702: 1, 703: 1 }),
  ShenJieExploreBoxWindow: lay(4, ShenJieEvent.Chest, { 901: 1 }),
  ShenJieExploreShopWindow({ Cache }) {
    Object.assign(Cache.shenjieExplore.shenjieShopInfo!, { unsoldItems: { 801: 1, 805: 2 }, soldItems: { 803: 1 } });
    return null;
  },
  // The rows fall from layer 20 with degree 98 to layer 17 with degree 83.
  ShenJieExploreRankWindow: ({ Cache }) =>
    Cache.player.roles
      .slice(0, 4)
      .map((_role, i) => record(SShenJieExploreRankNodeMsg, { highestLayer: 20 - i, exploratoryDegree: 98 - 5 * i })),
  ShenJieExploreEarningWindow({ Cache }) {
    const maps = { 110030001: 65_000, 304201: 13, 307001: 1 };
    Cache.shenjieExplore.earningInfo = record(SIntIntMap, { maps });
    return null;
  },
} satisfies Samples;
