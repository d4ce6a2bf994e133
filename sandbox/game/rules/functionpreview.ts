/*
 * Pays a one-time present for a feature once the conditions in its open-table row are met. A claim
 * call looks up the preview row, tests it with isOpen against the player's facts, pays through the
 * shared claim and pushes the new list. The ids already paid are the whole state, and infoOf turns
 * them into a map of claimed stages.
 */
import { featurePreviewTable } from '#core/tables/t_feature_preview';
import { openTable } from '#core/tables/t_open';
import { record } from '#net/records';
import { CMD_PLAYER_FEATURE_PREVIEW_INFO, SPlayerFeaturePreviewInfos } from '#protocol/daily';
import { StageState } from '#rules/activities/stages';
import { Deed } from '#rules/missions/Deed';
import { type Family, Refusal, tell } from '../family';
import { claim } from '../goods/activities';
import { facts } from '../people/facts';
import type { Session } from '../Session';

/** Missions know the same facts by other numbers. */
const FACTS: Record<number, Deed> = { 1: Deed.NeedsLevel, 2: Deed.NeedsCheckpoint, 3: Deed.NeedsServerDay };

/**
 * A missing row leaves the list empty, and every on an empty list is true, so the feature counts
 * as open; a condition type without a known fact passes too.
 */
function isOpen(session: Session, openId: number): boolean {
  const { conditionList = [] } = openTable.where({ id: openId })[0] ?? {};
  return conditionList.every(({ type, value }) => {
    const fact = facts.get(FACTS[type] ?? 0);
    return !fact || fact(session, { type, num: value, target: 0 }) >= value;
  });
}
const infoOf = (session: Session): SPlayerFeaturePreviewInfos => {
  const { claimed } = session.of(functionpreview);
  return record(SPlayerFeaturePreviewInfos, {
    rewardInfo: Object.fromEntries(claimed.map((id) => [id, StageState.Claimed])),
  });
};

/** A present for each feature that has opened. */
export const functionpreview: Family<{ claimed: number[] }> = {
  name: 'functionpreview',
  start: () => ({ claimed: [] }),
  data: [tell(CMD_PLAYER_FEATURE_PREVIEW_INFO, infoOf)],
  calls: {
    'RPC_FeaturePreview_Proxy.async_getRewards': (session, id) => {
      const row = featurePreviewTable.all().find((each) => each.id === id);
      if (!row) throw new Refusal('RowMissing');
      claim(session, session.of(functionpreview).claimed, id, isOpen(session, row.openId), row.rewards);
      session.push(CMD_PLAYER_FEATURE_PREVIEW_INFO, infoOf(session));
    },
  },
};
