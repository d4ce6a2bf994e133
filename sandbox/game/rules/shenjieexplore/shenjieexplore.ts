/*
 * Runs a climb through layers of guards in which wounds, buffs and items belong to one run, while
 * records such as the highest layer live in the player's state. A challenge is decided at once,
 * but its outcome is only parked in the run's fight. It takes effect in settleFight, reached
 * either when the watched battle is completed or when the player comes back without one. Settling
 * stores the lives left, uncovers cells, notes progress and tells the page. Once the guards of a
 * layer are beaten the player may move on, which draws the next layer.
 */
import { copyTable } from '#core/tables/t_copy';
import { copyShenjieExploreTable } from '#core/tables/t_copy_shenjie_explore';
import { record } from '#net/records';
import { CMD_COMPLETE_SHENJIEEXPLORE, SCompleteShenJieExploreCopy } from '#protocol/copyresult';
import type { SFightSide, SMapFightEntity } from '#protocol/fight';
import {
  CMD_GET_SHEN_JIE_EXPLORE_DATA,
  CMD_SHEN_JIE_EXPLORE_CONTINUOUS_FIGHT,
  CMD_SHEN_JIE_EXPLORE_CURRENT_LAYER_GAIN,
  CMD_SHEN_JIE_EXPLORE_REWARD_STATE,
  CMD_SHEN_JIE_EXPLORE_SHOP_ITEM,
  SShenJieExploreRankMsg,
  SShenJieExploreRankNodeMsg,
} from '#protocol/shenjie';
import { SIntIntMap } from '#protocol/value';
import { CopyType } from '#rules/copies/CopyType';
import { GUARDS, isBeaten, killsOf, ShenJieEvent, ShenJieItem } from '#rules/copies/shenjie';
import { Deed } from '#rules/missions/Deed';
import { type Family, Refusal, tell } from '../../family';
import { stageOf } from '../../fights/battle';
import { enter, isFighting, recalls, settle } from '../../fights/copies';
import { pay } from '../../goods/bag';
import { earn } from '../../goods/letters';
import { facts } from '../../people/facts';
import { onTop, partyOf } from '../../people/heroes';
import { isNeighbour } from '../../people/neighbours';
import { dayOfLevel, paceAt } from '../../people/pace';
import { miniOf } from '../../people/people';
import type { Session } from '../../Session';
import { STEPS } from './events';
import { buffsOf, checkGuard, guardAt, heroIn, lifeOf, use } from './fighters';
import { flagOf, goodsOf, infoOf, targetState, tellGoods, tellRun, tellTargets } from './info';
import { contentOf, drawContents, drawLayer, openCells, runOf, targetsOf, uncover } from './layer';
import { add, beganAt, COPY, constOf, type Outcome, RISE, type Run, SHOWN, type State, state } from './state';

/** Neighbours reach the layer that fits their checkpoint. */
const [FIRST_CHECKPOINT, CHECKPOINTS_A_LAYER] = [86, 4];
/** Layers of guards, fought with one hero at a time. Wounds and buffs last for the whole run. */
export const shenjieexplore: Family<State> = {
  ...state,
  data: [
    tell(CMD_GET_SHEN_JIE_EXPLORE_DATA, infoOf),
    tell(CMD_SHEN_JIE_EXPLORE_REWARD_STATE, targetState),
    tell(CMD_SHEN_JIE_EXPLORE_SHOP_ITEM, goodsOf),
    tell(CMD_SHEN_JIE_EXPLORE_CONTINUOUS_FIGHT, flagOf),
  ],
  // A hero back at full life has no entry in roleBloods, so lastFightRoleId keeps the last fighter
  // known even then.
  knows(session, roleId) {
    const { roleBloods, lastFightRoleId } = runOf(session);
    return roleId in roleBloods || roleId === lastFightRoleId;
  },
  // An outcome that is still parked although no battle is running would otherwise never take
  // effect. It is kept in ended as well, so that the page can still ask for the result.
  came(session) {
    const { fight } = runOf(session);
    if (!fight || isFighting(session, COPY)) return;
    settleFight(session, fight);
    session.of(state).ended = fight;
  },
  day(session) {
    tellRun(session);
    tellTargets(session);
    tellGoods(session);
  },
  calls: {
    'RPC_ShenJieExplore_Proxy.async_challengeShenJieExplore': (session, roleId, cell) => {
      const run = runOf(session);
      checkGuard(session, run, cell);
      const hero = heroIn(session, roleId);
      const bonuses = onTop(hero.bonuses, buffsOf(run));
      // Undefined means unhurt and 0 means fallen, so the check must compare with 0 exactly: a
      // plain falsy test would turn away healthy heroes too.
      const left = run.roleBloods[roleId];
      if (left === 0) throw new Refusal('ConditionNotMet');
      const foe = guardAt(run, cell);
      const force = foe.force.map((one) => ({ ...one, life: run.monsterBloods[cell] }));
      const fought = enter<Outcome | undefined>(session, COPY, {
        foe: { ...foe, force },
        // kept as a part of the life that the page shows, without buffs and what fights bring
        own: [{ ...hero, bonuses, lifeShare: left && left / lifeOf(hero) }],
        isUnlimited: true,
      });
      // The hero's side comes first, the guard's second. One fights one, so the first entity of
      // each is enough.
      const [own, guards] = (fought.info.sides as SFightSide[]).map(({ entities }) => entities[0] as SMapFightEntity);
      // The guard's life is rounded up because 0 counts as beaten: a remainder of 0.3 is kept as
      // 1. The start of the run and the layer are noted so that settleFight can tell whether the
      // outcome still applies.
      run.fight = {
        began: beganAt(session),
        layer: run.currentLayer,
        cell,
        roleId,
        failed: !fought.won,
        life: Math.max(0, fought.lives[0] ?? 0),
        maxLife: own!.maxLife,
        totalHurt: Math.round(fought.dealt),
        monsterBlood: Math.max(0, Math.ceil(fought.foeLives[0]!)),
        monsterMaxBlood: guards!.maxLife,
      };
      // The same object serves as the goal, which hands it to the completion handler below.
      fought.goal = run.fight;
      run.lastFightRoleId = roleId;
      // An older outcome must not be handed out as the result of this battle.
      session.of(state).ended = undefined;
    },
    'RPC_ShenJieExplore_Proxy.async_useLifeElixir': (session, roleId) => {
      const run = runOf(session);
      heroIn(session, roleId);
      // Settling the battle writes the hero's life anew and would undo the healing.
      if (isFighting(session, COPY)) throw new Refusal('InFight');
      // Refuses both the unhurt, who have no entry, and the fallen, whose entry is 0. It comes
      // before the elixir is used up.
      if (!run.roleBloods[roleId]) throw new Refusal('ConditionNotMet');
      use(run, ShenJieItem.Life);
      delete run.roleBloods[roleId];
      tellRun(session);
    },
    'RPC_ShenJieExplore_Proxy.async_useSoulsElixir': (session, cell) => {
      const run = runOf(session);
      checkGuard(session, run, cell);
      const [guard] = guardAt(run, cell).force;
      // The maximum noted by an earlier fight or elixir wins; only an untouched guard has it
      // computed.
      const most = run.monsterMaxBloods[cell] ?? lifeOf({ ...guard!, stage: stageOf(guard!) });
      use(run, ShenJieItem.Soul);
      // The constant is a percentage of full life, not of what is left. If it were 20, a guard
      // with 500 of 1000 would drop to 300.
      const left = (run.monsterBloods[cell] ?? most) - (most * constOf('ShenJieSoul')) / 100;
      run.monsterMaxBloods[cell] = most;
      // At least 1 stays, since a guard is finished off only by a fight: settleFight is what
      // uncovers the cells behind it.
      run.monsterBloods[cell] = Math.max(1, Math.round(left));
      tellRun(session);
    },
    'RPC_ShenJieExplore_Proxy.async_useSummonMerchant': (session) => {
      const run = runOf(session);
      use(run, ShenJieItem.Summons);
      const [id = 0] = drawContents(session, run, ShenJieEvent.Merchant, 1);
      add(run.unsoldItems, id);
      tellRun(session);
      tellGoods(session);
      return [id];
    },
    'RPC_ShenJieExplore_Proxy.async_buyShopItem': (session, id, pos) => {
      const run = runOf(session);
      const { items, cost } = contentOf(id, ShenJieEvent.Merchant);
      // Position 0 stands for the summoned merchants' goods, which are counted in unsoldItems.
      // Other positions must be open cells, and a closed one ends as sold out.
      const cell = openCells(run).includes(pos) ? run.cells[pos]! : undefined;
      if (pos ? !cell?.content[id] : !run.unsoldItems[id]) throw new Refusal('SoldOut');
      // Paying comes first, so a refusal there leaves the stock as it was.
      pay(session, cost);
      earn(session, 'BagFull', items);
      if (cell) cell.content[id] = 0;
      else {
        // The same row can be in stock several times. Two become one, and the last one removes the
        // entry.
        if (!--run.unsoldItems[id]!) delete run.unsoldItems[id];
        add(run.soldItems, id);
      }
      tellRun(session);
      tellGoods(session);
    },
    'RPC_ShenJieExplore_Proxy.async_useOpenedGridEvent': (session, pos, id, choice) => {
      const run = runOf(session);
      const cell = openCells(run).includes(pos) ? run.cells[pos]! : undefined;
      const deed = cell && STEPS[cell.event];
      // Compares with undefined because a row whose state is 0 still belongs to the cell.
      if (!deed || cell.used || cell.content[id] === undefined) throw new Refusal('ConditionNotMet');
      const outcome = deed(session, run, cell, id, choice);
      tellRun(session);
      return [pos, outcome];
    },
    'RPC_ShenJieExplore_Proxy.async_getTargetReward': (session, id) => {
      const run = runOf(session);
      const row = targetsOf(run).find((each) => each.id === id);
      if (!row) throw new Refusal('ConditionNotMet');
      if (run.claimed.includes(id)) throw new Refusal('RewardTaken');
      run.claimed.push(id);
      earn(session, 'BagFull', row.rewards);
      tellTargets(session);
    },
    'RPC_ShenJieExplore_Proxy.async_setContinuousFightFlag': (session, flag) => {
      session.of(state).isContinuousFight = flag;
      session.push(CMD_SHEN_JIE_EXPLORE_CONTINUOUS_FIGHT, flagOf(session));
    },
    'RPC_ShenJieExplore_Proxy.async_enterNextLayer': (session) => {
      const run = runOf(session);
      const isLast = !copyShenjieExploreTable.where({ layer: run.currentLayer + 1 }).length;
      if (isLast || !GUARDS.every((guard) => isBeaten(run, guard))) throw new Refusal('ConditionNotMet');
      // Taken out before the next line replaces it, so that the old layer's gains can be reported
      // at the end.
      const { gains } = run;
      // Cell numbers repeat on each layer, so the guards' lives have to be cleared. Heroes'
      // wounds, buffs and items aren't touched and carry over.
      Object.assign(run, { currentLayer: run.currentLayer + 1, monsterBloods: {}, monsterMaxBloods: {}, gains: {} });
      drawLayer(session, run);
      noteProgress(session, run);
      tellRun(session);
      const maps = Object.fromEntries(Object.entries(gains).filter(([, count]) => count > 0));
      if (Object.keys(maps).length) session.push(CMD_SHEN_JIE_EXPLORE_CURRENT_LAYER_GAIN, record(SIntIntMap, { maps }));
    },
    'RPC_ShenJieExplore_Proxy.async_getShenJieExploreRank': ({ world, player }, num) => {
      const rows = world
        .everyone(player.server)
        .map((each) => record(SShenJieExploreRankNodeMsg, { playerInfo: miniOf(each), ...progressOf(each) }));
      // Those who have reached no layer are left out. The degree decides between equal layers.
      const best = rows
        .filter(({ highestLayer }) => highestLayer)
        .sort((a, b) => b.highestLayer - a.highestLayer || b.exploratoryDegree - a.exploratoryDegree);
      return [record(SShenJieExploreRankMsg, { rank: best.slice(0, num || SHOWN) })];
    },
  },
};

/**
 * The start of the next run may fall again after a weaker run, while the highest layer and the
 * degree only grow. Layers below the start count as beaten: a run from layer 4 begins with three
 * full layers. If the constant were 5, a run from layer 10 would note 18 at most, even after
 * reaching 25.
 */
function noteProgress(session: Session, run: Run): void {
  const own = session.of(state);
  // a lucky run mustn't let the next one, without its buffs, begin before guards that are too strong
  own.lastLayer = Math.min(run.currentLayer, run.currentLayerStart + constOf('ShenJieStart') + RISE);
  own.highestLayer = Math.max(own.highestLayer, run.currentLayer);
  const passed = (run.currentLayerStart - 1) * GUARDS.length;
  own.degree = Math.max(own.degree, passed + killsOf(run));
}
function progressOf(session: Session): { highestLayer: number; exploratoryDegree: number } {
  const { highestLayer, degree } = session.of(state);
  const { level } = session.player;
  // Players, and neighbours too low for this copy, show what is stored; other neighbours get a
  // figure derived from their level.
  if (!isNeighbour(session) || level < copyTable.get(COPY)!.openLevel)
    return { highestLayer, exploratoryDegree: degree };
  // Checkpoint 100 gives 14 / 4 = 3.5 and so layer 3. Results below 1 are raised to 1, and high
  // ones stop at the last layer of the table.
  const ways = (paceAt(dayOfLevel(level)).checkpoint - FIRST_CHECKPOINT) / CHECKPOINTS_A_LAYER;
  const most = Math.max(...copyShenjieExploreTable.all().map(({ layer }) => layer));
  const layer = Math.min(most, Math.max(1, Math.floor(ways)));
  // The remainder of the id adds a fixed part of the current layer, always less than a full one.
  return { highestLayer: layer, exploratoryDegree: (layer - 1) * GUARDS.length + (session.player.id % GUARDS.length) };
}
facts.set(Deed.ExploredLayer, (session) => session.of(state).highestLayer);

/**
 * The parked fight is cleared before anything else, even if the outcome turns out to be stale, so
 * it can't be applied twice.
 */
function settleFight(session: Session, outcome: Outcome): void {
  const { began, layer, cell, roleId, life, maxLife, monsterBlood, monsterMaxBlood } = outcome;
  const run = runOf(session);
  run.fight = undefined;
  // the run may have begun anew while the battle was watched
  if (began !== beganAt(session) || layer !== run.currentLayer) return;
  // The outcome counts life with buffs, the run without them. 600 of 1200 becomes 500 for a hero
  // whose own life is 1000. Rounding up keeps a survivor above 0, and a hero who has left the
  // party keeps the old entry.
  const hero = partyOf(session, CopyType.ShenJie).find((each) => each.roleId === roleId);
  if (life >= maxLife) delete run.roleBloods[roleId];
  else if (hero) run.roleBloods[roleId] = Math.ceil((life / maxLife) * lifeOf(hero));
  // Must be read before the guard's new life is stored, as the cells that this victory opens are
  // found by comparing both lists.
  const before = openCells(run);
  run.monsterBloods[cell] = monsterBlood;
  run.monsterMaxBloods[cell] = monsterMaxBlood;
  if (!monsterBlood) {
    uncover(
      session,
      run,
      openCells(run).filter((each) => !before.includes(each)),
    );
  }
  noteProgress(session, run);
  tellRun(session);
}
/**
 * The page gets the life from the battle itself, with buffs, not the scaled value that the run
 * keeps.
 */
const recordOf = ({ cell, life, ...outcome }: Outcome): SCompleteShenJieExploreCopy => {
  const { layer, roleId, monsterBlood, monsterMaxBlood, totalHurt, failed } = outcome;
  return record(SCompleteShenJieExploreCopy, {
    layer,
    roleId,
    monsterPos: cell,
    roleBlood: Math.ceil(life),
    monsterBlood,
    monsterMaxBlood,
    totalHurt,
    copyCode: COPY,
    failed,
  });
};
// The result is returned even when settleFight drops it as stale, so the watched battle still gets
// its ending.
settle<SCompleteShenJieExploreCopy, Outcome>(CopyType.ShenJie, CMD_COMPLETE_SHENJIEEXPLORE, (session, { goal }) => {
  settleFight(session, goal);
  return recordOf(goal);
});
// Each kept outcome is given out once; without one the answer is undefined.
recalls.set(CopyType.ShenJie, (session) => {
  const own = session.of(state);
  const { ended } = own;
  own.ended = undefined;
  return ended && recordOf(ended);
});
