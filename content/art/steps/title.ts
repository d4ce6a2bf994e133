/*
 * Makes the pictures for loading and sign-in, all in one folder that is emptied first. The studio
 * shoots the key scene once its sheet, painting and prow are registered; foot shadows are then
 * laid over the shot. The lettering is drawn once and used twice, as the logo and on the splash.
 */
import sharp from 'sharp';
import { writeStill } from '../figure/glb';
import { effectAtlas } from '../fx/atlas';
import { prow } from '../maps/prow';
import { openStudio } from '../studio/browser';
import { footShadows, KEY_SHOT, keyPainting, splash } from '../title/keyPicture';
import { lettering } from '../title/lettering';
import type { Step } from './Step';
import { clear, save } from './save';
import { glbFolder } from './sculpt';

/**
 * What a player sees first: the splash, the picture behind loading and sign-in, and the game's name. Browsers look into
 * pictures, whatever their names say.
 */
export const title: Step = {
  sources: ['title', 'maps/prow.ts', 'maps/Painting.ts', 'cast/roster.ts', 'look', 'studio/scene.ts', 'steps/title.ts'],
  async build(files) {
    const folder = 'platform/default/login/unpack';
    clear(files, folder);
    const studio = await openStudio('scene', await glbFolder());
    studio.files.set('/sheet.png', await effectAtlas());
    studio.files.set('/key.png', await sharp(keyPainting()).png().toBuffer());
    studio.files.set('/prow.glb', await writeStill('prow', prow()));
    const key = await studio.shoot(KEY_SHOT);
    await studio.close();
    // Rendered to a buffer first, so that the encoding below starts from the finished composition.
    const stage = await sharp(key)
      .composite([{ input: footShadows() }])
      .toBuffer();
    // Without colour subsampling, which would blur the edges between strong colours.
    const background = sharp(stage).avif({ quality: 60, chromaSubsampling: '4:4:4', effort: 6 });
    save(files, `${folder}/selectServerBg.jpg`, await background.toBuffer());
    const logo = await lettering();
    // no phone shows it larger
    const small = sharp(logo).resize(720).avif({ quality: 60, effort: 6 });
    save(files, `${folder}/logo.png`, await small.toBuffer());
    // Scaled from the full lettering, not from the compressed logo, so it suffers no loss twice.
    // At 340 wide and 10 from the left it ends at 350 on the splash.
    const name = await sharp(logo).resize(340).toBuffer();
    const entry = sharp(splash()).composite([{ input: name, left: 10, top: 250 }]);
    save(files, `${folder}/entryBg.png`, await entry.webp({ quality: 80, effort: 6 }).toBuffer());
  },
};
