/*
 * Turns package descriptions into trees of live objects. An address is looked up among the
 * packages; images and clips are made directly, while components are filled recursively, each
 * child being created, given its properties and then tied to the controllers of the component
 * around it. Inline children with kids go through the same filling as components of a package.
 * Objects built ahead wait in a shared map until buildObject takes them.
 */
import { Controller } from './Controller';
import { Flow } from './Flow';
import type { GButton } from './GButton';
import type { GComponent } from './GComponent';
import { GGroup } from './GGroup';
import type { GList } from './GList';
import type { GMovieClip } from './GMovieClip';
import type { GObject } from './GObject';
import { GTextField } from './GTextField';
import { type Found, PackageShelf } from './PackageShelf';
import type { ChildDescription, ComponentDescription, Properties } from './packageFormat';
import { Transition } from './Transition';
import { type ObjectClass, UIObjectFactory } from './UIObjectFactory';

/** Objects that were built ahead, by address. */
const shelf = new Map<string, GObject[]>();

/** Builds one object ahead; false when there are enough. */
export function fillShelf(url: string, enough: number): boolean {
  // Builds one object per call at most, and also answers false when the address yields nothing.
  // The object keeps the class registered at this moment, so extensions must be set before.
  const ready = shelf.get(url) ?? [];
  if (ready.length >= enough) return false;
  const object = buildAnew(url);
  if (!object) return false;
  shelf.set(url, [...ready, object]);
  return true;
}

/** Builds what an address names; `cls` takes the place of the registered class. */
export function buildObject(url: string, cls?: ObjectClass): GObject | null {
  // A given class passes over the shelf, whose objects were built without it. Children with an
  // address come through here too and can use objects built ahead.
  return (cls ? undefined : shelf.get(url)?.pop()) ?? buildAnew(url, cls);
}

function buildAnew(url: string, cls?: ObjectClass): GObject | null {
  const found = PackageShelf.find(url);
  switch (found?.item.t) {
    case 'image': {
      const image = UIObjectFactory.create('image');
      set(image, { skin: found.pkg.skin(found.name) });
      return image;
    }
    case 'clip': {
      const clip = UIObjectFactory.create('clip') as GMovieClip;
      clip.build(found.item);
      return clip;
    }
    case 'comp':
      return buildComponent(found, found.item, cls);
    default:
      return null;
  }
}

function buildComponent({ pkg, name }: Found, item: ComponentDescription, cls?: ObjectClass): GComponent {
  // The key is made from the package and item that were found, so an extension must be registered
  // under the package's name.
  const registered = cls ?? UIObjectFactory.extensions.get(`ui://${pkg.name}/${name}`);
  const component = (registered ? new registered() : UIObjectFactory.create(item.k)) as GComponent;
  component.packageItem = { pkg: pkg.name, name };
  // Once per description, and before fill, so that the templates are known when the texts are set.
  if (!learned.has(item)) {
    learned.add(item);
    learnTexts(item.kids);
    if (item.p) GTextField.learn(item.p);
  }
  fill(component, item);
  return component;
}

/** First children, pages and animations, then the hook of the class; the owner's texts come after that. */
function fill(component: GComponent, item: Omit<ComponentDescription, 't' | 'k'>): void {
  // Children look up their controllers while they are built, so these come first. The size is set
  // before there are children that could grow with it.
  component.controllers = controllersOf(item);
  component.setSize(item.w, item.h);
  for (const child of item.kids) component.addChild(buildChild(child, component));
  // Targets are looked up by name when the animation asks for them; 'this' is the component
  // itself.
  component.transitions = Object.entries(item.tr ?? {}).map(
    ([name, steps]) =>
      new Transition(name, steps, (target) => (target === 'this' ? component : component.getChild(target))),
  );
  // animations with these names start without code
  component.getTransition('enter')?.accompany(component, false);
  component.getTransition('always')?.accompany(component, true);
  component.bindParts();
  set(component, item.p);
  component.constructFromXML(item);
}

const controllersOf = ({ c = [] }: { c?: [string, string[]][] }): Controller[] =>
  c.map(([name, pages]) => new Controller(name, pages));

function set(object: GObject, properties: Properties | undefined): void {
  const fields = object as unknown as Properties;
  for (const name in properties) fields[name] = properties[name];
}

/** Components whose texts are known as templates. */
const learned = new WeakSet<object>();
function learnTexts(parts: ChildDescription[]): void {
  // Components named by `u` aren't entered here: their texts are learned when they are built.
  for (const { p, sub, st, kids } of parts) {
    if (p) GTextField.learn(p);
    for (const name in sub) GTextField.learn(sub[name]!);
    for (const [, pages] of st ?? []) for (const page in pages) GTextField.learn(pages[page]!);
    if (kids) learnTexts(kids);
  }
}

function buildChild(child: ChildDescription, owner: GComponent): GObject {
  const object = newObject(child);
  object.name = child.n ?? '';
  object.growth = child.r;
  // The inner component is complete by now, so these values replace its own; names that it lacks
  // are skipped.
  for (const name in child.sub) {
    const inner = (object as GComponent).getChild(name);
    if (inner) set(inner, child.sub[name]);
  }
  if (object instanceof GGroup) fillGroup(object, child, owner);
  else if (child.kids) fill(object as GComponent, { c: child.c, kids: child.kids, w: child.b[2], h: child.b[3] });
  dress(object, child);
  // Runs after dress, which sets the component's size and properties.
  if (child.flow) {
    const component = object as GComponent;
    component.flow = new Flow(...child.flow);
    component.flow.run(component);
  }
  attach(object, child, owner);
  return object;
}

function newObject({ k, u }: ChildDescription): GObject {
  // For a list, `u` names its items and not the list itself; dress hands it on as defaultItem.
  if (!u || k === 'list') return UIObjectFactory.create(k);
  const object = buildObject(u);
  if (!object) throw new Error(`no package item ${u}`);
  return object;
}

/** The members of a group follow the pages of the component around it. */
function fillGroup(group: GGroup, child: ChildDescription, owner: GComponent): void {
  const [, , width, height] = child.b;
  // Lent only while the members are added; their own pages are looked up through `owner`.
  group.controllers = owner.controllers;
  group.setSize(width, height);
  for (const member of child.kids ?? []) group.addChild(buildChild(member, owner));
  group.controllers = [];
}

/** Sets size and properties. The style comes before the text, so that the text is laid out once. */
function dress(object: GObject, { b: [x, y, width, height], p = {}, k, u, s, own, eg }: ChildDescription): void {
  if (object instanceof GTextField) {
    const fields = object as unknown as Properties;
    object.setSize(width, height);
    object.setup(p.style as object);
    for (const name in p) if (name !== 'text' && name !== 'style') fields[name] = p[name];
    object.text = p.text as string;
  } else {
    // A size of 0 by 0 leaves the object as large as it was built.
    if (width || height) object.setSize(width, height);
    set(object, p);
  }
  if (eg && UIObjectFactory.showsSamples) {
    if (eg !== true) GTextField.templates.add(eg);
    set(object, eg === true ? { visible: true } : { text: eg });
  }
  object.setXY(x, y);
  if (k === 'list') {
    const list = object as GList;
    // Setting numItems makes the items, so their address and the scrolling come before it. `s`
    // must be at least the number of titles in `own`, or children[i] is missing.
    list.defaultItem = u ?? '';
    if (p.scroll !== false) list.makeScrollable();
    if (s && (own || UIObjectFactory.showsSamples)) list.numItems = s;
    if (Array.isArray(own)) for (const [i, title] of own.entries()) set(list.children[i]!, { title });
  }
}

function attach(object: GObject, { on, st, page }: ChildDescription, owner: GComponent): void {
  if (on) {
    // Linked both ways: the object knows its controllers, and each controller the objects that it
    // guards. checkGuards then applies the pages that are already selected.
    object.guards = on.map(([name, pages]) => ({ controller: controllerOf(owner, name), pages }));
    for (const { controller } of object.guards) controller.guarded.push(object);
    object.checkGuards();
  }
  if (st) for (const [name, pages] of st) controllerOf(owner, name).addState(object, pages);
  if (page) (object as GButton).bindPage(controllerOf(owner, page[0]), page[1]);
}
function controllerOf(owner: GComponent, name: string): Controller {
  const found = owner.getController(name);
  if (!found) throw new Error(`no controller ${name} in ${owner.packageItem?.name ?? owner.name}`);
  return found;
}
