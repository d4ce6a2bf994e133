/*
 * Lets someone fly the camera with mouse and keys while the right button is held. Window listeners
 * merely collect pressed keys and dragged distance; onUpdate() turns them into movement once a
 * frame, scaled by the time since the last one. Pressing and releasing the button also raises
 * TouchMoveCamera, so that other code can tell who moves the camera.
 */
import { Euler } from 'three/src/math/Euler.js';
import { Quaternion } from 'three/src/math/Quaternion.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { timer } from '#engine/stage/Timer';
import { Script3D } from '#engine/world/scene/Script3D';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.TouchMoveCamera]: [isHeld: boolean];
  }
}

/**
 * Radians for a pixel and a millisecond: a drag of 100 pixels in a frame of 16 ms turns the camera
 * by 0.096.
 */
const TURN = 0.00006;
const MOVE = 0.01;
/**
 * In radians, a little less than a right angle (about 1.571), where looking straight up or down
 * would make sideways turns and roll the same.
 */
const STEEPEST = 1.5;
const RIGHT_BUTTON = 2;
/** Ways by the keys that lead there; the last two go straight up and down. */
const KEYS: Record<string, [number, number, number]> = {
  KeyW: [0, 0, -1],
  KeyS: [0, 0, 1],
  KeyA: [-1, 0, 0],
  KeyD: [1, 0, 0],
  KeyQ: [0, 1, 0],
  KeyE: [0, -1, 0],
};

/** A free camera for those who build maps: hold the right mouse button, drag, and walk with the keys. */
export class CameraMoveScript extends Script3D {
  private readonly listening = new AbortController();
  private readonly keys = new Set<string>();
  /**
   * With the order YXZ, y turns around the upright axis and x tilts, so dragging doesn't roll the
   * horizon.
   */
  private readonly turn = new Euler(0, 0, 0, 'YXZ');
  private isHeld = false;
  private dragX = 0;
  private dragY = 0;

  override onAwake(): void {
    // One signal for all listeners, so that a single abort() in onDestroy() removes them.
    const { signal } = this.listening;
    const listen = <K extends keyof WindowEventMap>(type: K, run: (event: WindowEventMap[K]) => void): void =>
      addEventListener(type, run, { signal });
    listen('keydown', ({ code }) => this.keys.add(code));
    listen('keyup', ({ code }) => this.keys.delete(code));
    listen('pointerdown', ({ button }) => button === RIGHT_BUTTON && this.hold(true));
    listen('pointerup', ({ button }) => button === RIGHT_BUTTON && this.hold(false));
    listen('pointermove', ({ movementX, movementY }) => {
      this.dragX += movementX;
      this.dragY += movementY;
    });
  }
  private hold(isHeld: boolean): void {
    // Other code may have turned the camera since the last hold; starting from its present
    // rotation avoids a jump.
    if (isHeld) this.turn.setFromQuaternion(this.owner.transform.localRotation);
    this.isHeld = isHeld;
    Dispatcher.raise(LocalEventName.TouchMoveCamera, isHeld);
  }

  override onUpdate(): void {
    const { dragX, dragY } = this;
    // Emptied even when the button is up, or the first held frame would turn by all movements made
    // before it.
    this.dragX = 0;
    this.dragY = 0;
    if (!this.isHeld) return;
    const { transform } = this.owner;
    const time = timer.delta;
    for (const code of this.keys) {
      const way = KEYS[code];
      // Up and down keys pass false as the last argument, the walking keys true.
      if (way) transform.translate(new Vector3(...way).multiplyScalar(MOVE * time), way[1] === 0);
    }
    this.turn.y -= dragX * TURN * time;
    this.turn.x -= dragY * TURN * time;
    if (Math.abs(this.turn.x) < STEEPEST) transform.localRotation = new Quaternion().setFromEuler(this.turn);
  }
  override onDestroy(): void {
    this.listening.abort();
  }
}
