import { BaseRender } from '#engine/world/BaseRender';
import type { RenderContext } from '#engine/world/RenderContext';
import { Shader3D } from '#engine/world/Shader3D';
import { type Component, type Entry, EntryPool, hold, letGo } from './EntryPool';
import { limits } from './limits';
import type { ParticleBatchRenderElement } from './ParticleBatchRenderElement';
import { PACKINGS } from './packings';
import type { ShurikenParticleSystem2 } from './ShurikenParticleSystem2';

/** What a batch holds for one module of a system. */
export interface ModuleRecord {
  entries: Entry[];
  tag: string;
}

const MODULES = 5;

/** Clocks, places and modules of the systems in a batch, as arrays for the particle programs. */
export class ParticleBatchRender extends BaseRender {
  private readonly times = this.array('u_CurrentTime', limits.systems);
  private readonly places = this.array('u_WorldPosition', limits.systems * 3);
  private readonly turns = this.array('u_WorldRotation', limits.systems * 4);
  private readonly positionScales = this.array('u_PositionScale', limits.systems * 3);
  private readonly sizeScales = this.array('u_SizeScale', limits.systems * 3);
  private readonly opens = this.array('u_opens', limits.systems * MODULES * 2);
  readonly colorMap = new EntryPool(this.array('u_ColorGradient', limits.types * 48), 16);
  readonly gradientMap = new EntryPool(this.array('u_gradients', limits.types * 104), 8);
  readonly constMap = new EntryPool(this.array('u_consts', limits.types * 12), 3);
  readonly datainfoMap = new EntryPool(this.array('u_dataInfo', limits.types * 20), 4);

  constructor() {
    super(null);
  }
  private array(name: string, length: number): Float32Array {
    const values = new Float32Array(length);
    this._shaderValues.setBuffer(Shader3D.propertyNameToID(name), values);
    return values;
  }

  override _renderUpdate(context: RenderContext): void {
    for (const system of (context.renderElement as ParticleBatchRenderElement).members) this.readSystem(system);
    for (const pool of [this.colorMap, this.constMap, this.gradientMap, this.datainfoMap]) pool.write();
    this._shaderValues.version++; // the arrays change in place
  }

  private readSystem(system: ShurikenParticleSystem2): void {
    const { index } = system;
    const { transform } = system.owner;
    this.updateOpens(system);
    this.times[index] = system._currentTime;
    transform.position.toArray(this.places, index * 3);
    transform.rotation.toArray(this.turns, index * 4);
    const scale = system.scaleMode === 1 ? transform.localScale : transform.getWorldLossyScale();
    scale.toArray(this.positionScales, index * 3);
    if (system.scaleMode === 2) this.sizeScales.fill(1, index * 3, index * 3 + 3);
    else scale.toArray(this.sizeScales, index * 3);
  }

  /** Tells the programs which modules a system uses; only those that changed are read anew. */
  updateOpens(system: ShurikenParticleSystem2): void {
    PACKINGS.forEach(({ record, code, pack }, module) => {
      const at = (system.index * MODULES + module) * 2;
      const kind = code(system);
      this.opens[at] = kind;
      if (kind < 0) ParticleBatchRender.release(system, record);
      else if (system.changed.delete(record) || !system.records[record]) {
        this.opens[at + 1] = this.bind(system, record, pack(this, system));
      }
    });
  }

  /** Keeps what a module needs from being overwritten, and returns the slot by which the programs find it. */
  private bind(system: ShurikenParticleSystem2, record: string, entries: Entry[]): number {
    ParticleBatchRender.release(system, record);
    const tag = `${record}${system.objId}`;
    for (const entry of entries) hold(entry, tag);
    system.records[record] = { entries, tag };
    return entries[0]!.index;
  }
  static release(system: ShurikenParticleSystem2, record: string): void {
    const { entries = [], tag = '' } = system.records[record] ?? {};
    for (const entry of entries) letGo(entry, tag);
    system.records[record] = undefined;
  }

  describe(...components: Component[]): Entry {
    return this.datainfoMap.take(components);
  }
  /** Two descriptions; the fourth number of the first leads to the second. */
  describeTwice(first: Component[], second: Component[]): Entry[] {
    const next = this.describe(...second);
    return [this.describe(...first, next.index), next];
  }
}
