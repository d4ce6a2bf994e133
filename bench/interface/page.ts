/** The same screens in two ways: by the interface library, and by hand in plain PixiJS. */
import '#engine/interface/library';
import { Container, Graphics, type Text, WebGLRenderer } from 'pixi.js';
import type { GComponent } from '#engine/interface/GComponent';
import { GList } from '#engine/interface/GList';
import { root } from '#engine/interface/GRoot';
import type { GTextField } from '#engine/interface/GTextField';
import { theme } from '#engine/interface/theme';
import { UIObjectFactory } from '#engine/interface/UIObjectFactory';
import { UIPackage } from '#engine/interface/UIPackage';
import { Glyphs } from '#engine/stage/Glyphs';
import { GreyTwins } from '#engine/stage/GreyTwins';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { fonts } from '#engine/stage/textLayout';
import { build, planOf, textOf } from './plainScene';

/**
 * `loadPackages` adds them in this order, one after another.
 */
const PACKAGES = ['Common', 'Hero', 'Navbar', 'TabIcon', 'Mail'];
const ROWS = 10_000;
/**
 * Both lists move by this much in each frame, so the two ways scroll at the same pace. Six hundred
 * frames cover 10,200 units unless the end of the list comes first.
 */
const SPEED = 17;

/**
 * One way to show a scene. Its closures keep their state from frame to frame, and `run` renders
 * `scene` after each `step`.
 */
interface Way {
  /** Does the work of one frame. */
  step(): void;
  /** Work that isn't measured. */
  after?(): void;
  scene: Container;
}

async function open(): Promise<WebGLRenderer> {
  const pixi = new WebGLRenderer();
  await pixi.init({ width: innerWidth, height: innerHeight, antialias: false });
  document.body.append(pixi.canvas);
  return pixi;
}

/**
 * Fetches one thing after another and is awaited before `run` exists, so no measured frame
 * includes a download.
 */
async function loadPackages(): Promise<void> {
  const { fonts: metrics, gradients, surfaceInks } = await (await fetch('ui/theme.json')).json();
  Object.assign(fonts, metrics);
  Object.assign(theme, { surfaceInks });
  Glyphs.gradients = gradients;
  for (const name of PACKAGES) {
    const pkg = UIPackage.addPackage(await (await fetch(`ui/${name}.bin`)).arrayBuffer());
    for (const [i, file] of pkg.description.atlases.entries()) {
      const blob = await (await fetch(`ui/${file}`)).blob();
      // The index ties each picture to its place in the package's list of atlases.
      pkg.setAtlas(i, await createImageBitmap(blob, { premultiplyAlpha: 'premultiply' }));
    }
  }
}

/** The hero screen with a page and the navigation bar. */
function heroScreen(): GComponent {
  const view = new UIObjectFactory.classes.comp!() as GComponent;
  const main = view.addChild(UIPackage.createObject('Hero', 'Main') as GComponent);
  main.getChild<GComponent>('tabContainer')!.addChild(UIPackage.createObject('Hero', 'HeroUpgradePanel')!);
  view.addChild(UIPackage.createObject('Navbar', 'Main')!);
  return view;
}

/**
 * Builds the screen once outside the measured time, only to take a plan from it, and disposes of
 * it. The peer's step then builds from that ready plan.
 */
function opening(): Record<string, Way> {
  const plain = new Container({ scale: stage.scale });
  const show = (): GComponent => {
    const view = root.addChild(heroScreen());
    timer.advance(16);
    return view;
  };
  const model = show();
  const plan = planOf(model);
  model.dispose();
  return {
    'open ours': { scene: stage.view, step: show, after: () => root.children.at(-1)!.dispose() },
    'open peer': {
      scene: plain,
      step: () => void plain.addChild(build(plan)),
      // Destroys the whole tree, but leaves the textures, which the next build from the same plan
      // uses again.
      after: () => plain.children[0]!.destroy({ children: true }),
    },
  };
}

/**
 * The peer is a snapshot taken after one tick; later changes to the view don't reach it. Its step
 * is empty, so its time is that of rendering an unchanged scene.
 */
function still(): Record<string, Way> {
  const view = root.addChild(heroScreen());
  timer.advance(16);
  const scene = build(planOf(view));
  scene.scale.set(stage.scale);
  return {
    'idle ours': { scene: stage.view, step: () => timer.advance(16) },
    'idle peer': { scene, step: () => {} },
  };
}

/**
 * Takes one label out of a mail cell and gives it a container of its own, so that nothing else of
 * the cell is drawn.
 */
function texts(): Record<string, Way> {
  const label = (UIPackage.createObject('Mail', 'MailCell') as GComponent).getChild<GTextField>('timeTxt')!;
  const holder = new Container();
  holder.addChild(label.display);
  const plain = new Container();
  const text: Text = plain.addChild(textOf(label)());
  // Both ways share this counter and raise it before use, so no string comes twice. With 60
  // warm-up frames and 24 rounds of 12 for each way it goes from 100001 to 100696, always six
  // digits.
  let count = 100_000;
  return {
    'text ours': {
      scene: holder,
      step() {
        label.text = `${++count}`;
      },
    },
    'text peer': {
      scene: plain,
      step() {
        text.text = `${++count}`;
      },
    },
  };
}

/** Written by hand: rows that leave at the top come in again at the bottom with new text. */
function plainRows(row: GComponent, room: number): Way {
  const scene = new Container({ scale: stage.scale });
  const mask = new Graphics().rect(0, 0, row.width, room).fill(0);
  const rows = new Container();
  // The mask lies beside the rows, not in them, so it stays in place while `rows` moves.
  scene.addChild(mask, rows);
  rows.mask = mask;
  const plan = planOf(row);
  const height = row.height + 10;
  // One row more than fits covers the gap while the top row is partly out of sight. With a height
  // of 150 and room for 900 that makes 7 rows.
  const pool = Array.from({ length: Math.ceil(room / height) + 1 }, (_, index) => {
    const view = rows.addChild(build(plan));
    view.y = index * height;
    // Searches depth first for the first text. There must be one, so the row needs text in it
    // before `planOf` reads it.
    const label = (function find(parent: Container): Text | undefined {
      for (const child of parent.children) {
        const found = 'text' in child ? (child as Text) : find(child as Container);
        if (found) return found;
      }
      return undefined;
    })(view)!;
    label.text = `${index}`;
    return { view, label };
  });
  // The pool shows the numbers from 0, so the first row to come in again continues with the pool's
  // length.
  let next = pool.length;
  return {
    scene,
    step() {
      rows.y -= SPEED;
      for (const { view, label } of pool) {
        // A row stays until its lower edge and the gap have passed the top. With 7 rows of 150,
        // the first has y 0; after nine steps `rows.y` is -153, and 0 + 150 - 153 is below zero.
        // The row moves to 1050, right below the last one.
        if (view.y + height + rows.y > 0) continue;
        view.y += pool.length * height;
        label.text = `${next++}`;
      }
    },
  };
}

function fillRow(index: number, row: GComponent): void {
  row.getChild<GTextField>('titleTxt')!.text = `${index}`;
  row.getChild<GTextField>('timeTxt')!.text = '2小时前';
}

function scrolling(): Record<string, Way> {
  const list = new GList();
  list.defaultItem = 'ui://Mail/MailCell';
  list.gap = 10;
  list.setSize(680, 900);
  list.makeScrollable();
  root.removeChildren();
  root.addChild(list);
  list.itemRenderer = (index, item) => fillRow(index, item as GComponent);
  list.setVirtual();
  list.numItems = ROWS;
  const pane = list.scrollPane!;
  const model = UIPackage.createObject('Mail', 'MailCell') as GComponent;
  // `planOf` makes an empty container for a text field without text, and `plainRows` would then
  // find no label.
  fillRow(0, model);
  let most = 0;
  // Defined only once this scene is prepared. It gives the greatest number of children that the
  // list had after any step so far.
  Object.assign(window, { objects: () => most });
  return {
    'scroll ours': {
      scene: stage.view,
      step() {
        // Starts again from the top as soon as the next step would pass the end.
        pane.posY = pane.posY + SPEED > pane.maxY ? 0 : pane.posY + SPEED;
        timer.advance(16);
        most = Math.max(most, list.children.length);
      },
    },
    'scroll peer': plainRows(model, 900),
  };
}

const measured = { opening, still, texts, scrolling };

/**
 * `run` is published last, because `onPage` takes its presence as the sign that the page is ready.
 */
async function start(): Promise<void> {
  const pixi = await open();
  GreyTwins.renderer = pixi;
  await loadPackages();
  // Must come before the reset of the glyphs, which takes the scale of the stage.
  stage.fit(innerWidth, innerHeight);
  Glyphs.reset(stage.scale);
  let ways: Record<string, Way> = {};
  const pixel = new Uint8Array(4);
  const { gl } = pixi;
  /** Script time of some frames; waiting for the graphics card isn't measured. */
  const run = (name: string, frames: number): number[] => {
    // `prepare` has to come first: until then `ways` is empty, and the step would fail.
    const way = ways[name]!;
    return Array.from({ length: frames }, () => {
      const from = performance.now();
      way.step();
      Glyphs.upload();
      pixi.render(way.scene);
      const spent = performance.now() - from;
      // Reading a pixel back makes the script wait until the card has finished, so leftover
      // drawing doesn't slow the next frame's script. The clock has already stopped.
      gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel);
      way.after?.();
      return spent;
    });
  };
  // Counts the `drawElements` calls of one frame by putting a counting wrapper on the context,
  // then puts the former function back. Other draw functions aren't counted.
  const draws = (name: string): number => {
    let count = 0;
    const draw = gl.drawElements;
    gl.drawElements = (...values) => {
      count++;
      draw.apply(gl, values);
    };
    run(name, 1);
    gl.drawElements = draw;
    return count;
  };
  const prepare = (what: keyof typeof measured): void => {
    ways = measured[what]();
  };
  Object.assign(window, { prepare, run, draws });
}
// `onPage` passes the logged error on to the terminal; `run` then never appears, and its wait ends
// after 30 seconds.
start().catch((error: Error) => console.error(error.stack));
