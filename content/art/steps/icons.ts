import sharp from 'sharp';
import { icons as drawings } from '../icons/draw';
import type { Step } from './Step';
import { clear, save } from './save';

/** Things, skills, states and places, one picture each, and the frames that tell a thing's quality. */
export const icons: Step = {
  sources: ['icons', 'steps/icons.ts'],
  async build(files) {
    clear(
      files,
      'icon/item',
      'icon/skill',
      'icon/buff',
      'icon/navigation',
      'icon/chest',
      'icon/dress/2',
      'icon/dress/4',
      'icon/dress/medal_level',
      'module/Common/itemColor',
      'module/Common/tooltip',
    );
    for (const [name, svg, side] of drawings()) {
      const picture = sharp(Buffer.from(svg)).resize(side).webp({ quality: 84, alphaQuality: 90, effort: 6 });
      save(files, `${name}.png`, await picture.toBuffer());
    }
  },
};
