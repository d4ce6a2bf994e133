/*
 * Builds the messages that show a run to its player and pushes them to the session. The builders
 * read the stored run at the time of the call, so a change has to be made in the run before it is
 * told.
 */
import { record } from '#net/records';
import {
  CMD_GET_SHEN_JIE_EXPLORE_DATA,
  CMD_SHEN_JIE_EXPLORE_REWARD_STATE,
  CMD_SHEN_JIE_EXPLORE_SHOP_ITEM,
  SGridEventAndStatus,
  SShenJieExploreContinuousFightFlag,
  SShenJieExploreInfo,
  SShenJieExploreShopItem,
  SShenJieExploreTargetRewardState,
} from '#protocol/shenjie';
import type { Session } from '../../Session';
import { DAY, dayNumber } from '../../time/calendar';
import { openCells, runOf } from './layer';
import { beganAt, EVERY, state } from './state';

export const infoOf = (session: Session): SShenJieExploreInfo => {
  const run = runOf(session);
  // The start of the run plus its length, less one day, falls on the last day of the run. If a run
  // of two days begins on day 10, this is day 11, which is odd and makes openInfo 2.
  const lastDay = dayNumber(beganAt(session) + EVERY - DAY);
  const { highestLayer, lastPassLayerNum } = session.of(state);
  // Cells that are still covered are left out, so the player isn't told what lies there. Every
  // field has a record, as drawLayer fills the empty ones too.
  const shown = openCells(run).map((cell) => [cell, record(SGridEventAndStatus, run.cells[cell]!)]);
  return record(SShenJieExploreInfo, {
    openInfo: lastDay % 2 ? 2 : 1,
    highestLayer,
    lastPassLayerNum,
    currentLayerStart: run.currentLayerStart,
    currentLayer: run.currentLayer,
    lastFightRoleId: run.lastFightRoleId,
    roleBloods: run.roleBloods,
    monsterBloods: run.monsterBloods,
    monsterMaxBloods: run.monsterMaxBloods,
    itemNums: run.itemNums,
    itemUseTimes: run.itemUseTimes,
    buffs: run.buffs,
    positionEvents: Object.fromEntries(shown),
  });
};
/**
 * Targets not yet claimed are absent rather than false: claimed [1, 3] becomes { 1: true, 3: true
 * }.
 */
export const targetState = (session: Session): SShenJieExploreTargetRewardState =>
  record(SShenJieExploreTargetRewardState, {
    state: Object.fromEntries(runOf(session).claimed.map((id) => [id, true])),
  });
export const goodsOf = (session: Session): SShenJieExploreShopItem => {
  const { unsoldItems, soldItems } = runOf(session);
  return record(SShenJieExploreShopItem, { unsoldItems, soldItems });
};
export const flagOf = (session: Session): SShenJieExploreContinuousFightFlag =>
  record(SShenJieExploreContinuousFightFlag, { isContinuousFight: session.of(state).isContinuousFight });
export const tellRun = (session: Session): void => session.push(CMD_GET_SHEN_JIE_EXPLORE_DATA, infoOf(session));
export const tellGoods = (session: Session): void => session.push(CMD_SHEN_JIE_EXPLORE_SHOP_ITEM, goodsOf(session));
export const tellTargets = (session: Session): void =>
  session.push(CMD_SHEN_JIE_EXPLORE_REWARD_STATE, targetState(session));
