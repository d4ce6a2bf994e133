/*
 * Turns entries of the picture lists into finished WebP images. `open` starts a studio in a
 * browser, which loads what it shows by address: from the folder of models, or from
 * `studio.files`, where this class puts what it makes itself. `take` casts the actors, adds ground
 * and painted back, has the scene shot, then cuts it out if asked and compresses it. Models made
 * on the way are kept for later pictures, so one instance should take many, and `close` ends the
 * studio.
 */
import sharp from 'sharp';
import { everybody } from '../cast/cast';
import { heroRows } from '../cast/rows';
import { buildCharacter } from '../figure/character';
import { strike } from '../figure/clips';
import { drawFace } from '../figure/face';
import { writeStill } from '../figure/glb';
import { type Look, rigOf } from '../figure/hero';
import { GRIP, type Weapon } from '../figure/weapons';
import { effectAtlas } from '../fx/atlas';
import { ground } from '../maps/grounds';
import { Painting } from '../maps/Painting';
import { Scenery, TILE } from '../maps/scenery';
import { BADGES, badge } from '../props/emblems';
import { PLACES3D } from '../props/places';
import { THINGS3D } from '../props/things';
import { openStudio, type Studio } from '../studio/browser';
import type { Actor, Finish, SceneShot } from '../studio/scene';
import { type Air, MOODS } from './moods';
import type { Photo, Role, Touch } from './Picture';

const BARE: Weapon = 'none';
const NIGHT = '#0d1230';
/** How far a caption's shade reaches in, and how dense it is. */
const CALM = {
  left: [0.52, 0.92],
  right: [0.52, 0.92],
  top: [0.2, 0.7],
  bottom: [0.42, 0.9],
} as const;

/** What an entry leaves out gets the colours of its mood. */
function finishOf({ calm, halo, motes, glints, ...rest }: Touch, { rim }: Air): Finish {
  // An entry's own `grade` replaces the default, as `rest` is spread after it. Short forms are
  // written out: calm 'left' becomes one shade with reach 0.52 and strength 0.92. A halo whose
  // first element is a number is a single spot; otherwise it is already a list.
  return {
    grade: [1.12, 1.1, 1.06],
    ...rest,
    calm:
      typeof calm === 'string' ? [{ side: calm, reach: CALM[calm][0], colour: NIGHT, strength: CALM[calm][1] }] : calm,
    halo:
      typeof halo?.[0] === 'number'
        ? [{ at: halo as [number, number], colour: rim, size: 0.2, strength: 0.6 }]
        : (halo as Finish['halo']),
    motes: typeof motes === 'number' ? { colour: rim, count: motes, size: 0.8 } : motes,
    glints: glints?.map((g) => (Array.isArray(g) ? { at: g, size: 0.14 } : g)),
  };
}

/** Takes the pictures of the lists; several may work side by side. */
export class Photographer {
  private readonly names = new Map(heroRows().map(({ name, icon }) => [name, icon]));
  private readonly built = new Map<unknown, string>();

  private constructor(private readonly studio: Studio<SceneShot>) {}

  /** `models` is the folder in which everybody stands as .glb. */
  static async open(models: string): Promise<Photographer> {
    const studio = await openStudio('scene', models);
    studio.files.set('/sheet.png', await effectAtlas());
    return new Photographer(studio);
  }

  close(): Promise<void> {
    return this.studio.close();
  }

  /** Writes a model into the studio once, and tells its address. */
  private async build(key: unknown, make: () => Promise<Uint8Array>): Promise<string> {
    // Strings are compared by value, functions and looks by identity: the same object is built
    // once, an equal copy of it again.
    let url = this.built.get(key);
    if (!url) {
      url = `/built${this.built.size}.glb`;
      this.built.set(key, url);
      this.studio.files.set(url, await make());
    }
    return url;
  }

  private async cast({ who, at = [0, 0, 0], face, bare, pose, ...rest }: Role): Promise<Actor> {
    const still = (make: (s: Scenery) => void): Promise<string> =>
      this.build(who, () => {
        const scenery = new Scenery(7);
        make(scenery);
        return writeStill('still', scenery.finish());
      });
    // The order decides when names clash: places, then things, then badges, and only then people.
    // A look given as an object yields false here and goes on to the people.
    const make =
      typeof who !== 'string'
        ? typeof who === 'function' && who
        : (PLACES3D[who] ?? THINGS3D[who] ?? (BADGES[who] && ((s: Scenery) => badge(s, BADGES[who]))));
    // Things return early, so `face`, `bare` and `pose` have no effect on them. They have no
    // shadow unless the role sets one.
    if (make) return { url: await still(make), at, shadow: false, ...rest };
    const own = typeof who === 'object';
    // A hero's name is swapped for the icon that `everybody` is keyed by; other names are tried as
    // they are.
    const name = own ? 'own' : (this.names.get(who as string) ?? (who as string));
    const look = (own ? who : everybody[name]) as Look;
    if (!look) throw new Error(`nobody and nothing is called ${name}`);
    const weapon = bare ? BARE : look.weapon;
    const actor: Actor = { url: `/${name}.glb`, at, ...rest };
    // The folder holds people only as the cast describes them, so a look of one's own or a bare
    // hand needs a model built now.
    if (own || bare) {
      const key = own ? who : `${name} bare`;
      const changed = bare ? { ...look, weapon } : look;
      actor.url = await this.build(key, async () => (await buildCharacter(name, changed)).glb);
    }
    if (face && look.race !== 'machine') {
      actor.face = `/${name}.${face}`;
      this.studio.files.set(actor.face, await drawFace(look.face, face));
    }
    if (pose) {
      // The pose is worked out with the grip of the weapon actually held, so bare hands use that
      // of 'none'. Quaternions become plain arrays in the order x, y, z, w.
      const { local, hips } = strike(rigOf(look), GRIP[weapon].grip, GRIP[weapon].second, pose);
      actor.bones = Object.fromEntries([...local].map(([bone, q]) => [bone, [q.x, q.y, q.z, q.w]]));
      actor.hips = hips;
    }
    return actor;
  }

  async take(photo: Photo): Promise<Buffer> {
    const {
      size,
      dots = 1,
      mood,
      actors,
      lamps = [],
      ground: floor,
      paint,
      finish = {},
      cut,
      quality = 68,
      ...shot
    } = photo;
    const [width, height] = size.map((side) => Math.round(side * dots));
    // With size 200 by 100 and 2 dots the picture is 400 by 200, and one to be cut out is shot at
    // 560 by 280.
    const air = typeof mood === 'string' ? MOODS[mood] : mood;
    // what will be cut out and enlarged is taken larger
    const [wide, tall] = [width, height].map((side) => Math.round(side * (cut ? 1.4 : 1)));
    // The far fog for cut-outs comes before the spread, so a photo's own `fog` wins; the measured
    // and converted values after it can't be overridden.
    const scene: SceneShot = {
      fog: cut ? [400, 500] : undefined,
      ...shot,
      width: wide,
      height: tall,
      air,
      lamps: lamps.map(({ at, colour = '#ffc46a', reach = 2.4, strength = 1.2 }) => [at, colour, reach, strength]),
      actors: await Promise.all(actors.map((a) => this.cast(typeof a === 'object' && 'who' in a ? a : { who: a }))),
      finish: finishOf(finish, air),
    };
    if (floor) {
      const url = await this.build(`ground ${floor}`, () => writeStill(floor, ground(floor)));
      scene.ground = { url, length: TILE.length, from: -3, to: 1 };
    }
    if (paint) {
      // Painted in the control's own measure and enlarged afterwards, so that coordinates in
      // `paint` hold for any `dots`.
      const painting = new Painting(size[0], size[1], 5);
      paint(painting);
      scene.back = '/back.png';
      this.studio.files.set(scene.back, await sharp(painting.finish()).resize(width, height).png().toBuffer());
    }
    const png = await this.studio.shoot(scene);
    // `Number` turns true into 1, the whole control, and leaves a share such as 0.8 as it is.
    const done = sharp(cut ? await cutOut(png, width, height, Number(cut)) : png);
    // what runs out softly would show stripes
    return done.webp({ quality, alphaQuality: cut ? 60 : 90, effort: 6 }).toBuffer();
  }
}

/** Below this, what glows beside a thing costs more bytes than anybody sees. */
const FAINT = 40;

/** Cuts away what is empty and lets the rest fill the picture. */
async function cutOut(png: Buffer, width: number, height: number, share: number): Promise<Buffer> {
  const { data, info } = await sharp(png).ensureAlpha().raw().toBuffer({ resolveWithObject: true });
  // Clears all four bytes of a faint dot. This has to precede the trimming, which would otherwise
  // keep the wide border that a weak glow reaches.
  for (let i = 3; i < data.length; i += 4) if (data[i] < FAINT) data.fill(0, i - 3, i + 1);
  const trimmed = await sharp(data, { raw: info }).trim({ threshold: 1 }).png().toBuffer();
  const [w, h] = [Math.round(width * share), Math.round(height * share)];
  // Of the height left over, four fifths go above and the rest below: 200 by 100 with share 0.8
  // gives 160 by 80, with 20 left, 16 above and 4 below. Taking right and bottom as remainders
  // makes the sum exact despite rounding.
  const [left, top] = [Math.floor((width - w) / 2), Math.floor((height - h) * 0.8)];
  return sharp(trimmed)
    .resize(w, h, { fit: 'contain', background: '#0000' })
    .extend({ left, right: width - w - left, top, bottom: height - h - top, background: '#0000' })
    .png()
    .toBuffer();
}
