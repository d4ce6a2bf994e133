/** Addresses that show a picture which exists already under another name. */
import { crew, monsters } from '../cast/cast';
import { heroRows, tables } from '../cast/rows';
import { SCENES } from '../maps/scenes';
import { word } from '../pictures/kinds';
import type { Recipe } from '../recipes/Recipe';

/**
 * Counts from 1, not 0: a count of 4 calls make with 1, 2, 3 and 4. Addresses that begin at 0
 * therefore subtract one themselves.
 */
const numbered = (count: number, make: (n: number) => [string, string]): [string, string][] =>
  Array.from({ length: count }, (_, i) => make(i + 1));

/** Strangers met on the way. */
const STRANGERS = ['hero_32', 'tinker', 'hexer', 'hero_19', 'hero_5'];
/**
 * The place in this list becomes the number of the picture, from 50001 for 'home' to 50006 for
 * 'tower'. New ones belong at the end, or the existing numbers would show other scenes.
 */
const BACKGROUNDS = ['home', 'deck', 'shrine', 'garden', 'arena', 'tower'];

/** Small pictures of features, taken from the icons of things. */
const ICONS: Record<string, string> = {
  'DailyTasks/type2.png': 'item/120010001',
  'DailyTasks/type3.png': 'item/110020001',
  'DailyTasks/type4.png': 'item/110030001',
  'DailyTasks/type5.png': 'item/110010001',
  'DailyTasks/itemBg.png': 'item/501601',
  'Thunder/type_2.png': 'hero/picture/hero_26',
  'Thunder/type_4.png': 'item/315001',
  'Thunder/type_7.png': 'hero/picture/monster_8',
  'Thunder/type_8.png': 'hero/picture/monster_13',
  'Thunder/type_9.png': 'hero/picture/monster_22',
  'Guild/0.png': 'navigation/settings',
  'Guild/1.png': 'navigation/rank',
  'Guild/2.png': 'navigation/book',
  'LimitGamePlay/1.png': 'navigation/rank',
  'LimitGamePlay/2.png': 'navigation/calendar',
  'LimitGamePlay/3.png': 'navigation/tower',
  'LimitGamePlay/4.png': 'navigation/up',
  'LimitGamePlay/5.png': 'navigation/star',
  'LimitGamePlay/6.png': 'navigation/arena',
  'LimitGamePlay/7.png': 'navigation/dungeon',
  'LimitGamePlay/8.png': 'navigation/guild',
  'LimitGamePlay/9.png': 'navigation/friends',
  'CopyHall/itemIcon.png': 'navigation/dungeon',
  'FastFight/tip_icon.png': 'item/356001',
  'TianJie/prayer_icon.png': 'item/318001',
  'TreasuresSeeking/proPoint.png': 'item/110010001',
  'TreasuresSeeking/proPointBg.png': 'item/110180001',
  'FightResult/DailyBag.png': 'item/501201',
  'FightResult/firstRecharge.png': 'item/501001',
  'FightResult/NewServer.png': 'item/504001',
};

/** Pictures that announce features. */
const PREDICT: Record<string, string> = {
  arena: 'Arena Champion CrossArena CrossLadder PeakChampion TianJie TranscendencyGame',
  fleet: 'Voyage ZhanJian',
  forge: 'Forge ForgeRune HeroEquip HeroGodEquip',
  friends: 'Friend CrossTeam',
  guild: 'Guild GuildWar',
  dungeon: 'CopyHall ElementTemple',
  calendar: 'DailySignView',
  tasks: 'DailyTasks Assistant FunctionPreview',
  heroes: 'HeroPalaceModuleView PlayerIllustration ProphetPalaceModuleView',
  star: 'HeroStar HeroTalent Strengthen',
  mech: 'MachineStory Robot',
  boss: 'MagicBoss Thunder',
  gift: 'MidasTouch',
  rank: 'Rank',
  world: 'ShenJieExplore Trail TreasuresSeeking',
  shop: 'ShopMarket',
  lab: 'Stele StelePotentialPanel Temple ZhiNao',
  battle: 'Training',
  tower: 'TrialTower',
};

/** Who stands where on the cards by which players share the game. */
const CARDS =
  'home:captain deck:hero_5 shrine:medic garden:hero_19 arena:brawler tower:hexer forge:hero_32 market:hero_8 storm:huntress rocks:bulwark dream:hero_26';
/**
 * Turns a pair such as 'home:captain' into a recipe of two layers, the scene screen/home.webp and
 * the hero icon/hero/picture/captain.png, on a card of 500 by 400.
 */
const card = (names: string): Recipe => {
  // Both halves are needed: a pair without its colon would put the word 'undefined' into the
  // hero's address, and nothing here would complain.
  const [place, hero] = names.split(':');
  return {
    size: [500, 400],
    layers: [
      { of: `screen/${place}.webp`, crop: [0, 0.3, 1, 0.45] },
      { of: `icon/hero/picture/${hero}.png`, at: [0.1, 0.04, 0.8, 0.96] },
    ],
  };
};

/** Parts that fit several heroes, whose pictures are looked for among the faces. */
const sharedParts = (): string[] =>
  tables
    .of('t_item_equip')
    .filter(({ type, subtype }) => type === 4 && subtype !== 1)
    .map(({ icon }) => String(icon));

/**
 * Lists pairs: first the address that is asked for, then what to show there, either the address of
 * another picture or a recipe to make one. Nothing is drawn or copied here. The hero table, the
 * cast, the scenes and the constants above each add their share, so a new hero or scene gets its
 * addresses without a change here. Repeated addresses are not removed, so new groups should stay
 * clear of the existing ones.
 */
export function pictures(): [address: string, made: string | Recipe][] {
  // The large picture. It takes a figure's name or a hero's number, as the number's address is
  // itself one of the pairs made below.
  const hero = (name: string): string => `icon/hero/picture/${name}.png`;
  // The small face, addressed by name or number in the same way.
  const face = (name: string): string => `icon/hero/icon/${name}.png`;
  // Heroes' item icons point to faces, but shared parts point from the face address to the item,
  // so an icon in both lists would lead in a circle. Numbers are computed in places: hero 40 has
  // reward 1200040, guild levels 1 to 8 use medals 5 to 12, and MachineStory type 1 gives 6 - 1 =
  // 5, padded to '05', hence item 131051, while type 5 gives 135291. PREDICT is turned round, so
  // 'fleet' serves both Voyage and ZhanJian. Share cards are numbered from 0 in the order of
  // CARDS.
  return [
    // the home of its race
    ...tables
      .of('t_hero')
      .map(({ id, phyle }): [string, string] => [`icon/hero/bg/${id}.png`, `icon/hero/bg/${phyle}.png`]),
    ...heroRows().flatMap(({ id, icon }): [string, string][] => [
      [hero(String(id)), hero(icon)], // speakers are told by their numbers
      [face(String(id)), face(icon)],
      [`icon/item/${icon}.png`, face(icon)], // parts of heroes
      [`icon/item/${1200000 + id}.png`, face(icon)], // their pictures as a reward
      [`icon/dress/6/${icon}.png`, face(icon)],
      [`module/HeroPlot/name_${icon}.png`, `icon/name/${icon}.png`],
      [`module/GuildCopy/boss/name/${icon}.png`, `icon/name/${icon}.png`],
      [`module/GuildCopy/boss/icon/${icon}.png`, hero(icon)],
      [`module/Copy/boss/name/${icon}.png`, `icon/name/${icon}.png`],
      [`module/Copy/boss/icon/${icon}.png`, hero(icon)],
      [`module/HeroPlot/${icon}.png`, hero(icon)],
    ]),
    ...sharedParts().map((icon): [string, string] => [face(icon), `icon/item/${icon}.png`]),
    ...Object.keys(monsters).map((name): [string, string] => [
      `module/MachineStory/machineImgs/${name}.png`,
      hero(name),
    ]),
    // shown while the scene of this number loads
    ...Object.entries(SCENES).map(([id, { ground }]): [string, string] => [
      `module/Loading/${id}.jpg`,
      `screen/${ground}.webp`,
    ]),
    ...BACKGROUNDS.map((place, i): [string, string] => [`icon/dress/5/${50001 + i}.png`, `screen/${place}.webp`]),
    ...Object.keys(crew).flatMap((name): [string, string][] => [
      [`module/Assistant/icon/${name}.png`, face(name)],
      [`module/Assistant/pic1/${name}.png`, hero(name)],
      [`module/Assistant/pic2/${name}.png`, hero(name)],
    ]),
    ...STRANGERS.map((art, i): [string, string] => [`module/ShenJieExplore/npc_${i + 1}.png`, hero(art)]),
    ...numbered(4, (n) => [`module/DailyTasks/boxClose${n}.png`, `icon/chest/close${n}.png`]),
    ...numbered(4, (n) => [`module/DailyTasks/boxOpen${n}.png`, `icon/chest/open${n}.png`]),
    ...numbered(6, (n) => [`module/Recharge/growUpGift${n}.png`, `icon/chest/gift${n}.png`]),
    ...numbered(12, (n) => [`module/CopyHall/num${n}.png`, `icon/number/num${n}.png`]),
    ...numbered(8, (n) => [`module/Guild/level${n}.png`, `icon/dress/medal_level/${n + 4}.png`]),
    ...numbered(5, (n) => [
      `module/MachineStory/type${n}.png`,
      `icon/item/13${n}${String(n * 6 - 1).padStart(2, '0')}1.png`,
    ]),
    ...Object.entries(PREDICT).flatMap(([icon, features]) =>
      features.split(' ').map((name): [string, string] => [`icon/predict/${name}.png`, `icon/navigation/${icon}.png`]),
    ),
    ...CARDS.split(' ').map((names, i): [string, Recipe] => [`style/ui/shareIcon/shareIcon${i}.png`, card(names)]),
    // grounds of cells
    ...numbered(8, (n) => [`module/Common/hero/bg_${n - 1}.png`, `module/Common/itemColor/color_${n - 1}.png`]),
    ['module/Welfare/yellow.png', 'module/Common/itemColor/color_7.png'],
    ['module/Welfare/blue.png', 'module/Common/itemColor/color_3.png'],
    ['module/Recharge/rechargeCellBg.png', { size: [212, 292], of: 'module/Common/itemColor/color_0.png' }],
    // names in golden letters
    ['module/Festival/FestivalPropagat_bigTitle.png', word([620, 130], '星海庆典')],
    ['module/Festival/FestivalPropagat_littleTitle.png', word([460, 44], '心愿英雄限时召唤')],
    ['module/Welfare/signTitle.png', word([200, 44], '每日签到', { left: true })],
    ['module/MidasTouch/titleImg1.png', word([150, 40], '木箱')],
    ['module/MidasTouch/titleImg2.png', word([150, 40], '铁箱')],
    ['module/MidasTouch/titleImg5.png', word([150, 40], '金箱')],
    ['module/FirstRecharge/sBanner1.png', word([300, 52], '首充赠礼')],
    ...[30, 100, 200].map((amount): [string, Recipe] => [
      `module/FirstRecharge/sBanner${amount}.png`,
      word([300, 52], `${amount}元赠礼`),
    ]),
    // stamps on the guild's missions
    ['module/Guild/finish.png', word([96, 60], '已完成')],
    ['module/Guild/unfinished.png', word([96, 60], '未完成')],
    ...Object.entries(ICONS).map(([address, icon]): [string, string] => [`module/${address}`, `icon/${icon}.png`]),
  ];
}
