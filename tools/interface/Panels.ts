import { readdirSync, readFileSync } from 'node:fs';
import type { ClipDescription, ItemDescription } from '#engine/interface/packageFormat';
import { type ComponentNode, type Node, parse } from './markup';
import { classOfBase, PanelCompiler, type References } from './PanelCompiler';
import { skinFor, skinOf } from './theme/skins';
import { colours } from './theme/texts';
import { checkWords } from './words';

/** Packages that are shown before `Common` has loaded contain their own copies. */
const STANDALONE = new Set(['Loading', 'Login', 'Issm']);
/** So do clips, each of which is a package. */
const isAlone = (pkg: string): boolean => STANDALONE.has(pkg) || pkg.startsWith('MC');
/** Packages of one file have no sheet; their pictures travel with `Common`. */
const WITHOUT_SHEET = ['Pack', 'Editor', 'Shake', 'CrossAward', 'ReConnect'];
/** Packages whose pictures others show. */
export const SHARED = new Set(['Common', 'Shared']);
/** What these show loads first, with `Common`. */
const FIRST = new Set(['Common', 'Home', 'HomeIcon', 'Navbar', 'CreateRole', ...WITHOUT_SHEET]);

/** What new players see up to their first victory. */
const OPENING = ['Navbar', 'Chat', 'Story', 'Fight', 'Guide', 'Formation', 'Copy', 'FightResult'];

const SOURCE = 'content/interface';
const FEW = 2;
/** What changes from frame to frame of a clip. */
const MOVES = ['alpha', 'scale', 'rotation'] as const;

/** The package of a picture is only known when all packages have been read. */
const SOMEWHERE = 'ui://?/';

export interface Package {
  name: string;
  items: Record<string, ItemDescription>;
}

/** All packages together: their components name each other, and share pictures. */
export class Panels {
  readonly packages: Package[];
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

  /** Takes the markup of each package. */
  constructor(sources: Map<string, string>) {
    for (const [pkg, source] of sources) this.components.set(pkg, parse(source, pkg));
    this.packages = [...sources.keys()].map((pkg) => this.compile(pkg));
  }

  /** The pictures that a package's sheets hold. */
  skinsIn(pkg: string): string[] {
    return [...this.usersOfSkins].flatMap(([skin, users]) =>
      [...users].some((user) => this.homeOf(skin, user) === pkg) ? [skin] : [],
    );
  }

  /** The pictures that some components show, with all that these are made of. */
  private shownBy(items: [pkg: string, name: string][]): Set<string> {
    const skins = new Set<string>();
    const known = new Set<string>();
    for (const [pkg, name] of items) {
      const item = this.packages.find((each) => each.name === pkg)?.items[name];
      if (!item || known.has(`${pkg}/${name}`)) continue;
      known.add(`${pkg}/${name}`);
      for (const [, other = '', inner = ''] of JSON.stringify(item).matchAll(/ui:\/\/(\?|\w+)\/([^"]+)/g)) {
        if (other === '?') skins.add(inner);
        else items.push([other, inner]);
      }
    }
    return skins;
  }
  private shownIn = (names: string[]): Set<string> =>
    this.shownBy(
      this.packages
        .filter(({ name }) => names.includes(name))
        .flatMap(({ name, items }) => Object.keys(items).map((item): [string, string] => [name, item])),
    );
  private early?: Set<string>;
  /** Whether a shared picture is seen up to the first victory. */
  isEarly(skin: string): boolean {
    this.early ??= this.shownIn(OPENING);
    return this.early.has(skin);
  }
  /** The packages of those shared pictures that aren't, and that a package shows. */
  laterIn(pkg: string): string[] {
    const later = [...this.shownIn([pkg])].filter((skin) => !this.isEarly(skin));
    return [...new Set(later.map((skin) => this.homeOf(skin, pkg)))].filter((home) => home !== pkg && SHARED.has(home));
  }

  /** The text of a package file with the addresses of pictures filled in. */
  settle(pkg: string, text: string): string {
    return text.replace(/ui:\/\/\?\/([^"]+)/g, (_, skin: string) => `ui://${this.homeOf(skin, pkg)}/${skin}`);
  }

  /** A picture belongs to the package that uses it; if several do, to `Common`, or to `Shared`, which loads later. */
  private homeOf(skin: string, user: string): string {
    if (isAlone(user)) return user;
    const users = [...this.usersOfSkins.get(skin)!].filter((pkg) => !isAlone(pkg));
    const isFirst = users.some((pkg) => FIRST.has(pkg));
    if (users.length > FEW) return isFirst ? 'Common' : 'Shared';
    return users.some((pkg) => pkg === 'Common' || WITHOUT_SHEET.includes(pkg)) ? 'Common' : user;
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
        names: namesIn(found),
      };
    }
    return undefined;
  }

  private compile(pkg: string): Package {
    const items: Record<string, ItemDescription> = {};
    // the list grows while it is read, since components may be copied from `Common`
    for (const component of this.components.get(pkg)!) {
      const { name, kind, set } = component;
      if (items[name]) throw new Error(`${pkg}.ui:${component.line}: ${name} stands there twice`);
      checkWords(component, (made) => this.component(made, pkg));
      const id = set.id ? { id: set.id } : {};
      if (kind === 'clip') items[name] = { ...this.clip(component), ...id };
      else if (kind === 'font') items[name] = { t: 'font', style: fontStyle(component), ...id };
      else items[name] = { ...new PanelCompiler(component, this.references).compile(), ...id };
    }
    return { name: pkg, items };
  }

  /** Every layer is a picture whose alpha, scale and rotation run through the given values. Its place counts from the middle. */
  private clip({ pkg, set, children }: ComponentNode): ClipDescription {
    const [w, h] = [Number(set.w), Number(set.h)];
    const layers = children.map((child): ClipDescription['layers'][number] => {
      const skin = skinOf(child.skin!);
      // pictures keep their proportions
      const scale = Math.min(Number(child.set.w ?? skin.w) / skin.w, Number(child.set.h ?? skin.h) / skin.h);
      const [width, height] = [skin.w * scale, skin.h * scale];
      const [x = 0, y = 0] = (child.set.at ?? 'c,c').split(',').map((place) => Number(place.slice(1)));
      const moves = MOVES.flatMap((name): [typeof name, number[]][] =>
        child.set[name] ? [[name, child.set[name].split('>').map(Number)]] : [],
      );
      const u = this.references.skin(skinFor(child.skin!, width), pkg);
      return { u, b: [w / 2 + x - width / 2, h / 2 + y - height / 2, width, height], moves };
    });
    return { t: 'clip', w, h, frames: Number(set.frames), ms: Number(set.ms), layers };
  }
}

/** The parts that a component finds by name. */
const namesIn = ({ children }: Node): string[] =>
  children.flatMap((child) => [child.name ?? '', ...(child.name && child.kind !== 'group' ? [] : namesIn(child))]);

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

export function readPanels(): Panels {
  const names = readdirSync(SOURCE).filter((name) => name.endsWith('.ui'));
  return new Panels(
    new Map(names.map((name) => [name.slice(0, -'.ui'.length), readFileSync(`${SOURCE}/${name}`, 'utf8')])),
  );
}
