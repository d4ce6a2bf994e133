/*
 * Answers the arena's remote calls and ties the arena to the clock and to players who come and go.
 * Matches, tickets and cards are worked out in match, ranks and rivals in standings, while state
 * gives access to what a player, a day and a server keep. A match that its player doesn't finish
 * ends through left, both when he leaves and when the season closes. Calls that change the day's
 * record check everything first, then change it and tell the page the new counts.
 */
import { crossArenaDailyBoxTable } from '#core/tables/t_cross_arena_daily_box';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import {
  CMD_CROSS_ARENA_DATA,
  CMD_STATUS_UPDATE,
  CMD_WEEK_SETTEL,
  SArrangeData,
  SCrossArenaRivalArrangeInfo,
  SPlayerCrossArenaInfo,
} from '#protocol/crossarena';
import { SRivalHeroInfo } from '#protocol/pvp';
import { CopyType } from '#rules/copies/CopyType';
import { TEAMS } from '#rules/formation/usualTeams';
import { type Family, Refusal, tell } from '../../family';
import { abandon } from '../../fights/copies';
import { fightOut } from '../../fights/series';
import { give } from '../../goods/bag';
import { find, rivalHeroes } from '../../people/people';
import { DAY, dayOf } from '../../time/calendar';
import { attackPlayers, challenge, choose, conclude, endSeason, fillTickets } from './match';
import { drawRivals, hiddenOf, ownRank, ranking, rankRecord, rivalsOf } from './standings';
import {
  COPY_ID,
  closingOf,
  constants,
  FOUGHT_FOR,
  isOpen,
  type Own,
  openLevel,
  type Shared,
  state,
  tellToday,
  today,
  todayRecord,
} from './state';

/** Three teams against three, across servers. */
export const crossarena: Family<Own, Shared> = {
  ...state,
  data: [
    tell(CMD_CROSS_ARENA_DATA, todayRecord),
    tell(CMD_WEEK_SETTEL, () => null),
    tell(CMD_STATUS_UPDATE, () => null),
  ],
  // The answer to a card may have been lost with the connection. Until choose has answered once
  // more, a request for another card therefore counts as a repeat of the free one.
  came(session) {
    const { cards } = today(session);
    if (cards) cards.isTold = false;
  },
  left(session) {
    const { series } = session.of(state);
    if (!series) return;
    fightOut(session, find(session.world, Identity.parse(series.rival)), series);
    // This also clears the series, so calling left again does nothing, and it keeps an outcome
    // that is told when the player asks for it.
    conclude(session, series);
    // the outcome of the match takes the place of its last round's
    abandon(session, COPY_ID);
  },
  // Gives the earlier of the season's closing and the next round of attacks, which is a multiple
  // of FOUGHT_FOR after the start of the day. Both lie strictly after now: 2.5 spans into the day
  // gives 3 spans, and exactly 3 gives 4, so the same moment never comes twice.
  next({ now }) {
    const closing = now < closingOf(now) ? closingOf(now) : closingOf(now) + 7 * DAY;
    return Math.min(closing, now - ((now - dayOf(now)) % FOUGHT_FOR) + FOUGHT_FOR);
  },
  due(world, server, time) {
    // Equality is enough because next hands out the closing moment itself. If attacks fall on the
    // same moment, only the season's end is carried out.
    if (time === closingOf(time)) {
      // matches that are still being watched count for the season
      for (const session of world.everyone(server)) crossarena.left!(session);
      // Has to follow the loop above, as it pays by rank and then lowers the scores.
      endSeason(world, server);
    } else if (isOpen(time)) attackPlayers(world, server);
  },
  calls: {
    // the next round doesn't wait for anybody
    'RPC_CrossArena_Proxy.async_realdyNextRound': () => {},
    'RPC_CrossArena_Proxy.async_getCrossArenaInfo': (session) => {
      // Comes first so that the free tickets are there before the page shows them, and the rank
      // comes before the best one is read, since working it out can improve the best.
      fillTickets(session);
      const rank = ownRank(session);
      const { score, best, hidden } = session.of(state);
      const { dayChall, dayUpvote, getBox } = todayRecord(session);
      const standing = { rank, maxRank: best, integral: score, hideTeam: [...hidden] };
      return [record(SPlayerCrossArenaInfo, { dayChall, dayUpvote, getBox, ...standing }), rivalsOf(session)];
    },
    'RPC_CrossArena_Proxy.async_refreshRival': (session) => {
      drawRivals(session);
      return [rivalsOf(session)];
    },
    'RPC_CrossArena_Proxy.async_challenge': challenge,
    'RPC_CrossArena_Proxy.async_getDailyBox': (session, id) => {
      const day = today(session);
      const row = crossArenaDailyBoxTable.all().find((each) => each.id === id);
      // A box opens once a day, and only after as many fights as its row asks for. An unknown id
      // gets the same refusal.
      if (!row || day.boxes.includes(id) || day.fights < row.count) throw new Refusal('BadParameter');
      give(session, row.reward);
      // Marked only after the reward was given, so a failure in giving doesn't use up the box.
      day.boxes.push(id);
      tellToday(session);
    },
    'RPC_CrossArena_Proxy.async_getTopList': (session) => {
      // whoever can't play yet asks for the sake of a red dot alone
      const shown = session.player.level < openLevel() ? 3 : undefined;
      const rows = ranking(session.world, session.player.server).slice(0, shown);
      const list = rows.map((place, i) => rankRecord(session, place, i));
      return [list, list.slice(0, 3)];
    },
    'RPC_CrossArena_Proxy.async_upvote': (session, who) => {
      const day = today(session);
      const rows = ranking(session.world, session.player.server);
      const index = rows.findIndex(({ person }) => person.who.sign === who.sign);
      if (index < 0 || who.id === session.player.id) throw new Refusal('BadParameter');
      // Likes are limited twice, to one a day for each person and to value2 a day in all. The sum
      // that a person has received is kept for the whole server instead and isn't part of the day.
      if (day.liked.includes(who.sign)) throw new Refusal('LikedToday');
      if (day.liked.length >= constants().value2) throw new Refusal('TimesUsedUp');
      day.liked.push(who.sign);
      const { likes } = session.shared(state);
      likes[who.id] = (likes[who.id] ?? 0) + 1;
      tellToday(session);
      return [rankRecord(session, rows[index]!, index)];
    },
    'RPC_CrossArena_Proxy.async_getRivalArrange': ({ world }, who) => {
      const person = find(world, who);
      const hidden = hiddenOf(world, person);
      // A hidden team still shows how many heroes it has, but each of them is blank and no combat
      // value is sent.
      const teams = Array.from({ length: TEAMS }, (_, team) => rivalHeroes(person, CopyType.CrossArena, team));
      const arranges = teams.map((heros, team) =>
        hidden.includes(team)
          ? record(SArrangeData, { heros: heros.map(() => new SRivalHeroInfo()) })
          : record(SArrangeData, { heros, combat: heros.reduce((sum, { combat }) => sum + combat, 0) }),
      );
      return [
        record(SCrossArenaRivalArrangeInfo, { entity: who, hideTeam: [...hidden], arrangeData: { ...arranges } }),
      ];
    },
    'RPC_CrossArena_Proxy.async_setHideTeam': (session, teams) => {
      const { value, value3 } = constants();
      const rank = ownRank(session);
      const own = session.of(state);
      // whoever has fallen may go on hiding as many: the page sends them along with each change of the teams
      const most = Math.max(rank > 0 && rank <= value ? value3 : 1, own.hidden.length);
      // Doubles and numbers outside the teams are dropped before counting, so [1, 1, 5] counts as
      // one team.
      const wanted = [...new Set(teams)].filter((team) => team >= 0 && team < TEAMS);
      if (wanted.length > most) throw new Refusal('RankTooLow', String(value));
      own.hidden = wanted;
      return [[...wanted]];
    },
    'RPC_CrossArena_Proxy.async_chooseChallengeReward': (session, place) => [choose(session, place)],
  },
};
