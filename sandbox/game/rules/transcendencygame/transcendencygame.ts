/*
 * Answers the page's calls about grade matches and runs the season's calendar. A challenge finds a
 * rival and keeps it, entering the copy spends the attempt and starts the fight, and a match of
 * several rounds stays in the player's state until it is concluded. Twice a season the reckoning
 * closes open matches, pays the grades and, at the end, crowns the best. What players own lies in
 * the family's state and in the season and day periods, and calls that change attempts or claims
 * push the fresh info afterwards.
 */
import { gradematchKingproveTable } from '#core/tables/t_gradematch_kingprove';
import { type Message, record } from '#net/records';
import { CMD_UPDATE_GRADEMATCH_INFO, SPlayerGradeUpMatchInfo } from '#protocol/gradematch';
import { CopyType } from '#rules/copies/CopyType';
import { MoneyId } from '#rules/player/MoneyId';
import { attemptPrice, declarations, GRADE_MATCH, SOLD_ATTEMPTS, USUAL_DECLARATION } from '#rules/ranks/gradeMatch';
import { type Family, Refusal, tell } from '../../family';
import { foeOf } from '../../fights/battle';
import { abandon, enter, showAgain } from '../../fights/copies';
import { fightOut } from '../../fights/series';
import { give, pay } from '../../goods/bag';
import { find, rivalOf } from '../../people/people';
import { vipOf } from '../../people/player';
import { concludeMatch, findRival, nextOfKings, rivalOfMatch, useAttempt } from './match';
import { crown, legendsOf, payGrades } from './seasons';
import { detailOf, infoOf, rankOf, sum, tellInfo } from './standings';
import {
  attemptsLeft,
  endOf,
  firstRewards,
  halfOf,
  isOpen,
  lengthOf,
  newSeason,
  numberOf,
  type Own,
  proofRewards,
  type Shared,
  season,
  state,
  today,
  winsOf,
} from './state';

/** Seasons of three weeks: players climb grades in fights with equals, and the best fight for a title at the end. */
export const transcendencygame: Family<Own, Shared> = {
  ...state,
  data: [tell(CMD_UPDATE_GRADEMATCH_INFO, infoOf)],
  day: tellInfo,
  // Also used by `due`, so it must do nothing for a player without a match. The remaining rounds
  // are fought first, because concluding needs the final score.
  left(session) {
    const { match } = session.of(state);
    if (!match) return;
    fightOut(session, rivalOfMatch(session, match.rival), match);
    concludeMatch(session, match);
    // the outcome of the match takes the place of its last round's
    abandon(session, GRADE_MATCH);
  },
  // The candidates stand in order of time, and the first one after now is taken. In the last hour
  // of a season both of its own moments are past, so the half of the next one is found; that one
  // always lies ahead.
  next: ({ now }) => [halfOf(now), endOf(now), halfOf(now) + lengthOf()].find((time) => time > now)!,
  // Runs at the half and at the end of a season. Open matches are concluded first, so that their
  // results count for the payment and the crowning.
  due(world, server, time) {
    // kings whose match is still being watched have fought it
    for (const session of world.everyone(server)) transcendencygame.left!(session);
    payGrades(world, server);
    // Only the end of a season equals its own `endOf`; at the half this is false and nobody is
    // crowned.
    if (time === endOf(time)) crown(world, server);
    for (const session of world.everyone(server)) if (session.isOnline) tellInfo(session);
  },
  calls: {
    'RPC_GradeMatch_Proxy.async_challenge': (session) => {
      if (!isOpen(session.now)) throw new Refusal('CopyClosed');
      if (attemptsLeft(session) <= 0) throw new Refusal('TimesUsedUp');
      // No attempt is taken here, only on entering, so a player may look at the rival and come
      // back later.
      const rival = findRival(session);
      return [rivalOf(rival, CopyType.GradeMatch, season(session).grade)];
    },
    'RPC_GradeMatch_Proxy.async_enterCopy': (session) => {
      // the page sends a rival along, but only the one that the server found counts
      const { rival } = session.of(state);
      // Entering needs a challenge before it, which is what sets the rival.
      if (!rival) throw new Refusal('BadParameter');
      // A fight that is shown again returns here, before `useAttempt`, so coming back doesn't cost
      // a second attempt.
      if (showAgain(session, GRADE_MATCH)) return;
      useAttempt(session);
      enter(session, GRADE_MATCH, {
        foe: foeOf(rivalOfMatch(session, rival), CopyType.GradeMatch),
        goal: rival,
        isFree: true,
        byLife: true,
      });
      tellInfo(session);
    },
    'RPC_GradeMatch_Proxy.async_readyNextRound': nextOfKings,
    'RPC_GradeMatch_Proxy.async_buyChallenge': (session) => {
      // it would be gone before anybody can fight again
      if (!isOpen(session.now)) throw new Refusal('CopyClosed');
      const day = today(session);
      // The price and the VIP level needed depend on how many were already bought today.
      const { vip, price } = attemptPrice(day.bought);
      if (day.bought >= SOLD_ATTEMPTS || vipOf(session) < vip) throw new Refusal('TimesUsedUp');
      pay(session, [{ id: MoneyId.diamond, count: price }]);
      // Counted after the payment, so a payment that is refused leaves the number as it was.
      day.bought++;
      tellInfo(session);
    },
    'RPC_GradeMatch_Proxy.async_getFirstReward': (session, grade) => {
      // This `state` is the running season and hides the family's `state` of the same name within
      // the call.
      const state = season(session);
      // The list holds just the gifts that were reached and not yet claimed, so an unknown grade,
      // one too high or one claimed before is refused alike. It goes by the best grade, so a later
      // fall takes no gift away.
      const row = firstRewards(state).find(({ id }) => id === grade);
      if (!row) throw new Refusal('BadParameter');
      give(session, row.firstReward);
      state.firstClaimed.push(grade);
      tellInfo(session);
    },
    'RPC_GradeMatch_Proxy.async_getkingProofReward': (session, id) => {
      const state = season(session);
      const row = gradematchKingproveTable.get(id);
      // A claim is kept as 0 for none, 1 for the basic reward and 2 for both. Whoever took the
      // basic one without the pass and gets the pass later receives only the advanced one, then
      // stands at 2.
      const rewards = row && row.wins <= winsOf(state) ? proofRewards(row, state.proof[id] ?? 0, state.hasPass) : [];
      if (!rewards.length) throw new Refusal('BadParameter');
      give(session, rewards.join('&'));
      state.proof[id] = state.hasPass ? 2 : 1;
      tellInfo(session);
    },
    'RPC_GradeMatch_Proxy.async_setDeclaration': (session, before, win, failure) => {
      // All three are checked before any is stored, so a bad id leaves the old declaration whole.
      if (![before, win, failure].every((id) => declarations().includes(id))) throw new Refusal('BadParameter');
      session.of(state).declaration = { before, win, failure };
    },
    'RPC_GradeMatch_Proxy.async_getPlayerDeclaration': ({ world }, who) => {
      const player = world.players.get(who.id) && world.session(who.id);
      return [JSON.stringify(player ? player.of(state).declaration : USUAL_DECLARATION)];
    },
    'RPC_GradeMatch_Proxy.async_getPlayerGradeUpMatchInfo': (session) => {
      const { series } = season(session);
      // Outside a series both counts are 0. The page gets victories under 1 and defeats under 2.
      const [won = 0, lost = 0] = series ?? [];
      return [record(SPlayerGradeUpMatchInfo, { isGradeUpMatch: !!series, gradeUpMatchInfo: { 1: won, 2: lost } })];
    },
    'RPC_GradeMatch_Proxy.async_getPlayerGradeMatchInfo': ({ world }, who, number) => {
      if (!world.players.get(who.id)) throw new Refusal('PlayerNotExist');
      const session = world.session(who.id);
      const { past } = session.of(state);
      const present = season(session);
      const current = numberOf(world, session.player.server);
      // Without a number all seasons are summed. The present one goes last, because `sum` takes
      // grade and points from the last.
      if (!number) return [detailOf(session, sum([...Object.values(past), present]), rankOf(session))];
      if (number === current) return [detailOf(session, present, rankOf(session))];
      // A season without an entry shows as a new one, with rank 0. A past season brings the rank
      // kept with it, as the live ranking knows only the present points.
      const old = past[number] ?? newSeason();
      return [detailOf(session, old, old.rank)];
    },
    'RPC_GradeMatch_Proxy.async_getPlayerTotalInfo': (session) => {
      const { past } = session.of(state);
      return [detailOf(session, sum([...Object.values(past), season(session)]), rankOf(session))];
    },
    'RPC_GradeMatch_Proxy.async_getPlayerRank': ({ world }, who) => [
      world.players.get(who.id) ? rankOf(world.session(who.id)) : 0,
    ],
    'RPC_GradeMatch_Proxy.async_getRivalFightMirror': ({ world }, who) => [
      rivalOf(find(world, who), CopyType.GradeMatch) as unknown as Message,
    ],
    'RPC_GradeMatch_Proxy.async_getLegendRankInfo': (session, number) => [legendsOf(session, number)],
  },
};
