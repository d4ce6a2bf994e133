/*
 * Draws the five places of a recorded line-up and opens a hero's details on a press. Setting roles
 * fills or hides the places; the click handlers are bound once and read the role when pressed, so
 * they follow later changes.
 */
import type { VideoRole } from '#battle/replays/VideoRecordInfo';
import type { VedioFormationGrid as Fields } from '#ui/fields/Video';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { viewHero } from '#widgets/cells/viewHero';

/** The line-up of a recorded fight; a press on a hero shows details. */
export class VedioFormationGrid extends BaseComponent<Fields> {
  private get items(): Fields['item_1'][] {
    const { item_1, item_2, item_3, item_4, item_5 } = this.view;
    return [item_1, item_2, item_3, item_4, item_5];
  }
  override initOptUI(): void {
    for (const item of this.items) item.onClick(this, () => showHero(item.role as VideoRole | undefined));
  }
  /** The heroes by position, from 1. */
  set roles(roles: Record<number, VideoRole> | undefined) {
    // Place i shows position i + 1, so item_1 takes roles[1]. With undefined roles all five places
    // are hidden.
    for (const [i, item] of this.items.entries()) {
      const role = roles?.[i + 1];
      item.visible = !!role;
      if (role) item.role = role;
    }
  }
}
export class FightRecordGridItem extends VedioFormationGrid {}

function showHero(role?: VideoRole): void {
  // A role without an entity id has no details to open, so the press is ignored.
  if (role?.entityId.id) viewHero(role.entityId, role.roleId);
}
