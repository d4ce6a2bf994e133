import { dressShowTable } from '#core/tables/t_dress_show';
import { record } from '#net/records';
import { SSingleMessageData } from '#protocol/game';
import type { Samples } from '#ui/samples';

const FRAME = 20006;
const msg = record(SSingleMessageData, { num: 1, messageFrom: '星河', content: '路过，留个脚印' });

export default {
  PlayerZoneAvatarBoxView: () => dressShowTable.get(FRAME)!,
  PlayerZoneMedalItemWindow: () => ({ name: '星河', level: '5', exp: '1200', num: '7' }),
  PlayerZoneMsgReplyWindow: ({ Cache }) => ({ entityId: Cache.role.entityId!, msg }),
  PlayerZoneCareerWindow: () => null,
  PlayerZoneMsgWindow: () => null,
} satisfies Samples;
