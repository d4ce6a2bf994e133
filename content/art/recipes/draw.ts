/*
 * Turns a recipe into a WebP picture. A chart is drawn whole; other recipes have their layers
 * rendered to buffers of the right size and composited on a clear ground. A layer that names
 * another picture goes through the list of copies, which may lead back into drawing another
 * recipe, so recipes can build on each other but must not form a circle. Letters are loaded once,
 * when the draughtsman is opened, before anything is drawn.
 */
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import sharp, { type OverlayOptions } from 'sharp';
import { type Letters, openLetters } from '../title/letters';
import { chalk } from './chalk';
import { chart } from './chart';
import { faces } from './faces';
import type { Layer, Recipe } from './Recipe';
import { sign } from './signs';
import { title } from './titles';

/** What a list of copies says about an address: the file that it shares, or how its picture is made. */
export type Copies = Record<string, string | Recipe>;

/**
 * At least one pixel, since sharp refuses a width or height of 0.
 */
const side = (share: number, whole: number): number => Math.max(1, Math.round(share * whole));

/** Brightness becomes a place on the ramp. */
async function tinted(picture: Buffer, ramp: string[]): Promise<Buffer> {
  const { data, info } = await sharp(picture).ensureAlpha().raw().toBuffer({ resolveWithObject: true });
  const stops = ramp.map((c) => [1, 3, 5].map((i) => Number.parseInt(c.slice(i, i + 2), 16)));
  for (let i = 0; i < data.length; i += 4) {
    const light = (data[i] * 0.3 + data[i + 1] * 0.59 + data[i + 2] * 0.11) / 255;
    const at = light * (stops.length - 1);
    // Capped so that there is always a next stop. With four stops, white gives at = 3 and from =
    // 2, and the full step lands on the last colour; a light of 0.5 gives 1.5, half way between
    // the second and third. Alpha stays as it was.
    const from = Math.min(Math.floor(at), stops.length - 2);
    for (let k = 0; k < 3; k++) data[i + k] = stops[from][k] + (stops[from + 1][k] - stops[from][k]) * (at - from);
  }
  return sharp(data, { raw: info }).png().toBuffer();
}

/** Draws what isn't stored: names and signs twice as sharp as the control that shows them. */
export class Draughtsman {
  private constructor(
    private readonly files: string,
    private readonly copies: Copies,
    private readonly letters: Letters,
  ) {}

  static async open(files: string, copies: Copies): Promise<Draughtsman> {
    const recipes = Object.values(copies).filter((entry): entry is Recipe => typeof entry === 'object');
    // Collects the words of all listed recipes and their layers for the letters. A recipe given to
    // `draw` from elsewhere may need letters that were not asked for here.
    const words = recipes.flatMap((r) => [r, ...(r.layers ?? [])]).map(({ word = '' }) => word);
    return new Draughtsman(files, copies, await openLetters(`${words.join('')}0`));
  }

  async draw(recipe: Recipe): Promise<Buffer> {
    // large, and always alone
    if (recipe.chart)
      return sharp(chart(recipe.chart, ...recipe.size))
        .webp({ quality: 80, effort: 2 })
        .toBuffer();
    // With a list of layers, the recipe's own layer fields are left unused. One word or sign
    // doubles the whole picture: a size of 200 by 60 is drawn at 400 by 120. Words inside a
    // picture that a layer refers to don't count.
    const layers = recipe.layers ?? [recipe];
    const sharper = layers.some((l) => l.word || l.sign) ? 2 : 1;
    const [width, height] = recipe.size.map((s) => Math.round(s * sharper));
    // Layers are rendered side by side, but Promise.all keeps their order, and so the first stays
    // lowest.
    const laid = await Promise.all(
      layers.map(async (layer): Promise<OverlayOptions> => {
        const [x, y, w, h] = layer.at ?? [0, 0, 1, 1];
        const input = await this.layer(layer, side(w, width), side(h, height));
        return { input, left: Math.round(x * width), top: Math.round(y * height) };
      }),
    );
    const ground = sharp({ create: { width, height, channels: 4, background: '#0000' } });
    const whole = await ground.composite(laid).png().toBuffer();
    return sharp(whole).webp({ quality: 82, alphaQuality: 80, effort: 2 }).toBuffer();
  }

  /**
   * The first kind found wins, in the order of the checks; crop, mirror, dim and tint apply only
   * to a layer made from another picture.
   */
  private async layer(layer: Layer, width: number, height: number): Promise<Buffer> {
    if (layer.word)
      return sharp(title(this.letters, layer.word, width, height, layer))
        .png()
        .toBuffer();
    if (layer.sign)
      return sharp(sign(layer.sign, width, height, layer.medal))
        .png()
        .toBuffer();
    if (layer.lesson)
      return sharp(chalk(layer.lesson, width, height))
        .png()
        .toBuffer();
    if (layer.face) {
      const face = faces[layer.face];
      if (!face) throw new Error(`no face ${layer.face}`);
      const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 280 280">${face}</svg>`;
      return sharp(Buffer.from(svg)).png().toBuffer();
    }
    let picture = await this.picture(layer.of!);
    if (layer.crop) {
      const { width: w = 1, height: h = 1 } = await sharp(picture).metadata();
      const [left, top, wide, tall] = layer.crop;
      const area = {
        left: Math.round(left * w),
        top: Math.round(top * h),
        width: side(wide, w),
        height: side(tall, h),
      };
      picture = await sharp(picture).extract(area).png().toBuffer();
    }
    // A cropped part fills its place and loses what sticks out; an uncropped picture is shown
    // whole, with clear bars where the shape differs.
    let drawn = sharp(picture).resize(width, height, { fit: layer.crop ? 'cover' : 'contain', background: '#0000' });
    if (layer.mirror) drawn = drawn.flop();
    if (layer.dim) drawn = drawn.modulate({ brightness: layer.dim });
    const flat = await drawn.png().toBuffer();
    // The tint comes last and reads the finished pixels, so a dimmed layer takes its colours from
    // the darker end of the ramp.
    return layer.tint ? tinted(flat, layer.tint) : flat;
  }

  private async picture(address: string): Promise<Buffer> {
    const entry = this.copies[address];
    // A string is used as a file name and not looked up again; an address without an entry is its
    // own file name.
    if (typeof entry === 'object') return this.draw(entry);
    const file = join(this.files, entry ?? address);
    if (!existsSync(file)) throw new Error(`no picture ${address}`);
    return sharp(file).toBuffer();
  }
}
