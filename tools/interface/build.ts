/** `content/interface/*.ui` to the packages that the game loads, and the typed fields of their components. */
import { mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import type { ItemDescription, PackageDescription } from '#engine/interface/packageFormat';
import { drawClip, drawSkin, type Picture, packSheets, RESOLUTION } from './Atlas';
import { fieldsOf } from './fields';
import { fontMetrics } from './fonts';
import { type ComponentNode, parse } from './markup';
import { classOfBase, PanelCompiler, type References } from './PanelCompiler';
import { colours, gradients, surfaceInks } from './theme/texts';

const SOURCE = 'content/interface';
const FIELDS = 'src/ui/fields';
const PACKAGES = 'build/assets/fui';

/** Ids by which the game addresses some items; every other package takes one from its name. */
const IDS: Record<string, string> = {
  Common: 'a60u8lip',
  FightNum: '11a3pdu1',
  SevenDayTarget: 'atdkx3s7',
  Num: 'ndur8wcr',
};
/** Packages that show before `Common` is there carry what they use of it. */
const STANDALONE = new Set(['Loading', 'Login', 'Issm']);
/** Packages of one file have no sheet; their pictures travel with `Common`. */
const WITHOUT_SHEET = new Set(['Pack', 'Editor', 'Shake', 'CrossAward', 'ReConnect']);

/** Where a picture ends up is known only when every package has been read. */
const SOMEWHERE = 'ui://?/';

class Build {
  private readonly components = new Map<string, ComponentNode[]>();
  private readonly usersOfSkins = new Map<string, Set<string>>();
  private readonly references: References = {
    component: (name, pkg) => this.component(name, pkg),
    skin: (name, pkg) => {
      if (!this.usersOfSkins.has(name)) this.usersOfSkins.set(name, new Set());
      this.usersOfSkins.get(name)!.add(pkg);
      return SOMEWHERE + name;
    },
  };

  constructor() {
    for (const file of readdirSync(SOURCE).filter((name) => name.endsWith('.ui'))) {
      const pkg = file.slice(0, -'.ui'.length);
      this.components.set(pkg, parse(readFileSync(`${SOURCE}/${file}`, 'utf8'), pkg));
    }
  }

  async run(): Promise<void> {
    for (const folder of [FIELDS, PACKAGES]) rmSync(folder, { recursive: true, force: true });
    for (const folder of [FIELDS, `${PACKAGES}/ui`, `${PACKAGES}/mc`]) mkdirSync(folder, { recursive: true });
    const packages = [...this.components.keys()].map((pkg) => ({ pkg, ...this.compile(pkg) }));
    await Promise.all(packages.map(({ pkg, items, clips }) => this.write(pkg, items, clips)));
    writeFileSync(`${PACKAGES}/theme.json`, JSON.stringify({ fonts: fontMetrics, gradients, surfaceInks }));
  }

  /** A name means a component of the same package, then one of `Common`; `Package/Name` reaches into others. */
  private component(name: string, pkg: string): ReturnType<References['component']> {
    const [other, inner] = name.includes('/') ? name.split('/') : [undefined, name];
    for (const place of other ? [other] : [pkg, 'Common']) {
      const found = this.components.get(place)?.find((each) => each.name === inner);
      if (!found) continue;
      const copied = place !== pkg && STANDALONE.has(pkg);
      if (copied) this.components.get(pkg)!.push({ ...found, pkg });
      return {
        url: `ui://${copied ? pkg : place}/${inner}`,
        width: Number(found.set.w ?? 720),
        height: Number(found.set.h ?? 1280),
        kind: classOfBase(found.kind),
      };
    }
    return undefined;
  }

  private compile(pkg: string): { items: Record<string, ItemDescription>; clips: ComponentNode[] } {
    const items: Record<string, ItemDescription> = {};
    const clips: ComponentNode[] = [];
    // components copied from `Common` join the list while it is read
    for (const component of this.components.get(pkg)!) {
      const { name, kind, set } = component;
      if (items[name]) throw new Error(`${pkg}.ui:${component.line}: ${name} stands there twice`);
      const id = set.id ? { id: set.id } : {};
      if (kind === 'clip') {
        clips.push(component);
        const frames = Array.from({ length: Number(set.frames) }, (_, i) => `${name}#${i}`);
        items[name] = { t: 'clip', frames, ms: Number(set.ms), ...id };
      } else if (kind === 'font') items[name] = { t: 'font', style: fontStyle(component), ...id };
      else items[name] = { ...new PanelCompiler(component, this.references).compile(), ...id };
    }
    return { items, clips };
  }

  /** The package whose sheet holds a picture for a user: its own where nobody else needs it. */
  private homeOf(skin: string, user: string): string {
    if (STANDALONE.has(user)) return user;
    const users = [...this.usersOfSkins.get(skin)!].filter((pkg) => !STANDALONE.has(pkg));
    return users.length === 1 && !WITHOUT_SHEET.has(user) ? user : 'Common';
  }

  private async write(pkg: string, items: Record<string, ItemDescription>, clips: ComponentNode[]): Promise<void> {
    const skins = [...this.usersOfSkins].filter(([skin, users]) =>
      [...users].some((user) => this.homeOf(skin, user) === pkg),
    );
    const pictures: Picture[] = [
      ...(await Promise.all(skins.map(([skin]) => drawSkin(skin)))),
      ...(await Promise.all(clips.map(drawClip))).flat(),
    ];
    const sheets = pictures.length ? await packSheets(pictures) : { images: {}, files: [] };
    const atlases = sheets.files.map((_, i) => `${pkg}_atlas0${i ? `_${i}` : ''}.png`);
    const description: PackageDescription = {
      id: IDS[pkg] ?? pkg.toLowerCase().padEnd(8, '0').slice(0, 8),
      name: pkg,
      res: RESOLUTION,
      atlases,
      items: { ...items, ...sheets.images },
    };
    const folder = `${PACKAGES}/${pkg.startsWith('MC') ? 'mc' : 'ui'}`;
    const text = JSON.stringify(description).replace(
      /ui:\/\/\?\/([^"]+)/g,
      (_, skin: string) => `ui://${this.homeOf(skin, pkg)}/${skin}`,
    );
    writeFileSync(`${folder}/${pkg}.bin`, text);
    for (const [i, file] of sheets.files.entries()) writeFileSync(`${folder}/${atlases[i]}`, file);
    writeFileSync(`${FIELDS}/${pkg}.ts`, fieldsOf(pkg, items));
  }
}

/** A number font is a style with a gradient and an outline, under the address that the game gives it. */
function fontStyle({ set }: ComponentNode) {
  return {
    font: 'hy',
    size: Number(set.size ?? 40),
    color: (colours as Record<string, string>)[set.color ?? ''] ?? set.color ?? '#ffffff',
    ...(set.fx && { fx: set.fx }),
    stroke: Number(set.stroke ?? 0),
    strokeColor: colours.abyss,
  };
}

export async function buildInterface(): Promise<void> {
  await new Build().run();
}
