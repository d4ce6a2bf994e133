import { Vector3 } from 'three/src/math/Vector3.js';
import { AIUtils } from '#scene/ai/AIUtils';
import { MoveAI } from '#scene/ai/MoveAI';
import type { HeadObject } from '#scene/fighters/HeadObject';
import { G } from '#scene/G';

/** Metres from which somebody is struck, and between two fighters who both want to be seen. */
const REACH = 2.2;
const BOSS_REACH = 3.3;
const ROOM = 1.9;
/** How much of the sphere around a boss his body fills: limbs swing out. */
const BODY = 0.66;
/** Ways around the one who is struck, from the side of the attacker on. */
const WAYS = [0.65, -0.65, 1.2, -1.2, 1.75, -1.75, 0];
/** Metres to the right or left, as the camera sees it, within which one of both hides the other. */
const HIDES = 1.3;
/** Metres from the middle to the side of what a phone shows. */
const EDGE = 2.8;
/** Whoever is further from the cell of the attacker is struck from there. */
const FAR = 5;
/** The camera looks along the field, so what stands behind somebody seems to be nearer. */
const DEPTH = 0.6;

/** Where somebody stands, or will stand in a moment. */
const postOf = ({ curAI, transform }: HeadObject): Vector3 =>
  curAI instanceof MoveAI ? curAI.end : transform.localPosition;

/** Whoever comes closer is buried under a broad boss. */
const reachOf = (one: HeadObject): number => (one.isBoss ? Math.max(BOSS_REACH, one.reach * BODY) : REACH);

/**
 * The place from which an attacker strikes: around the foe, where nobody else stands. Several who come to one cell
 * would stand inside each other.
 */
export function besideFoe(one: HeadObject, foe: HeadObject, all: readonly HeadObject[], cell: Vector3): Vector3 {
  const middle = postOf(foe);
  if (AIUtils.isMoveX || !foe.isStanding || middle.distanceTo(cell) > FAR) return cell;
  const others = all
    .filter((each) => each !== one && each !== foe && each.isStanding)
    .map((each) => ({ post: postOf(each), room: each.isBoss ? reachOf(each) * DEPTH : ROOM }));
  const reach = Math.max(reachOf(one), reachOf(foe));
  const side = Math.sign(cell.z - middle.z) || 1;
  const { right } = G.sceneManager.gameScene.poses;
  let best = { place: cell, cost: Infinity };
  for (const way of WAYS) {
    const place = new Vector3(Math.sin(way) * reach, 0, Math.cos(way) * reach * side).add(middle);
    const crowd = others.reduce((sum, { post: { x, z }, room }) => {
      return sum + Math.max(0, room - Math.hypot(x - place.x, (z - place.z) * DEPTH)) ** 2;
    }, 0);
    const aside = Math.max(0, Math.abs(place.x) - EDGE);
    const hidden = Math.max(0, HIDES - Math.abs(place.clone().sub(middle).dot(right)));
    const cost = crowd * 10 + aside * 6 + hidden + place.distanceTo(one.transform.localPosition) * 0.2;
    if (cost < best.cost) best = { place, cost };
  }
  return best.place;
}
