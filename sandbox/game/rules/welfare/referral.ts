import { type ReferralRewardRow, referralRewardTable } from '#core/tables/t_referral_reward';
import { CMD_ACTIVE_REFERRAL_CODE, SReferralReward } from '#protocol/welfare';
import { POWER } from '#rules/welfare/referral';
import { type Family, Refusal, tell } from '../../family';
import { give } from '../../goods/bag';
import { heroes } from '../../people/heroes';
import { neighboursOf } from '../../people/neighbours';
import { miniOf } from '../../people/people';
import { vipOf } from '../../people/player';
import type { Session } from '../../Session';
import { DAY } from '../../time/calendar';
import type { World } from '../../World';

interface State {
  /** The player whose code was entered; 0 for none. */
  referrer: number;
  recruits: number[];
  /** The player has looked at his code, so that neighbours may come with it. */
  isShared: boolean;
  /** Claims by reward. */
  got: Record<number, number>;
  /** What the page last heard about the recruits. */
  told: string;
}
/** So many neighbours come by a player's code. */
const NEIGHBOURS = 3;
const BASE = 36;
/** Spreads the codes, so that nobody finds others by counting up. */
const SPREAD = 48_271;
const SPACE = 2_147_483_647;

const codeOf = (id: number): string => ((id * SPREAD) % SPACE).toString(BASE).toUpperCase().padStart(6, '0');
const ownerOf = (world: World, code: string): Session | undefined => {
  const found = world.players.everyone.find(({ id }) => codeOf(id) === code.trim().toUpperCase());
  return found && world.session(found.id);
};

/** How many recruits have reached what a reward asks for; it can be claimed once for each. */
function reached(session: Session, { kind, threshold, count }: ReferralRewardRow): number {
  const grown = session.of(referral).recruits.filter((id) => {
    const recruit = session.world.session(id);
    return (kind === POWER ? heroes.power(recruit) : vipOf(recruit)) >= threshold;
  });
  return Math.min(count, grown.length);
}
function infoOf(session: Session): SReferralReward {
  const { got } = session.of(referral);
  const info = new SReferralReward();
  for (const row of referralRewardTable.all()) {
    info.totalGet[row.id] = got[row.id] ?? 0;
    // a recruit's power may have fallen since
    info.avail[row.id] = Math.max(0, reached(session, row) - info.totalGet[row.id]!);
  }
  session.of(referral).told = JSON.stringify(info.avail);
  return info;
}
const tellRewards = (session: Session): void => session.push(CMD_ACTIVE_REFERRAL_CODE, infoOf(session));
function recruit(referrer: Session, recruited: Session): void {
  recruited.of(referral).referrer = referrer.player.id;
  referrer.of(referral).recruits.push(recruited.player.id);
  tellRewards(referrer);
}

/** Players who invite friends are rewarded when those reach certain levels. */
export const referral: Family<State> = {
  name: 'referral',
  start: () => ({ referrer: 0, recruits: [], isShared: false, got: {}, told: '' }),
  data: [tell(CMD_ACTIVE_REFERRAL_CODE, infoOf)],
  day(session) {
    const { recruits, isShared } = session.of(referral);
    const comes = isShared && recruits.length < NEIGHBOURS;
    const next =
      comes && neighboursOf(session.world, session.player.server).find((each) => !each.of(referral).referrer);
    if (next) recruit(session, next);
    else tellRewards(session);
  },
  /** Recruits may have grown since the last look. */
  after(session) {
    const { referrer } = session.of(referral);
    const owner = referrer ? session.world.session(referrer) : undefined;
    if (!owner?.isOnline) return;
    const before = owner.of(referral).told;
    const info = infoOf(owner);
    if (owner.of(referral).told !== before) owner.push(CMD_ACTIVE_REFERRAL_CODE, info);
  },
  calls: {
    'RPC_Referral_Proxy.async_getReferralCode': (session) => {
      session.of(referral).isShared = true;
      return [codeOf(session.player.id)];
    },
    'RPC_Referral_Proxy.async_inputReferrer': (session, code) => {
      // the page sends what stands in the field with each name that it tries
      if (!code) return;
      const { referrer } = session.of(referral);
      const owner = ownerOf(session.world, code);
      if (!owner || owner === session) throw new Refusal('PlayerNotExist');
      if (owner.player.id === referrer) return;
      if (referrer || session.now - session.player.created > DAY) throw new Refusal('BadParameter');
      recruit(owner, session);
    },
    'RPC_Referral_Proxy.async_getReferralRewards': (session, rewardId) => {
      const row = referralRewardTable.all().find(({ id }) => id === rewardId);
      if (!row) throw new Refusal('RowMissing');
      const { got } = session.of(referral);
      const claimed = got[rewardId] ?? 0;
      if (reached(session, row) <= claimed) throw new Refusal('ConditionNotMet');
      give(session, row.rewards);
      got[rewardId] = claimed + 1;
      tellRewards(session);
    },
    'RPC_Referral_Proxy.async_getReferralFriends': (session) => [
      session.of(referral).recruits.map((id) => miniOf(session.world.session(id))),
    ],
  },
};
