import { EntityKind } from '#core/values/EntityKind';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { SMiniPlayer } from '#protocol/cards';
import { SIntIntMap } from '#protocol/value';
import {
  CMD_PLAYER_VIDEO,
  SFightVideoBaseInfo,
  SPlayerOtherInfo,
  SPlayerVideoInfo,
  SSpecialVideoData,
  SVideoData,
} from '#protocol/video';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { LIKES_A_DAY, MOST_COLLECTED } from '#rules/copies/videos';
import { type Family, Refusal, tell } from '../family';
import { isNeighbour, neighboursOf } from '../people/neighbours';
import { find, personOf } from '../people/people';
import type { Session } from '../Session';
import { DAY, dayOf } from '../time/calendar';
import { period } from '../time/periods';
import type { World } from '../World';
import { type Battle, type Film, type Foe, fightPerson, filmOf, foeOf, play } from './battle';

/** What stands beside the fight: by side, a rank or points (of a cup the round), and a text. */
export interface VideoNote {
  value?: Record<number, number>;
  extend?: Record<number, string>;
}
/** A fight between two generated people: they never change, so it is enough to keep who they are. */
export interface Bout {
  copyType: number;
  between: readonly [string, string];
  team: number;
  seed: number;
}
interface Video extends VideoNote {
  id: number;
  /** Older ones name it only in their film. */
  copyType?: number;
  /** Older ones have their film with them. */
  film?: Film | Bout;
  /** Who won. The video is offered only while the same film still ends like this. */
  won: boolean;
  time: number;
  plays: number;
  likes: number;
  shares: number;
}
interface Match {
  copyType: number;
  won: boolean;
  time: number;
  value: Record<number, number>;
  rounds: number[];
}
interface Shelf {
  own: number[];
  collected: number[];
  matches: Match[];
}
interface Shared {
  next: number;
  videos: Record<number, Video>;
  /** Public ones, the newest first. */
  recent: Record<string, number[]>;
  shelves: Record<number, Shelf>;
  /** When neighbours last fought for the lists of a server. */
  filled: Record<number, number>;
}

/** Of each kind of fight: some are fought every day, others once a month. */
const MOST = 20;
const POPULAR = 1000;
/** Copy types of each public list. */
const LISTS: Record<number, readonly number[]> = {
  5: [CopyType.Arena],
  11: [CopyType.Champion],
  15: [CopyType.GuildWar],
  18: [CopyType.SkyLadder],
  19: [CopyType.Duel],
  20: [CopyType.GradeMatch, CopyType.WeekCup],
  21: [CopyType.GradeMatch],
};
const PUBLIC = [
  CopyType.Arena,
  CopyType.Champion,
  CopyType.GuildWar,
  CopyType.SkyLadder,
  CopyType.Duel,
  CopyType.WeekCup,
  CopyType.GradeMatch,
];
/** Those that players of all servers share. */
const CROSS = [CopyType.SkyLadder, CopyType.WeekCup, CopyType.GradeMatch];
/** Fights of neighbours in each list at first, and new ones a day. */
const FIRST = 7;
const DAILY = 3;
const UNSEEN = { byLife: true, isUnseen: true };
/** A moment at which somebody fought; in a cup, in which round. */
export interface Occasion {
  time: number;
  round?: number;
}
/** The last occasions of kinds that aren't always open, the latest at the end. */
export const occasions = new Map<number, (now: number, count: number) => Occasion[]>();
export const spread = (from: number, until: number, count: number): Occasion[] =>
  Array.from({ length: count }, (_, i) => ({ time: from + ((until - from) * (i + 1)) / (count + 1) }));
/** All servers share one shelf: some fights are between them. */
const EVERYWHERE = 0;

const stateOf = (world: World): Shared => world.shared(videos, EVERYWHERE);
const shelfOf = (world: World, playerId: number): Shelf =>
  (stateOf(world).shelves[playerId] ??= { own: [], collected: [], matches: [] });
const recentOf = (world: World, server: number, copyType: number): number[] =>
  (stateOf(world).recent[`${CROSS.includes(copyType) ? EVERYWHERE : server}_${copyType}`] ??= []);
/** Videos of a kind that everybody may watch, the newest first. */
export const shownVideos = (world: World, server: number, copyType: number): number[] => [
  ...recentOf(world, server, copyType),
];

declare module '../family' {
  interface Family<Own, Shared> {
    /** Ids of the videos that it shows, such as those of a bracket or a ranking: they are kept. */
    videos?(world: World): readonly number[];
  }
}

export function staged(world: World, { copyType, between, team, seed }: Bout): Film {
  const rivals = between.map((who) => foeOf(find(world, Identity.parse(who)), copyType, team));
  return filmOf(world, copyType, rivals as [Foe, Foe], { byLife: true, seed });
}
/**
 * A film is long and never changes. Each is a family of its own, so that a new one doesn't turn the others into text again.
 */
const reel = (id: number): Family<unknown, { film: Film | Bout }> => ({
  name: `video.${id}`,
  start: () => ({}),
  share: () => {
    throw new Refusal('VideoGone');
  },
});
const filmIn = (world: World, { id, film }: Video): Film | Bout => film ?? world.shared(reel(id), EVERYWHERE).film;
function screened(world: World, video: Video): Film {
  const film = filmIn(world, video);
  return 'between' in film ? staged(world, film) : film;
}

const kindOf = (world: World, id: number): number | undefined => {
  const video = stateOf(world).videos[id];
  return video && (video.copyType ?? filmIn(world, video).copyType);
};
/** Puts the newest in front and drops the oldest of its kind. */
function put<T>(list: T[], newest: T, kind: (each: T) => number | undefined): void {
  list.unshift(newest);
  const alike = list.filter((each) => kind(each) === kind(newest));
  if (alike.length > MOST) list.splice(list.lastIndexOf(alike.at(-1)!), 1);
}

/** Keeps a battle to be watched again: both players find it among their own, and all in the public list of its kind. */
export function keepVideo(
  world: World,
  { film, won }: { film: Film | Bout; won: boolean },
  note: VideoNote = {},
  time = world.now,
): number {
  const owners = 'between' in film ? film.between : film.sides.map(({ owner }) => owner);
  const { copyType } = film;
  const state = stateOf(world);
  const id = state.next++;
  world.shared({ ...reel(id), share: () => ({ film }) }, EVERYWHERE);
  state.videos[id] = { id, copyType, won, time, plays: 0, likes: 0, shares: 0, ...note };
  const kind = (each: number): number | undefined => kindOf(world, each);
  for (const owner of owners) {
    const who = Identity.parse(owner);
    const player = world.players.get(who.id);
    if (who.type === EntityKind.Player && player && !isNeighbour(world.session(who.id)))
      put(shelfOf(world, who.id).own, id, kind);
  }
  if (PUBLIC.includes(copyType)) put(recentOf(world, Identity.parse(owners[0]!).server, copyType), id, kind);
  return id;
}
/** Adds what is known only when the battle is settled. */
export function noteVideo(world: World, id: number, note: VideoNote): void {
  Object.assign(stateOf(world).videos[id] ?? {}, note);
}
/** Several fights that are one match, such as three teams against three. */
export function keepMatch(
  session: Session,
  copyType: number,
  rounds: number[],
  { won, value = {} }: { won: boolean; value?: Record<number, number> },
): void {
  const { matches } = shelfOf(session.world, session.player.id);
  put(matches, { copyType, won, time: session.now, value, rounds }, (match) => match.copyType);
}
/** Deletes the videos that no list and no family names any more. */
function forget(world: World): void {
  const { videos: all, recent, shelves } = stateOf(world);
  const named = new Set([
    ...Object.values(recent).flat(),
    ...Object.values(shelves).flatMap(({ own, collected, matches }) => [
      ...own,
      ...collected,
      ...matches.flatMap(({ rounds }) => rounds),
    ]),
    ...world.families.flatMap((family) => family.videos?.(world) ?? []),
  ]);
  for (const id of Object.keys(all).map(Number)) {
    if (named.has(id)) continue;
    delete all[id];
    world.forget(reel(id), EVERYWHERE);
  }
}

function videoOf(world: World, id: number): Video {
  const video = stateOf(world).videos[id];
  if (!video) throw new Refusal('VideoGone');
  return video;
}
const tellOf = (
  { id, won, time, plays, likes, shares, value = {}, extend = {} }: Video,
  { info, film }: Battle,
): SFightVideoBaseInfo => {
  const bySide = <T>(of: (side: Film['sides'][number]) => T): Record<number, T> =>
    Object.fromEntries(film.sides.map((side, i) => [i + 1, of(side)]));
  return record(SFightVideoBaseInfo, {
    id,
    fightInfo: info,
    mahcineLevel: bySide(({ robots }) => robots?.level ?? 0),
    mahcineStage: bySide(({ robots }) => robots?.stage ?? 0),
    playTimes: plays,
    thumbUp: likes,
    transmit: shares,
    victor: won ? 1 : 2,
    dressShows: bySide(({ dress }) => record(SIntIntMap, { maps: dress })),
    value,
    extend,
    time: time,
  });
};
/** Rules may have changed since. A fight that would now end in another way isn't offered any more. */
function tellAll(world: World, ids: readonly number[]): SFightVideoBaseInfo[] {
  return ids.flatMap((id) => {
    const video = stateOf(world).videos[id];
    const battle = video && play(screened(world, video), false);
    return battle?.won === video?.won && battle ? [tellOf(video!, battle)] : [];
  });
}
function change(session: Session, id: number, counter: 'plays' | 'likes' | 'shares'): SFightVideoBaseInfo {
  const video = videoOf(session.world, id);
  video[counter]++;
  return tellOf(video, play(screened(session.world, video), false));
}

function tellMatch(world: World, player: Session, match: Match): SSpecialVideoData {
  const [first] = match.rounds.flatMap((id) => stateOf(world).videos[id] ?? []);
  const cards = (first ? screened(world, first).sides : []).map(({ owner, name, level, combat, dress }, i) => [
    i + 1,
    record(SPlayerOtherInfo, {
      miniPlayer: record(SMiniPlayer, { entityId: Identity.parse(owner), name, level, combat, dressShows: dress }),
      value: match.value[i + 1] ?? 0,
    }),
  ]);
  return record(SSpecialVideoData, {
    playerId: new Identity(1, 1, player.player.server, player.player.id),
    type: match.copyType,
    victor: match.won ? 1 : 2,
    playerOther: Object.fromEntries(cards),
    data: tellAll(world, match.rounds),
    time: match.time,
  });
}

/** Neighbours fight each other, too: the lists have something to show from the first day on. */
function fill(world: World, server: number, count: number, since = world.server(server).opened): void {
  const all = neighboursOf(world, server).toSorted((a, b) => b.player.level - a.player.level);
  for (const copyType of PUBLIC) {
    const { openLevel } = CopyConfig.getCfgByCopyType(copyType)!;
    const able = all.filter(({ player }) => player.level >= openLevel);
    if (able.length < 2) continue;
    const times = occasions.get(copyType)?.(world.now, count) ?? spread(world.now - DAY, world.now, count);
    for (const { time, round } of times.filter((each) => each.time > since)) {
      const at = able[0]!.roll(able.length - 1);
      const [own, rival] = [able[at]!, able[at + 1]!];
      const battle = fightPerson(own, copyType, personOf(rival), UNSEEN);
      const value = round === undefined ? { 1: at + 1, 2: at + 2 } : { 1: round, 2: round };
      const id = keepVideo(world, battle, { value }, time);
      Object.assign(videoOf(world, id), { plays: own.roll(90), likes: own.roll(30), shares: own.roll(6) });
    }
    // players may have fought since then
    recentOf(world, server, copyType).sort((a, b) => videoOf(world, b).time - videoOf(world, a).time);
  }
  stateOf(world).filled[server] = dayOf(world.now);
}
function freshen(session: Session): void {
  const { server } = session.player;
  const last = stateOf(session.world).filled[server];
  if (last !== dayOf(session.now)) fill(session.world, server, last ? DAILY : FIRST, last);
}

const likes = period({
  name: 'videoLikes',
  start: ({ now }) => dayOf(now),
  first: () => ({ liked: [] as number[] }),
});
function infoOf(session: Session): SPlayerVideoInfo {
  const { liked } = likes(session);
  const { collected } = shelfOf(session.world, session.player.id);
  const sums = { thumbUp: liked.length, collectNum: collected.length };
  return record(SPlayerVideoInfo, { ...sums, thumbUpLst: [...liked], collectLst: [...collected] });
}
const tellInfo = (session: Session): void => session.push(CMD_PLAYER_VIDEO, infoOf(session));

/** Battles that can be watched again. Kept is what it takes to fight them once more. */
export const videos: Family<object, Shared> = {
  name: 'videos',
  start: () => ({}),
  share: () => ({ next: 1, videos: {}, recent: {}, shelves: {}, filled: {} }),
  data: [tell(CMD_PLAYER_VIDEO, infoOf)],
  day: tellInfo,
  next: ({ now }) => dayOf(now) + DAY,
  due: (world) => forget(world),
  calls: {
    'RPC_Video_Proxy.async_getVideoPlaybackList': (session, type) => {
      freshen(session);
      const { world, player } = session;
      const ids = (type === POPULAR ? PUBLIC : (LISTS[type] ?? [])).flatMap((copyType) =>
        recentOf(world, player.server, copyType),
      );
      if (type !== POPULAR) return [tellAll(world, ids)];
      const fame = (id: number): number => {
        const { likes: liked, shares, plays } = videoOf(world, id);
        return liked * 3 + shares * 5 + plays;
      };
      return [tellAll(world, ids.toSorted((a, b) => fame(b) - fame(a)).slice(0, MOST))];
    },
    'RPC_Video_Proxy.async_getPersonalVideoPlaybackList': ({ world, player }) => [
      tellAll(world, shelfOf(world, player.id).own.slice(0, MOST)),
    ],
    'RPC_Video_Proxy.async_getPersonalCollectList': ({ world, player }) => [
      tellAll(world, shelfOf(world, player.id).collected),
    ],
    'RPC_Video_Proxy.async_getPersonalCopyVideoList': ({ world, player }, copyType) => {
      const { own } = shelfOf(world, player.id);
      const alike = own.filter((id) => kindOf(world, id) === copyType);
      return [tellAll(world, alike)];
    },
    'RPC_Video_Proxy.async_getPersonalCopySpecialVideoList': (session, copyType) => {
      const { matches } = shelfOf(session.world, session.player.id);
      return [matches.filter((match) => match.copyType === copyType).map((m) => tellMatch(session.world, session, m))];
    },
    'RPC_Video_Proxy.async_displayVideo': (session, id) => {
      const video = videoOf(session.world, id);
      const battle = play(screened(session.world, video));
      if (battle.won !== video.won) throw new Refusal('VideoGone');
      video.plays++;
      const { info, actions, statistics } = battle;
      const data = record(SVideoData, { fightInfo: info, actionRecords: actions, forceStatistics: statistics });
      return [tellOf(video, battle), data];
    },
    'RPC_Video_Proxy.async_getStatistic': (session, id) => [
      play(screened(session.world, videoOf(session.world, id)), false).statistics,
    ],
    'RPC_Video_Proxy.async_shareVideo': (session, id) => [change(session, id, 'shares')],
    'RPC_Video_Proxy.async_upvoteVideo': (session, id) => {
      const { liked } = likes(session);
      if (liked.includes(id)) throw new Refusal('LikedToday');
      if (liked.length >= LIKES_A_DAY) throw new Refusal('TimesUsedUp');
      const told = change(session, id, 'likes');
      liked.push(id);
      tellInfo(session);
      return [told];
    },
    'RPC_Video_Proxy.async_collectVideo': (session, id) => {
      const { collected } = shelfOf(session.world, session.player.id);
      videoOf(session.world, id);
      if (collected.includes(id)) return;
      if (collected.length >= MOST_COLLECTED) throw new Refusal('TimesUsedUp');
      collected.unshift(id);
      tellInfo(session);
    },
    'RPC_Video_Proxy.async_cancelCollectVideo': (session, id) => {
      const shelf = shelfOf(session.world, session.player.id);
      shelf.collected = shelf.collected.filter((each) => each !== id);
      tellInfo(session);
    },
  },
};
