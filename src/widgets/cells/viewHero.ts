import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { EntityKind } from '#core/values/EntityKind';
import { EntityUtils } from '#core/values/EntityUtils';
import type { Identity } from '#net/Identity';

const HIDDEN = 3;
/** Others are monsters, who belong to nobody. */
const KNOWN: readonly number[] = [EntityKind.Player, EntityKind.Mirror];

type Owner = Pick<Identity, 'type' | 'proxy' | 'server' | 'id'>;

/** Opens a hero of somebody in a list. Rankings hide who some players are, and list copies of others. */
export function viewHero({ type, proxy, server, id }: Owner, roleId: number): void {
  if (type === HIDDEN) notices.roll(Lang.get('神秘人太高冷，不给查看'));
  else if (!KNOWN.includes(type)) notices.roll(Lang.get('该英雄来自异域，无法查看'));
  else if (roleId)
    Dispatcher.raise(
      LocalEventName.CommonViewHero,
      EntityUtils.createEntityId2(id, EntityKind.Player, server, proxy),
      roleId,
    );
}
