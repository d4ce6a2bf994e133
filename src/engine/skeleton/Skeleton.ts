import { Container, Mesh, type Texture } from 'pixi.js';
import { EventDispatcher } from '../stage/EventDispatcher';
import { timer } from '../stage/Timer';
import type { AnimationData, SkeletonFile, SlotData } from './format';
import { switchedAt, valueAt } from './keys';
import { PartShape } from './PartShape';
import { Pose } from './Pose';

/** A figure that wasn't drawn for longer, in milliseconds, goes on from where it was. */
const LONGEST_STEP = 200;

interface Slot {
  data: SlotData;
  mesh?: Mesh;
  shapes: Map<string, PartShape>;
}

/**
 * A moving 2D figure. It only moves while it is drawn, so one off the stage costs nothing. Its `events` are `end`,
 * after an animation that doesn't loop, and those named in its animations.
 */
export class Skeleton extends Container {
  readonly events = new EventDispatcher();
  /** How fast it plays; 1 as designed, 0 stands still. */
  speed = 1;
  playing = false;
  /** Where the head is at rest, above the ground; 0 without one. */
  readonly headHeight: number;
  private readonly pose: Pose;
  private readonly slots: Slot[];
  private animation?: AnimationData;
  private loops = true;
  private time = 0;
  private lastTick = timer.now;
  private reached: string[] = [];

  constructor(
    readonly file: SkeletonFile,
    private sheet: Texture,
  ) {
    super();
    this.pose = new Pose(file.bones);
    this.slots = file.slots.map((data) => ({ data, shapes: new Map() }));
    this.onRender = () => this.tick();
    this.show();
    this.headHeight = this.pose.heightOf('head');
  }

  get animationNames(): string[] {
    return Object.keys(this.file.animations);
  }

  /** Starts an animation from its beginning, by name or by its place in the file. */
  play(animation: string | number = 0, loops = true): this {
    const name = typeof animation === 'number' ? this.animationNames[animation] : animation;
    const found = this.file.animations[name ?? ''];
    if (!found) throw new Error(`no animation ${animation}`);
    this.animation = found;
    this.loops = loops;
    this.time = 0;
    this.playing = true;
    this.lastTick = timer.now;
    this.raise(found, -1, 0);
    this.show();
    return this;
  }

  get texture(): Texture {
    return this.sheet;
  }
  /** The same parts from another sheet, such as its grey twin. */
  set texture(sheet: Texture) {
    this.sheet = sheet;
    for (const { mesh } of this.slots) if (mesh) mesh.texture = sheet;
  }

  advance(milliseconds: number): void {
    const { animation } = this;
    if (!this.playing || !animation || milliseconds <= 0) return;
    const { duration } = animation;
    const before = this.time;
    const to = before + milliseconds * this.speed;
    if (to < duration) {
      this.time = to;
      this.raise(animation, before, to);
    } else {
      this.raise(animation, before, duration);
      // after a long pause missed loops are skipped
      this.time = this.loops && duration > 0 ? to % duration : duration;
      if (this.loops) this.raise(animation, -1, this.time);
      else {
        this.playing = false;
        this.tell('end');
      }
    }
    this.show();
  }

  override destroy(): void {
    timer.clearAll(this);
    this.events.offAll();
    for (const { shapes } of this.slots) for (const shape of shapes.values()) shape.geometry.destroy();
    super.destroy({ children: true });
  }

  private tick(): void {
    const passed = timer.now - this.lastTick;
    this.lastTick = timer.now;
    if (passed < LONGEST_STEP) this.advance(passed);
  }

  private raise({ events = [] }: AnimationData, after: number, until: number): void {
    for (const [time, name] of events) if (time > after && time <= until) this.tell(name);
  }
  /** Raises an event after drawing: listeners may destroy the figure. */
  private tell(event: string): void {
    this.reached.push(event);
    timer.callLater(this, this.tellAll);
  }
  private tellAll(): void {
    for (const event of this.reached.splice(0)) this.events.event(event, this);
  }

  private show(): void {
    const { animation, time, pose } = this;
    pose.take(animation, time);
    for (const slot of this.slots) {
      const { data } = slot;
      const moves = animation?.slots?.[data.name];
      const switched = moves?.part && switchedAt(moves.part, time);
      const part = switched === undefined ? data.part : switched;
      const alpha = moves?.alpha ? valueAt(moves.alpha, time) : (data.alpha ?? 1);
      if (part && alpha > 0) this.draw(slot, part, alpha);
      else if (slot.mesh) slot.mesh.visible = false;
    }
  }

  private draw(slot: Slot, part: string, alpha: number): void {
    const shape = slot.shapes.get(part) ?? this.shapeOf(slot, part);
    shape.follow(this.pose);
    slot.mesh ??= this.meshOf(slot, shape);
    slot.mesh.geometry = shape.geometry;
    slot.mesh.alpha = alpha;
    slot.mesh.visible = true;
  }

  private shapeOf({ data, shapes }: Slot, name: string): PartShape {
    const part = this.file.parts[name];
    if (!part) throw new Error(`slot ${data.name}: no part ${name}`);
    const shape = new PartShape(part, data.bone, this.pose, this.sheet.frame, this.file.scale ?? 1);
    shapes.set(name, shape);
    return shape;
  }

  /** Creates a slot's mesh when it first shows something, in its place between the others. */
  private meshOf(slot: Slot, { geometry }: PartShape): Mesh {
    const mesh = new Mesh({ geometry, texture: this.sheet });
    if (slot.data.glows) mesh.blendMode = 'add';
    const below = this.slots.slice(0, this.slots.indexOf(slot)).filter((each) => each.mesh);
    return this.addChildAt(mesh, below.length);
  }
}
