/** Pictures for loaders that the game fills, so that a panel looks as it will when it is played. */
import type { GComponent } from '#engine/interface/GComponent';
import { GLoader } from '#engine/interface/GLoader';
import type { GObject } from '#engine/interface/GObject';
import pictures from './pictures.json';

const HEROES = ['captain', 'seraph', 'valkyr', 'huntress', 'ashblade', 'brawler', 'medic', 'butcher'];
const ITEMS = ['110010001', '110030001', '211001', '131011', '110150001', '205201', '132071', '212001', '110290001'];
const SKILLS = ['slash', 'meteor', 'heal', 'shield', 'lightning', 'blizzard', 'quake', 'holy'];
const BACKGROUND = 'assets/module/Common/moduleBg.jpg';
const LIGHT = 'assets/module/Common/get_items_bg.png';

/** By package, component and loader: pictures that were made for that place. */
const MADE: Record<string, string[]> = pictures;

/** What any other loader shows, told by its own name and that of the component in which it stands. */
const KINDS: [RegExp, (turn: number) => string][] = [
  [/color|Color|quality/, (turn) => `assets/module/Common/itemColor/color_${(turn % 6) + 2}.png`],
  [/skill|Skill|talent|Talent/, (turn) => `assets/icon/skill/${SKILLS[turn % SKILLS.length]}.png`],
  [/avatar|Avatar|head|Head|hero|Hero|player|Player|role|Role/, (turn) => heroIcon(turn)],
  [/box|Box|phyle|Phyle|race|frame|name|Name|vip|title|logo/, () => ''],
  [/./, (turn) => `assets/icon/item/${ITEMS[turn % ITEMS.length]}.png`],
];
const heroIcon = (turn: number): string => `assets/icon/hero/icon/${HEROES[turn % HEROES.length]}.png`;

function pictureFor({ width, height, name }: GLoader, place: string, turn: number): string {
  const made = MADE[`${place}/${name}`];
  if (made && width < 2000) return `assets/${made[turn % made.length]}`;
  if (width >= 600 && height >= 1000) return BACKGROUND;
  if (width > 130 && /bg/i.test(name)) return LIGHT;
  const component = place.slice(place.indexOf('/') + 1);
  return KINDS.find(([pattern]) => pattern.test(`${name} ${component}`))![1](turn);
}

/** Milliseconds after which a picture is left out. */
const PATIENCE = 1500;

export async function fillLoaders(component: GComponent): Promise<void> {
  let turn = 0;
  const awaited: GLoader[] = [];
  const visit = (object: GObject, around: string): void => {
    const inner = object as GComponent;
    const { packageItem: item } = inner;
    const place = item ? `${item.pkg}/${item.name}` : around;
    if (object instanceof GLoader && object.visible) {
      object.url ||= pictureFor(object, place, turn);
      if (object.url) awaited.push(object);
    }
    // one at a time: a frame and its content take turns
    if (inner.packageItem) turn++;
    for (const child of inner.children ?? []) visit(child, place);
  };
  visit(component, '');
  const end = performance.now() + PATIENCE;
  while (awaited.some((loader) => !loader.content) && performance.now() < end) {
    await new Promise((done) => setTimeout(done, 20));
  }
}
