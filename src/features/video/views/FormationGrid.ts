import type { VideoRole } from '#battle/replays/VideoRecordInfo';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { Identity } from '#net/Identity';
import type { VedioFormationGrid as Fields } from '#ui/fields/Video';
import { BaseComponent } from '#ui/parts/BaseComponent';

const HIDDEN = 3;

/** A line-up of five as it stood in a recorded fight; a press on a hero tells more. */
export class VedioFormationGrid extends BaseComponent<Fields> {
  private get items(): Fields['item_1'][] {
    const { item_1, item_2, item_3, item_4, item_5 } = this.view;
    return [item_1, item_2, item_3, item_4, item_5];
  }
  override initOptUI(): void {
    for (const item of this.items) item.onClick(this, () => showHero(item.role as VideoRole | undefined));
  }
  /** By position, from 1. */
  set roles(roles: Record<number, VideoRole> | undefined) {
    for (const [i, item] of this.items.entries()) {
      const role = roles?.[i + 1];
      item.visible = !!role;
      if (role) item.role = role;
    }
  }
}
export class FightRecordGridItem extends VedioFormationGrid {}

function showHero(role?: VideoRole): void {
  if (!role?.entityId.id) return;
  const { type, proxy, server, id } = role.entityId;
  if (type === HIDDEN) notices.roll(Lang.get('神秘人太高冷，不给查看'));
  else Dispatcher.raise(LocalEventName.CommonViewHero, new Identity(type, proxy, server, id), role.roleId);
}
