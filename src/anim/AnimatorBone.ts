import { Quaternion } from 'three/src/math/Quaternion.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import type { Sprite3D } from '#engine/world/Sprite3D';

interface Particle {
  bone: Sprite3D;
  parent: Particle | null;
  position: Vector3;
  previous: Vector3;
}

const rest = new Vector3();
const aim = new Vector3();
const speed = new Vector3();
const turn = new Quaternion();

/** Hair and capes that swing behind the movement. One step for each frame of the animation. */
export class AnimatorBone {
  /** While off, the clip alone moves the bones. */
  playing = true;
  private particles?: Particle[];
  private names: readonly string[] = [];
  private damping = 0;
  private elasticity = 0;

  SetupParticles(names: readonly string[], damping: number, elasticity: number): void {
    Object.assign(this, { names, damping, elasticity });
  }

  UpdateDynamicBones(model: Sprite3D): void {
    this.particles ??= this.names.flatMap((name) => {
      const root = model._findByName(name);
      return root ? particlesBelow(root, null) : [];
    });
    if (!this.playing) return;
    for (const particle of this.particles) this.swing(particle);
    for (const { bone, parent, position } of this.particles) {
      if (!parent) continue;
      const { transform } = parent.bone;
      rest.copy(bone.transform.position).sub(transform.position).normalize();
      aim.subVectors(position, parent.position).normalize();
      if (!rest.lengthSq() || !aim.lengthSq()) continue;
      transform.rotation = turn.setFromUnitVectors(rest, aim).multiply(transform.rotation);
    }
  }

  /** On by its own speed, back towards the pose, and never away from its parent. */
  private swing({ bone, parent, position, previous }: Particle): void {
    if (!parent) {
      previous.copy(position);
      position.copy(bone.transform.position);
      return;
    }
    speed.subVectors(position, previous).multiplyScalar(1 - this.damping);
    previous.copy(position);
    position.add(speed);
    const { transform } = parent.bone;
    rest.copy(bone.transform.position).sub(transform.position);
    const length = rest.length();
    position.lerp(rest.add(parent.position), this.elasticity);
    aim.subVectors(position, parent.position);
    if (aim.lengthSq()) position.copy(parent.position).addScaledVector(aim.normalize(), length);
  }
}

function particlesBelow(bone: Sprite3D, parent: Particle | null): Particle[] {
  const position = bone.transform.position.clone();
  const own = { bone, parent, position, previous: position.clone() };
  const children = Array.from({ length: bone.numChildren }, (_, i) => bone.getChildAt(i)!);
  return [own, ...children.flatMap((child) => particlesBelow(child, own))];
}
