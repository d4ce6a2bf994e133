/*
 * Supplies made-up opening data for three panels that need an argument; the reply sample takes its
 * entityId from the Cache it is given.
 */
import type { Samples } from '#ui/samples';

const frame = { type: 2, icon: '20006', name: '竞技银框', hours: 168, condition: '竞技场每周结算前100名' };
const msg = { num: 1, messageFrom: '星河', messageTo: '', content: '路过，留个脚印' };

export default {
  PlayerZoneAvatarBoxView: () => frame as never,
  PlayerZoneMedalItemWindow: () => ({ name: '星河', level: '5', exp: '1200', num: '7' }),
  PlayerZoneMsgReplyWindow: ({ Cache }) => ({ entityId: Cache.role.entityId!, msg: msg as never }),
} satisfies Samples;
