/*
 * Adds a ship's model to the 3D host at the anchor and turns it to its first angle, unless the
 * host gives back null.
 */
import { URLManager } from '#core/screens/URLManager';
import type { GObject } from '#engine/interface/GObject';
import type { ObjectBase } from '#scene/models/ObjectBase';
import type { UI3DHost } from '#ui/hooks/host3d';

/** Degrees by which a ship is turned at first. */
const FACING = -140;

export function showShip(host: UI3DHost, model: string, anchor: GObject): void {
  const ship = host.addModel3d(URLManager.getZhanJian3dUrl(model), anchor) as ObjectBase | null;
  if (ship) ship.transform.localRotationEulerY = FACING;
}
