import { Vector3 } from 'three/src/math/Vector3.js';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import type { Camera } from '#engine/world/scene/Camera';
import type { HeadObject } from '#scene/fighters/HeadObject';

const USUAL_SHAPE = 1280 / 720;
/** Extra room at the sides for wings and weapons. */
const ROOM = 1.12;
/** The camera never closes in further than to this share of its usual view. */
const CLOSEST = 0.5;
/** Shares of half the screen within which fighters stay: bars lie above them, cards below. */
const ASIDE = 0.74;
const UPRIGHT = 0.56;
/** Share of the way that the lens goes in a second. */
const PACE = 1.2;
/** Heavy blows zoom in by this share for a moment. */
const PUNCH = 0.045;
const PUNCH_PAUSE = 500;

const point = new Vector3();

/** Sets the field of view: the whole field, or during a fight only as much as the remaining fighters need. */
export class CameraLens {
  private angle = 60;
  /** How much is seen of the whole field, in height and width. */
  share = 1;
  private punched = 0;

  constructor(private readonly camera: Camera) {
    stage.on('resize', this, this.fit);
  }

  /** The view of a map, in degrees on a screen of 720 by 1280. */
  set fieldOfView(angle: number) {
    this.angle = angle;
    this.open();
  }

  /** Zooms in slowly on the fighters, and out when one would be cut off. Without fighters the whole field is shown. */
  follow(fighters: readonly HeadObject[]): void {
    const needed = fighters.map((fighter) => this.shareFor(fighter));
    const wanted = needed.length ? Math.min(1, Math.max(CLOSEST, ...needed)) : 1;
    if (Math.abs(wanted - this.share) < 0.002) return;
    this.share += (wanted - this.share) * Math.min(1, (timer.delta / 1000) * PACE);
    this.fit();
  }
  punch(): void {
    if (timer.now - this.punched < PUNCH_PAUSE) return;
    this.punched = timer.now;
    this.share *= 1 - PUNCH;
    this.fit();
  }
  private shareFor(fighter: HeadObject): number {
    point.copy(fighter.transform.position);
    point.y += fighter.headHeight / 2;
    const { x, y } = this.camera.worldToNormalizedViewportPoint(point, point);
    const aside = Math.abs(x - 0.5) * (stage.isOpen ? stage.reach : 1);
    return 2 * this.share * Math.max(aside / ASIDE, Math.abs(y - 0.5) / UPRIGHT);
  }

  /** Zooms out at once, for the beginning of a march. */
  open(): void {
    this.share = 1;
    this.fit();
  }

  /**
   * Half the height that is visible at a distance of one metre. Taller screens get a wider view, so that nobody at the
   * side is cut off.
   */
  private get whole(): number {
    const taller = Math.max(1, stage.height / stage.width / USUAL_SHAPE);
    return Math.tan((this.angle * Math.PI) / 360) * taller * ROOM;
  }
  private fit(): void {
    this.camera.fieldOfView = (Math.atan(this.whole * this.share) * 360) / Math.PI;
  }
}
