/*
 * Keeps the comments and likes that heroes collect on a server, and lets players read, write and
 * judge them. Shared state holds likes and comments per server, while each player's own state
 * remembers what they liked, judged and last wrote. The first look at a hero goes through about,
 * which fills in starting likes and neighbours' remarks; the calls that write or like run it
 * before they touch the shared numbers. Between looks, due lets neighbours add likes and now and
 * then a remark.
 */
import { checkpointTable } from '#core/tables/t_checkpoint';
import { heroTable } from '#core/tables/t_hero';
import { neighbourLineTable } from '#core/tables/t_neighbour_line';
import { Filter } from '#core/values/Filter';
import { record } from '#net/records';
import { THeroComment, TPlayerHeroComment } from '#protocol/playerrows';
import { THeroUpvoteData } from '#protocol/serverrows';
import { type Family, Refusal } from '../../family';
import { heroes } from '../../people/heroes';
import { neighboursOf } from '../../people/neighbours';
import type { Session } from '../../Session';
import { DAY, dayOf } from '../../time/calendar';
import type { World } from '../../World';

interface Own {
  /**
   * Ids of heroes, each at most once, since a second like is refused.
   */
  liked: number[];
  /** Judged comments, and the day of the last own one, by hero. */
  judged: number[];
  written: Record<number, number>;
}
interface Comment {
  id: number;
  heroId: number;
  playerId: number;
  playerName: string;
  content: string;
  cmtGood: number;
  cmtBad: number;
  cmtTime: number;
}
interface Shared {
  /**
   * Id for the next comment. It only counts up, so an id in judged can't come to mean a newer
   * comment.
   */
  next: number;
  likes: Record<number, number>;
  comments: Comment[];
  /**
   * Heroes that already got their starting likes and remarks; about does this once per hero and
   * server.
   */
  known: number[];
}
const KEPT = 50;
const LONGEST = 40;

function write(world: World, server: number, { player }: Session, heroId: number, content: string): Comment {
  const state = world.shared(comments, server);
  const { id: playerId, name: playerName } = player;
  const said = { heroId, playerId, playerName, content, cmtGood: 0, cmtBad: 0, cmtTime: world.now };
  const comment = { ...said, id: state.next++ };
  const about = state.comments.filter((each) => each.heroId === heroId);
  // Counted per hero: the 51st comment pushes out the one with the smallest cmtTime, so 50 remain.
  // Among equal times the one later in the list goes.
  const oldest = about.length >= KEPT ? about.reduce((a, b) => (a.cmtTime < b.cmtTime ? a : b)) : undefined;
  // The stored object is the one returned, which is why about can still set its votes afterwards.
  state.comments = [...state.comments.filter((each) => each !== oldest), comment];
  return comment;
}
/** A neighbour comments on a hero, in words that nobody has used about it. */
function remark(world: World, server: number, speaker: Session, heroId: number): Comment | undefined {
  const state = world.shared(comments, server);
  const name = heroTable.get(heroId)?.name ?? '';
  // Compares finished texts, after the placeholders are filled. A line with another checkpoint
  // number therefore counts as new.
  const used = new Set(state.comments.filter((each) => each.heroId === heroId).map(({ content }) => content));
  const lines = neighbourLineTable
    .where({ place: 'hero' })
    .map(({ text }) =>
      text
        .replaceAll('{hero}', name)
        .replace('{checkpoint}', String(5 + speaker.roll(checkpointTable.all().length / 4))),
    )
    .filter((text) => !used.has(text));
  // With no line left the roll still gets a range of 1, the lookup yields undefined, and nothing
  // is written.
  const text = lines[speaker.roll(lines.length || 1)];
  return text ? write(world, server, speaker, heroId, text) : undefined;
}
/** Comments that were there before the player's first look. */
function about(session: Session, heroId: number): Comment[] {
  const { world, player } = session;
  const state = session.shared(comments);
  const row = heroTable.get(heroId);
  if (!row) throw new Refusal('BadParameter');
  if (!state.known.includes(heroId)) {
    state.known.push(heroId);
    // For hero 12 with rarity 4 this adds 4 * 40 + (444 % 97) = 160 + 56 = 216 likes to those
    // already there.
    state.likes[heroId] = (state.likes[heroId] ?? 0) + row.rarity * 40 + ((heroId * 37) % 97);
    const all = neighboursOf(world, player.server);
    // Makes 3 to 7 attempts. Hero 12 gets 5, and with 10 neighbours they fall to indexes 2, 9, 6,
    // 3 and 0. Without neighbours the index is NaN, so the player's own session speaks instead.
    for (let i = 0; i < 3 + (heroId % 5); i++) {
      const comment = remark(world, player.server, all[(heroId + i * 7) % all.length] ?? session, heroId);
      if (comment) Object.assign(comment, { cmtGood: session.roll(60), cmtBad: session.roll(6) });
    }
  }
  // filter makes a new array, so sorting leaves the shared order alone. Most approved comes first,
  // and the newer one on a tie.
  return state.comments
    .filter((each) => each.heroId === heroId)
    .sort((a, b) => b.cmtGood - a.cmtGood || b.cmtTime - a.cmtTime);
}
/**
 * The judged ids travel as JSON text: [3, 8] becomes {"m":{"3":1,"8":1}}.
 */
const ownOf = (session: Session, heroId: number): TPlayerHeroComment => {
  const { liked, judged, written } = session.of(comments);
  return record(TPlayerHeroComment, {
    playerId: session.player.id,
    heroId,
    mark: Number(liked.includes(heroId)),
    todayCmt: Number(written[heroId] === dayOf(session.now)),
    comment: JSON.stringify({ m: Object.fromEntries(judged.map((id) => [id, 1])) }),
  });
};
/**
 * popular is read before about runs for cmtNum. Callers must have run about already, or a first
 * look would report likes without the starting amount.
 */
const sumsOf = (session: Session, heroId: number): THeroUpvoteData =>
  record(THeroUpvoteData, {
    heroId,
    popular: session.shared(comments).likes[heroId] ?? 0,
    cmtNum: about(session, heroId).length,
  });
const mustOwn = (session: Session, heroId: number): void => {
  if (!session.of(heroes).heroes.some((hero) => hero.heroId === heroId)) throw new Refusal('BadParameter');
};

/** What the players of a server say about heroes, and which they like. */
export const comments: Family<Own, Shared> = {
  name: 'comments',
  start: () => ({ liked: [], judged: [], written: {} }),
  share: () => ({ next: 1, likes: {}, comments: [], known: [] }),
  next: ({ now }) => dayOf(now) + DAY,
  due(world, server) {
    const state = world.shared(comments, server);
    for (const each of neighboursOf(world, server)) {
      // Picks among the neighbour's first five heroes. If the roll points past the end, heroId
      // stays undefined and this neighbour is skipped, as it is for heroes that nobody has looked
      // at yet.
      const { heroId } = each.of(heroes).heroes[each.roll(5)] ?? {};
      if (!heroId || !state.known.includes(heroId)) continue;
      state.likes[heroId] = (state.likes[heroId] ?? 0) + 1;
      if (!each.roll(4)) remark(world, server, each, heroId);
    }
  },
  calls: {
    'RPC_Role_Proxy.async_getHeroCommentInfo': (session, heroId) => {
      const list = about(session, heroId).map((comment) => record(THeroComment, comment));
      return [ownOf(session, heroId), sumsOf(session, heroId), list];
    },
    'RPC_Role_Proxy.async_heroComment': (session, heroId, content) => {
      const own = session.of(comments);
      const today = dayOf(session.now);
      mustOwn(session, heroId);
      if (own.written[heroId] === today) throw new Refusal('TimesUsedUp');
      if (!content.trim() || content.length > LONGEST || !Filter.ins.isClean(content, false))
        throw new Refusal('BadParameter');
      // Runs before write, so the starting remarks are in place and carry lower ids than the
      // player's comment.
      about(session, heroId);
      write(session.world, session.player.server, session, heroId, content);
      own.written[heroId] = today;
      return [sumsOf(session, heroId), ownOf(session, heroId)];
    },
    'RPC_Role_Proxy.async_upvoteHero': (session, heroId) => {
      const { liked } = session.of(comments);
      mustOwn(session, heroId);
      if (liked.includes(heroId)) throw new Refusal('TimesUsedUp');
      // Makes sure that likes has a number for this hero; the increment below would otherwise turn
      // undefined into NaN.
      about(session, heroId);
      liked.push(heroId);
      session.shared(comments).likes[heroId]!++;
      return [ownOf(session, heroId), sumsOf(session, heroId)];
    },
    'RPC_Role_Proxy.async_upvoteComment': (session, heroId, id, flag) => {
      const own = session.of(comments);
      const { comments: all } = session.shared(comments);
      const comment = all.find((each) => each.id === id && each.heroId === heroId);
      if (!comment || own.judged.includes(id)) throw new Refusal('BadParameter');
      // old comments make room for new ones
      own.judged = [...own.judged.filter((known) => all.some((each) => each.id === known)), id];
      if (flag) comment.cmtGood++;
      else comment.cmtBad++;
      return [ownOf(session, heroId), record(THeroComment, comment)];
    },
    'RPC_Role_Proxy.async_getHeroRank': (session, heroId) => {
      const likesOf = (id: number): number => {
        // Gives a hero its starting likes if it has none yet, so asking for one rank does this for
        // the whole hero table.
        about(session, id);
        return session.shared(comments).likes[id] ?? 0;
      };
      const own = likesOf(heroId);
      // Only heroes with strictly more likes count, so equals share a rank: likes of 300, 216 and
      // 216 give ranks 1, 2 and 2.
      return [1 + heroTable.all().filter(({ id }) => likesOf(id) > own).length];
    },
  },
};
