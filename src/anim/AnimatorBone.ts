import { Quaternion } from 'three/src/math/Quaternion.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import type { Sprite3D } from '#engine/world/scene/Sprite3D';
import type { Transform3D } from '#engine/world/scene/Transform3D';
import type { Animator2 } from './Animator2';
import { FromToRotation } from './FromToRotation';

/** The free end of a bone, in the world. */
interface Particle {
  m_Transform: Transform3D;
  /** Index in the same list; -1 for the top of a chain, which only follows its bone. */
  m_ParentIndex: number;
  m_Damping: number;
  m_Elasticity: number;
  m_Position: Vector3;
  m_PrevPosition: Vector3;
}

const way = new Vector3();
const aim = new Vector3();
const turn = new Quaternion();

/** Hair and capes that swing behind the movement. Each frame of the animation is one step, however long it took. */
export class AnimatorBone {
  /** While off, the clip alone moves the bones. */
  playing = true;
  hasInit = false;
  /** A list for each chain; parents stand before what hangs on them. */
  readonly m_AllParticles: Particle[][] = [];
  m_RootList: readonly string[] = [];
  /** The share of its speed that a particle loses in each step. */
  m_Damping = 0;
  /** The share of the way back to the pose that a particle moves in each step. */
  m_Elasticity = 0;

  SetupParticles(names: readonly string[], damping: number, elasticity: number): void {
    this.m_RootList = names;
    this.m_Damping = damping;
    this.m_Elasticity = elasticity;
  }

  /** Called when the bones are in the clip's pose, in the world. */
  UpdateDynamicBones(animator: Animator2): void {
    if (!this.hasInit) this.UpdateParameters(animator);
    if (!this.playing) return;
    for (const chain of this.m_AllParticles) this.UpdateParticles1(chain);
    for (const chain of this.m_AllParticles) this.UpdateParticles2(chain);
    for (const chain of this.m_AllParticles) this.ApplyParticlesToTransforms(chain);
  }

  private UpdateParameters({ skeleton }: Animator2): void {
    this.hasInit = true;
    for (const name of this.m_RootList) {
      const root = skeleton?.getBoneByName(name);
      if (!root) continue;
      const chain: Particle[] = [];
      this.AppendParticles(root, chain, -1);
      this.m_AllParticles.push(chain);
    }
  }
  private AppendParticles(bone: Sprite3D, chain: Particle[], m_ParentIndex: number): void {
    const { transform: m_Transform } = bone;
    const { m_Damping, m_Elasticity } = this;
    const m_Position = m_Transform.position.clone();
    const m_PrevPosition = m_Position.clone();
    const index = chain.push({ m_Transform, m_ParentIndex, m_Damping, m_Elasticity, m_Position, m_PrevPosition }) - 1;
    for (let i = 0; i < bone.numChildren; i++) this.AppendParticles(bone.getChildAt(i)!, chain, index);
  }

  /** Moves the particles on by their own speed. */
  private UpdateParticles1(chain: readonly Particle[]): void {
    for (const { m_ParentIndex, m_Transform, m_Damping, m_Position, m_PrevPosition } of chain) {
      way.subVectors(m_Position, m_PrevPosition);
      m_PrevPosition.copy(m_Position);
      if (m_ParentIndex < 0) m_Position.copy(m_Transform.position);
      else m_Position.addScaledVector(way, 1 - m_Damping);
    }
  }

  /** Pulls the particles towards the pose, and keeps their distance from their parents. */
  private UpdateParticles2(chain: readonly Particle[]): void {
    for (const { m_ParentIndex, m_Transform, m_Elasticity, m_Position } of chain) {
      const parent = chain[m_ParentIndex];
      if (!parent) continue;
      way.subVectors(m_Transform.position, parent.m_Transform.position);
      const length = way.length();
      m_Position.lerp(way.add(parent.m_Position), m_Elasticity);
      way.subVectors(m_Position, parent.m_Position);
      if (way.lengthSq()) m_Position.copy(parent.m_Position).addScaledVector(way.normalize(), length);
    }
  }

  /** Turns each parent bone until its end is where the particle is. */
  private ApplyParticlesToTransforms(chain: readonly Particle[]): void {
    for (const { m_ParentIndex, m_Transform, m_Position } of chain) {
      const parent = chain[m_ParentIndex];
      if (!parent) continue;
      const { m_Transform: above } = parent;
      way.subVectors(m_Transform.position, above.position);
      aim.subVectors(m_Position, parent.m_Position);
      above.rotation = FromToRotation(way, aim, turn).multiply(above.rotation).normalize();
    }
  }
}
