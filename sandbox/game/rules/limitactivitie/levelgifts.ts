/*
 * Hands out gifts for reaching levels from a stock that the whole server shares. Two records work
 * together: own holds the levels one player took, and the shared takers hold the ids per level,
 * whose number is measured against the stock. Claims, neighbours on a timer and the mailing of
 * leftovers all add to takers. After a claim or a round of neighbours the counts go to everyone
 * online.
 */
import { activeTemplateTargetTable } from '#core/tables/t_active_template_target';
import { record } from '#net/records';
import { CMD_ACTIVE_UPLEVEL_GIFT, SUpLevelGift } from '#protocol/fund';
import { ActivityType } from '#rules/activities/ActivityType';
import { targetNeed } from '#rules/activities/tiers';
import { type Family, Refusal } from '../../family';
import { claim, during, page, runOfType, runOn } from '../../goods/activities';
import { sendLeft } from '../../goods/letters';
import { neighboursOf } from '../../people/neighbours';
import { dayOf, HOUR } from '../../time/calendar';
import type { World } from '../../World';

interface Shared {
  start: number;
  /** Who took the gift of each level. */
  takers: Record<number, number[]>;
}
/** How often neighbours check whether they can take one. */
const EVERY = 3 * HOUR;
const gifts = (activeId: number) => activeTemplateTargetTable.where({ activeId });

const own = during<{ got: number[] }>(
  'levelgifts',
  ActivityType.LevelGifts,
  () => ({ got: [] }),
  (session, { got }) => {
    const { world, player } = session;
    // Read directly, not through stockOf, which would empty the takers once no run is found.
    const { takers } = world.shared(levelgifts, player.server);
    // No run is looked up here, so the rows are found by type instead of by config_id.
    const left = activeTemplateTargetTable.where({ type: ActivityType.LevelGifts }).filter((row) => {
      const level = targetNeed(row);
      const taken = (takers[level] ??= []);
      const isLeft = player.level >= level && !got.includes(level) && taken.length < row.stock;
      // A mailed gift uses up stock as well: with 29 of 30 taken, the first player settled gets
      // the last one and the next gets none.
      if (isLeft) taken.push(player.id);
      return isLeft;
    });
    sendLeft(
      session,
      'ActivityLeft',
      left.map(({ rewards }) => rewards),
      '升级有礼',
    );
  },
);
function stockOf(world: World, server: number): Shared {
  const shared = world.shared(levelgifts, server);
  const start = runOn(world, server, ActivityType.LevelGifts)?.openDt ?? 0;
  // Another opening time, or 0 when nothing runs, means the takers belong to a past run. The
  // object itself stays the same; only its fields are replaced.
  if (shared.start !== start) Object.assign(shared, { start, takers: {} });
  return shared;
}
const { tellOf, page: told } = page(ActivityType.LevelGifts, CMD_ACTIVE_UPLEVEL_GIFT, (session, activeId) => {
  const { takers } = stockOf(session.world, session.player.server);
  return record(SUpLevelGift, {
    activeId,
    gotReward: own(session).got,
    UpLevelGiftGotNum: Object.fromEntries(Object.entries(takers).map(([level, ids]) => [level, ids.length])),
  });
});
const tellAll = (world: World, server: number): void => {
  for (const each of world.everyone(server)) if (each.isOnline) tellOf(each);
};

/** Gifts for levels. The server has a limited number of each, and neighbours take some. */
export const levelgifts: Family<object, Shared> = {
  name: 'levelgifts',
  start: () => ({}),
  share: () => ({ start: 0, takers: {} }),
  ...told,
  // Rounds up to the next step of three hours after midnight: 07:30 gives 2 + 1 steps, so 09:00.
  // At 09:00 sharp it gives 12:00, never the present moment.
  next: ({ now }) => dayOf(now) + (Math.floor((now - dayOf(now)) / EVERY) + 1) * EVERY,
  due(world, server) {
    const run = runOn(world, server, ActivityType.LevelGifts);
    if (!run) return;
    const { takers } = stockOf(world, server);
    for (const row of gifts(run.config_id)) {
      const level = targetNeed(row);
      const taken = (takers[level] ??= []);
      for (const { player } of neighboursOf(world, server))
        if (player.level >= level && taken.length < row.stock && !taken.includes(player.id)) taken.push(player.id);
    }
    tellAll(world, server);
  },
  calls: {
    'RPC_Active_Proxy.async_getUpLevelGiftReward': (session, _activeId, level) => {
      const { world, player } = session;
      const row = gifts(runOfType(session, ActivityType.LevelGifts).config_id).find(
        (each) => targetNeed(each) === level,
      );
      if (!row) throw new Refusal('RowMissing');
      const taken = (stockOf(world, player.server).takers[level] ??= []);
      const { got } = own(session);
      // Somebody who already has the gift passes on to claim, which answers that it was taken
      // rather than sold out.
      if (!got.includes(level) && taken.length >= row.stock) throw new Refusal('SoldOut');
      claim(session, got, level, player.level >= level, row.rewards);
      // Only after claim, which throws on a refusal; otherwise a refused request would use up
      // stock.
      taken.push(player.id);
      tellAll(world, player.server);
    },
  },
};
