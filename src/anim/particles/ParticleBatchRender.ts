import type { Quaternion } from 'three/src/math/Quaternion.js';
import type { Vector3 } from 'three/src/math/Vector3.js';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import { BaseRender } from '#engine/world/scene/BaseRender';
import type { RenderContext } from '#engine/world/scene/RenderContext';
import { NewParticlePackage } from '#render/NewParticlePackage';
import { addReference, type Component, type Entry, EntryPool, removeReference } from './EntryPool';
import type { ParticleBatchRenderElement } from './ParticleBatchRenderElement';
import { OFF, PACKINGS, type Packing } from './packings';
import type { ShurikenParticleSystem2 } from './ShurikenParticleSystem2';

/** What a batch holds for one module of a system. */
export interface ModuleRecord {
  entries: readonly Entry[];
  /** Who holds it. */
  optType: string;
}

const KEYS = 4;

/** Clocks, places and modules of the systems in a batch, as arrays for the particle programs. */
export class ParticleBatchRender extends BaseRender {
  /** Templates and systems of a batch; the particle programs count their arrays by the same numbers. */
  static get c_MaxCount(): number {
    return NewParticlePackage.maxTypeParticle;
  }
  static get c_MaxCount1(): number {
    return NewParticlePackage.maxParticleNum;
  }
  /** Modules of all systems. */
  static get c_MaxCount2(): number {
    return ParticleBatchRender.c_MaxCount1 * PACKINGS.length;
  }
  /** Triples, descriptions, and keys of colour curves and of number curves. */
  static get c_MaxCount4(): number {
    return ParticleBatchRender.c_MaxCount * 4;
  }
  static get c_MaxCount5(): number {
    return ParticleBatchRender.c_MaxCount * 5;
  }
  static get c_MaxCount6(): number {
    return ParticleBatchRender.c_MaxCount * KEYS * 3;
  }
  static get c_MaxCount10(): number {
    return ParticleBatchRender.c_MaxCount * KEYS * 13;
  }

  readonly curTimes = this.array('u_CurrentTime', ParticleBatchRender.c_MaxCount1);
  readonly worldposition = this.array('u_WorldPosition', ParticleBatchRender.c_MaxCount1 * 3);
  readonly worldrotation = this.array('u_WorldRotation', ParticleBatchRender.c_MaxCount1 * 4);
  readonly positionscale = this.array('u_PositionScale', ParticleBatchRender.c_MaxCount1 * 3);
  readonly sizescale = this.array('u_SizeScale', ParticleBatchRender.c_MaxCount1 * 3);
  readonly opens = this.array('u_opens', ParticleBatchRender.c_MaxCount2 * 2);
  readonly colorMap = new EntryPool(this.array('u_ColorGradient', ParticleBatchRender.c_MaxCount6 * 4), KEYS * 4);
  readonly gradientMap = new EntryPool(this.array('u_gradients', ParticleBatchRender.c_MaxCount10 * 2), KEYS * 2);
  readonly constMap = new EntryPool(this.array('u_consts', ParticleBatchRender.c_MaxCount4 * 3), 3);
  readonly datainfoMap = new EntryPool(this.array('u_dataInfo', ParticleBatchRender.c_MaxCount5 * 4), 4);
  /** Which modules of each system were on when they were last looked at. */
  private readonly on: number[] = [];
  private readonly pools = [this.colorMap, this.constMap, this.gradientMap, this.datainfoMap];

  constructor() {
    super(null);
  }
  private array(name: string, length: number): Float32Array {
    const values = new Float32Array(length);
    this._shaderValues.set(Shader3D.propertyNameToID(name), values);
    return values;
  }

  override _renderUpdate(context: RenderContext): void {
    for (const system of (context.renderElement as ParticleBatchRenderElement).geometryList) {
      system?.owner.particleRenderer._renderUpdate();
    }
    for (const pool of this.pools) pool.writeMap();
    this._shaderValues.version++; // the arrays change in place
  }

  curTimesFun({ index, _currentTime }: ShurikenParticleSystem2): void {
    this.curTimes[index] = _currentTime;
  }
  worldPositionRotationFun({ index }: ShurikenParticleSystem2, position: Vector3, rotation: Quaternion): void {
    position.toArray(this.worldposition, index * 3);
    rotation.toArray(this.worldrotation, index * 4);
  }
  positionscaleSizescaleFun({ index }: ShurikenParticleSystem2, position: Vector3, size: Vector3): void {
    position.toArray(this.positionscale, index * 3);
    size.toArray(this.sizescale, index * 3);
  }

  /** Tells the programs which modules a system uses; only those that changed are read anew. */
  updateOpens(system: ShurikenParticleSystem2): void {
    const on = system._modulesOn;
    if (!system._openChanged && on === this.on[system.index]) return;
    system._openChanged = false;
    this.on[system.index] = on;
    for (let module = 0; module < PACKINGS.length; module++) {
      const packing = PACKINGS[module]!;
      const { record, flag, code } = packing;
      const at = (system.index * PACKINGS.length + module) * 2;
      const kind = code(system);
      if (kind === OFF) {
        ParticleBatchRender.removeDataObj(system, record);
        system[flag] = true; // switched on again, it is a new one
      } else if (system[flag]) {
        system[flag] = false;
        this.pack(packing, system);
      }
      const held = system[record];
      this.opens[at] = held ? kind : OFF;
      if (held) this.opens[at + 1] = held.entries[0]!.index;
    }
  }

  /** Reserves what a module needs. Without room the module stays off. */
  private pack({ record, pack }: Packing, system: ShurikenParticleSystem2): void {
    ParticleBatchRender.removeDataObj(system, record);
    try {
      const entries = pack(this, system);
      const optType = `${record}${system.objId}`;
      for (const entry of entries) addReference(entry, optType);
      system[record] = { entries, optType };
    } catch (error) {
      for (const pool of this.pools) pool.dropUnheld();
      console.warn(`particles of ${system.owner.name} do without ${record}:`, error);
    }
  }

  static removeDataObj(system: ShurikenParticleSystem2, record: Packing['record']): void {
    const held = system[record];
    if (!held) return;
    for (const entry of held.entries) removeReference(entry, held.optType);
    system[record] = undefined;
  }
  /** Frees everything of a system that leaves the batch, and switches its modules off. */
  releaseAll(system: ShurikenParticleSystem2): void {
    PACKINGS.forEach(({ record, flag }, module) => {
      ParticleBatchRender.removeDataObj(system, record);
      system[flag] = true;
      this.opens[(system.index * PACKINGS.length + module) * 2] = OFF;
    });
    system._openChanged = true;
  }

  getDataInfoIndex(...components: Component[]): Entry {
    return this.datainfoMap.getInfoIndex(components);
  }
  /** Two descriptions; the fourth number of the first leads to the second. */
  getDoubleDataInfoIndex(first: Component[], second: Component[]): Entry[] {
    const next = this.getDataInfoIndex(...second);
    return [this.getDataInfoIndex(...first, next.index), next];
  }
}
