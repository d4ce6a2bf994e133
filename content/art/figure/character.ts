/** One way to build any figure of the game, whatever it is. */

import { type ClipInfo, makeClips } from './clips';
import { type CreatureLook, creature } from './creature';
import { drawFace, drawMoods } from './face';
import { writeGlb } from './glb';
import { type Look, type Race, sculpt } from './hero';
import { type MechLook, mech } from './mech';
import { GRIP } from './weapons';

/**
 * The three looks carry no common tag. `buildCharacter` tells them apart by the presence of `plan`
 * or `pods`, so a plain `Look` must have neither key, not even with an undefined value.
 */
export type AnyLook = Look | CreatureLook | MechLook;
export interface Character {
  glb: Uint8Array;
  clips: ClipInfo[];
  triangles: number;
  race: Race;
  /** The face in all its moods. */
  moods?: Uint8Array;
}

export async function buildCharacter(name: string, look: AnyLook): Promise<Character> {
  if ('plan' in look) {
    const c = creature(look);
    return {
      glb: await writeGlb(name, c.mesh, c.skeleton, c.clips, look.size),
      clips: c.info,
      triangles: c.mesh.idx.length / 3,
      race: look.race,
    };
  }
  if ('pods' in look) {
    const { rig, mesh } = mech(look);
    // No race is passed, so these figures get no `stand` and no `standby01` clip.
    const { clips, info } = makeClips(rig, look.arms === 'guns' ? 'dual' : 'fist', undefined);
    return {
      glb: await writeGlb(name, mesh, rig, clips, rig.build.size),
      clips: info,
      triangles: mesh.idx.length / 3,
      race: look.race,
    };
  }
  const { rig, mesh } = sculpt(look);
  const { clips, info } = makeClips(rig, GRIP[look.weapon].grip, GRIP[look.weapon].second, look.race);
  // Machines go without a face even if the look has one. The undefined value then short-circuits
  // both drawings below: the model is written without a face picture and `moods` stays undefined.
  const face = look.race === 'machine' ? undefined : look.face;
  return {
    glb: await writeGlb(name, mesh, rig, clips, rig.build.size, face && (await drawFace(face))),
    clips: info,
    triangles: mesh.idx.length / 3,
    race: look.race,
    moods: face && (await drawMoods(face)),
  };
}
