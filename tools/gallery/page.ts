/** Shows one component after the other with its sample data; driven from outside through `window.gallery`. */
import '#engine/interface/library';
import { WebGLRenderer } from 'pixi.js';
import type { GComponent } from '#engine/interface/GComponent';
import { GLoader } from '#engine/interface/GLoader';
import { root } from '#engine/interface/GRoot';
import { theme } from '#engine/interface/theme';
import { UIObjectFactory } from '#engine/interface/UIObjectFactory';
import { UIPackage } from '#engine/interface/UIPackage';
import { Glyphs } from '#engine/stage/Glyphs';
import { GreyTwins } from '#engine/stage/GreyTwins';
import { Icons } from '#engine/stage/Icons';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { fonts } from '#engine/stage/textLayout';
import { GRichTextField } from '#ui/parts/GRichTextField';
import { fillLoaders } from './samplePictures';

const FOLDER = 'assets/fui';

async function loadPackage(name: string): Promise<void> {
  // The prefix alone picks the folder: a name that starts with MC is fetched from assets/fui/mc,
  // any other from assets/fui/ui.
  const folder = `${FOLDER}/${name.startsWith('MC') ? 'mc' : 'ui'}`;
  const pkg = UIPackage.addPackage(await (await fetch(`${folder}/${name}.bin`)).arrayBuffer());
  // The downloads may finish in any order, since each picture is set under its index in the
  // package's own list of atlases.
  await Promise.all(
    pkg.description.atlases.map(async (file, i) => {
      const blob = await (await fetch(`${folder}/${file}`)).blob();
      pkg.setAtlas(i, await createImageBitmap(blob, { premultiplyAlpha: 'premultiply' }));
    }),
  );
}

/** A module that is nothing but a frame around tab pages shows one of them. */
function fillTabs(module: GComponent, pkg: string): void {
  const container = module.getChild<GComponent>('tabContainer');
  // Leaves a module alone if it has no container, one without width, or one that is already
  // filled.
  if (!container?.width || container.numChildren) return;
  // Keeps components of about a page's size: 700 by 900 passes, while 720 by 1280 is a whole
  // screen and 300 by 900 too narrow. The module's own name is left out, so that it isn't put into
  // itself.
  const pages = Object.entries(UIPackage.getByName(pkg)!.description.items).filter(
    ([name, item]) =>
      item.t === 'comp' &&
      item.w >= 640 &&
      item.w <= 720 &&
      item.h > 250 &&
      item.h < 1280 &&
      name !== module.packageItem?.name,
  );
  // the page with the most content
  const [page] = pages.sort((a, b) => JSON.stringify(b[1]).length - JSON.stringify(a[1]).length)[0] ?? [];
  // Without a candidate the sorted list is empty, the fallback gives no name, and the frame stays
  // bare.
  if (!page) return;
  const shown = container.addChild(UIPackage.createObject(pkg, page)!);
  shown.setSize(container.width, container.height);
}

/** The picture behind a module, since the game's scene isn't there. */
function scenery(): GLoader {
  const picture = new GLoader();
  picture.fill = 'cover';
  picture.setSize(stage.width, stage.height);
  picture.url = 'assets/module/Home/bg1.jpg';
  return picture;
}

/**
 * Sets window.gallery as its last step. Whoever drives the page waits for that, so nothing may be
 * shown before the theme, fonts and packages are there; if one of them fails to load, it doesn't
 * appear at all.
 */
async function start(packages: string[]): Promise<void> {
  const pixi = new WebGLRenderer();
  await pixi.init({
    width: innerWidth,
    height: innerHeight,
    resolution: devicePixelRatio,
    autoDensity: true,
    antialias: true,
  });
  document.body.appendChild(pixi.canvas);
  const { fonts: metrics, gradients, surfaceInks } = await (await fetch(`${FOLDER}/theme.json`)).json();
  // Fills the imported objects in place, so that other modules that hold them see the values, too.
  Object.assign(fonts, metrics);
  Object.assign(theme, { surfaceInks });
  Glyphs.gradients = gradients;
  GreyTwins.renderer = pixi;
  UIObjectFactory.showsSamples = true;
  UIObjectFactory.classes.rich = GRichTextField;
  const face = async (name: string, file: string): Promise<void> => {
    document.fonts.add(await new FontFace(name, `url(${file})`).load());
  };
  await Promise.all([
    face('ruizi', 'gallery/ruizi.woff2'),
    face('hy', 'gallery/hy.woff2'),
    face('num', 'gallery/num.woff2'),
    ...packages.map(loadPackage),
  ]);
  // Comes before the glyphs are reset, which reads the stage's scale.
  stage.fit(innerWidth, innerHeight);
  Glyphs.reset(stage.scale * devicePixelRatio);

  Object.assign(window, {
    gallery: {
      components: (pkg: string): string[] =>
        Object.entries(UIPackage.getByName(pkg)!.description.items)
          .filter(([, item]) => item.t === 'comp')
          .map(([name]) => name),
      async show(pkg: string, name: string): Promise<{ width: number; height: number }> {
        // Goes through a copy, since the list may change while its children are disposed.
        for (const child of [...root.children]) child.dispose();
        stage.fit(innerWidth, innerHeight);
        const object = UIPackage.createObject(pkg, name) as GComponent;
        root.addChild(object);
        // modules fill the screen, everything else stands in its own size
        const full = object.width === 720 && object.height >= 1280;
        if (full) {
          // Takes the height of the page: a module of 1280 is laid out anew for a viewport of
          // 1560.
          object.setSize(stage.width, stage.height);
          root.addChildAt(scenery(), 0);
        }
        // Follows the resizing, because the tab page takes its size from the container, and
        // precedes the frames, so that lists in that page get theirs as well.
        fillTabs(object, pkg);
        // lists create their items in the next frames
        for (let i = 0; i < 2; i++) timer.advance(16);
        // Waits until now, since items that the frames have just created may hold loaders of their
        // own.
        await fillLoaders(root);
        timer.advance(16);
        Icons.upload();
        Glyphs.upload();
        // Draws once, when pictures and glyphs are uploaded; a screenshot taken after this call
        // has returned shows this component.
        pixi.render(stage.view);
        // Converts to the page's pixels, which the screenshot is cut by: a width of 300 at a scale
        // of 1.5 is given as 450.
        return { width: object.width * stage.scale, height: object.height * stage.scale };
      },
    },
  });
}

void fetch('gallery/packages.json')
  .then((answer) => answer.json())
  .then(start);
