/** Pictures of all things a player can own: picture name, drawing in the icon set, what it is made of. */

/** Materials; a drawing is shaded from one colour. */
const M = {
  steel: '#c4d0e6',
  gold: '#ffc44a',
  bronze: '#e09a5a',
  paper: '#f0d8a8',
  red: '#ff6a62',
  orange: '#ff9a3a',
  green: '#6adc7a',
  teal: '#5ae0c8',
  blue: '#5ab4ff',
  ice: '#a4e4ff',
  violet: '#b98aff',
  pink: '#ff8ac0',
  white: '#eef2ff',
} as const;
/**
 * The drawing must be a name or alias in the icon set, or building the icon throws. The colour
 * must have six hex digits, because it is mixed channel by channel.
 */
export type Thing = readonly [drawing: string, colour: string];

/**
 * The numbers become string keys, and each key is the last part of the icon's address: 110010001
 * ends up as icon/item/110010001.
 */
const MONEY: Record<string, Thing> = {
  110010001: ['cut-diamond', M.blue],
  110020001: ['upgrade', M.green],
  110030001: ['two-coins', M.gold],
  110050001: ['hearts', M.pink],
  110060001: ['electric', M.teal],
  110070001: ['flying-flag', M.red],
  110080001: ['foundry-bucket', M.orange],
  110090001: ['crossed-swords', M.bronze],
  110100001: ['star-medal', M.gold],
  110110001: ['queen-crown', M.violet],
  110120001: ['swords-emblem', M.teal],
  110130001: ['winged-shield', M.orange],
  110140001: ['tower-flag', M.ice],
  110150001: ['crystal-growth', M.violet],
  110160001: ['soul-vessel', M.ice],
  110170001: ['magic-portal', M.violet],
  110180001: ['clover', M.green],
  110210001: ['third-eye', M.violet],
  110250001: ['stairs', M.blue],
  110260001: ['crossed-sabres', M.red],
  110270001: ['mountaintop', M.gold],
  110290001: ['laurel-crown', M.gold],
  110300001: ['token', M.green],
  110310001: ['token', M.blue],
  110320001: ['cog', M.orange],
  110330001: ['token', M.violet],
  110420001: ['feather', M.gold],
  120010001: ['upgrade', M.blue],
  120030001: ['strongbox', M.bronze],
  110510001: ['lantern-flame', M.gold],
  110520001: ['fire-shield', M.red],
  190010001: ['crystal-shine', M.gold],
  190020001: ['ticket', M.paper],
};

/**
 * Several entries share a drawing and differ by colour alone, as the tickets do, so changing one
 * colour can make two things look alike.
 */
const PROPS: Record<string, Thing> = {
  301001: ['ticket', M.blue],
  301002: ['ticket', M.violet],
  301003: ['ticket', M.orange],
  301004: ['ticket', M.red],
  302001: ['spell-book', M.violet],
  302002: ['magic-potion', M.pink],
  303001: ['id-card', M.blue],
  303002: ['megaphone', M.orange],
  304201: ['metal-bar', M.steel],
  304202: ['gold-bar', M.gold],
  353001: ['processor', M.teal],
  300601: ['compass', M.bronze],
  307001: ['rune-stone', M.orange],
  308001: ['powder', M.violet],
  309001: ['stone-sphere', M.ice],
  310001: ['microchip', M.green],
  310002: ['brain', M.pink],
  311001: ['police-badge', M.gold],
  314001: ['ticket', M.bronze],
  314002: ['ticket', M.red],
  315001: ['syringe', M.green],
  316001: ['fuel-tank', M.orange],
  317001: ['cartwheel', M.gold],
  318001: ['crystal-ball', M.violet],
  325001: ['bubbling-flask', M.teal],
  332001: ['gears', M.steel],
  336001: ['key', M.gold],
  354001: ['stopwatch', M.teal],
  354002: ['stopwatch', M.orange],
  356001: ['hourglass', M.blue],
  356002: ['hourglass', M.violet],
  357005: ['diploma', M.orange],
  357006: ['diploma', M.red],
  357105: ['diploma', M.violet],
  360001: ['rank-3', M.gold],
  360002: ['rank-2', M.ice],
  360007: ['tied-scroll', M.gold],
  3100001: ['stone-pile', M.steel],
  3100002: ['whistle', M.gold],
  3100003: ['envelope', M.paper],
  25904: ['scroll-unfurled', M.blue],
  29903: ['wooden-crate', M.violet],
  29904: ['wooden-crate', M.orange],
  29905: ['wooden-crate', M.red],
  501001: ['present', M.green],
  501031: ['hot-meal', M.orange],
  501032: ['cargo-crate', M.teal],
  501034: ['perspective-dice-six-faces-random', M.violet],
  501201: ['swap-bag', M.gold],
  501401: ['envelope', M.red],
  501601: ['locked-chest', M.orange],
  504001: ['open-treasure-chest', M.gold],
  402135: ['jigsaw-piece', M.teal],
};

/** Quality 1 to 7: white, green, blue, purple, orange, red, gold. */
const QUALITY = ['#d8e0ee', '#6adc7a', '#5ab4ff', '#b98aff', '#ff9a3a', '#ff5a5a', '#ffd04a'];
/**
 * Indexed by race, 0 to 5; the jigsaw pieces below take their colour from it.
 */
const RACE = [M.white, M.blue, M.violet, M.teal, M.gold, M.red];

/** The same kind of thing in several steps. */
function ranges(): Record<string, Thing> {
  // Filled by the loops below, with names put together from digits. The loops use separate number
  // ranges, so none overwrites what another wrote.
  const out: Record<string, Thing> = {};
  // Rows are slots and columns are qualities. Each row needs exactly as many drawings as QUALITY
  // has colours, which is seven.
  const gear = [
    ['broadsword', 'two-handed-sword', 'rune-sword', 'energy-sword', 'winged-sword', 'fragmented-sword', 'relic-blade'],
    ['light-helm', 'visored-helm', 'barbute', 'samus-helmet', 'crested-helmet', 'overlord-helm', 'warlord-helmet'],
    ['leather-armor', 'chest-armor', 'breastplate', 'armor-vest', 'layered-armor', 'heart-armor', 'spiked-armor'],
    ['leather-boot', 'boots', 'metal-boot', 'steeltoe-boots', 'leg-armor', 'wingfoot', 'winged-leg'],
  ];
  gear.forEach((steps, slot) => {
    steps.forEach((drawing, c) => {
      // The second digit is the slot and the third the quality, both from 1: the first sword is
      // 211001 in white, the last boot 247001 in gold.
      out[`2${slot + 1}${c + 1}001`] = [drawing, QUALITY[c]];
    });
  });
  ['cubeforce', 'companion-cube', 'cube'].forEach((d, i) => {
    // Adding a string to the number joins the digits, giving 205201 to 205203. Without String() it
    // would be a sum, 20521.
    out[20520 + String(i + 1)] = [d, [M.red, M.blue, M.green][i]];
  });
  ['hover', 'cannon', 'pistol', 'glove'].forEach((_, slot) => {
    const drawing = ['apc', 'lucifer-cannon', 'ray-gun', 'mailed-fist'][slot];
    // Four slots with five suits each. The slot picks the drawing and the suit the colour, so slot
    // index 1 with suit 3 is 620013, a teal lucifer-cannon.
    for (let suit = 1; suit <= 5; suit++)
      out[`6${slot + 1}001${suit}`] = [drawing, [M.blue, M.gold, M.teal, M.violet, M.red][suit - 1]];
  });
  // Joined as text again: 801001 to 801005, in the first five qualities.
  for (let i = 1; i <= 5; i++) out[80100 + String(i)] = ['egg-pod', QUALITY[i - 1]];
  const robots = [
    'sparkles',
    'screw',
    'computer-fan',
    'drill',
    'radar-dish',
    'magnet',
    'bee',
    'snowflake-2',
    'prism',
    'star-swirl',
  ];
  robots.forEach((d, i) => {
    // The padding keeps names at six digits, from 820101 to 821001. Colours start at green, leave
    // out white and begin again after six: the seventh robot is green once more, and the tenth,
    // with index 1 + 9 % 6 = 4, is orange.
    out[`82${String(i + 1).padStart(2, '0')}01`] = [d, QUALITY[1 + (i % 6)]];
  });
  const ships = ['scout-ship', 'iron-hulled-warship', 'interceptor-ship', 'cargo-ship', 'spaceship'];
  // Ten ships from five drawings, each used twice. The first five take qualities blue to gold, the
  // others a colour of their own: i = 7 gives 120008, an interceptor-ship in pink. Here the sum is
  // made before it becomes text.
  for (let i = 0; i < 10; i++)
    out[String(120001 + i)] = [
      ships[i % 5],
      i < 5 ? QUALITY[2 + (i % 5)] : [M.green, M.bronze, M.pink, M.white, M.pink][i - 5],
    ];
  // Eighteen pieces, 402003 to 402055. The colour tells the race only; the star count shows in the
  // name alone.
  for (let race = 0; race <= 5; race++)
    for (const star of [3, 4, 5]) out[`4020${race}${star}`] = ['jigsaw-piece', RACE[race]];
  // Stars count from 1 and the array from 0, so three stars are blue and five are orange.
  for (const star of [3, 4, 5]) out[`40400${star}`] = ['star-formation', QUALITY[star - 1]];
  // letters that call a corps to arms, by its trade
  const corps = ['swords-emblem', 'shield-echoes', 'daggers', 'life-support', 'star-swirl'];
  // The two digits in the middle run on through all corps, 01 to 06 for the first and 25 to 30 for
  // the fifth, while the quality starts again at green for each. With g = 2 and i = 4 the name is
  // 133161 and the colour orange.
  corps.forEach((d, g) => {
    for (let i = 1; i <= 6; i++) out[`13${g + 1}${String(g * 6 + i).padStart(2, '0')}1`] = [d, QUALITY[i]];
  });
  const dress = ['character', 'laurels', 'ribbon-medal', 'medal', 'photo-camera', 'three-friends'];
  // Seven digits here, 1110001 to 1160001. The colours are listed in the same order as the
  // drawings, so both lists must grow together.
  dress.forEach((d, i) => {
    out[`11${i + 1}0001`] = [d, [M.blue, M.gold, M.orange, M.bronze, M.teal, M.pink][i]];
  });
  return out;
}

/** Weapons made for one hero: race and rarity and number of the hero after "27". */
const OWN_WEAPONS: Record<string, Thing> = {
  270001: ['sword-smithing', M.steel],
  270002: ['plain-dagger', M.ice],
  270003: ['bordered-shield', M.bronze],
  271401: ['steel-door', M.steel],
  271402: ['thermometer-hot', M.red],
  271403: ['mp5', M.bronze],
  271501: ['wolverine-claws', M.ice],
  271502: ['dungeon-gate', M.steel],
  271503: ['lantern', M.gold],
  271505: ['two-handed-sword', M.blue],
  271510: ['lee-enfield', M.orange],
  272401: ['droplets', M.violet],
  272402: ['prism', M.ice],
  272403: ['harp', M.gold],
  272501: ['sai', M.teal],
  272502: ['katana', M.white],
  272503: ['brick-wall', M.violet],
  272508: ['wizard-staff', M.violet],
  273401: ['scythe', M.red],
  273402: ['wrench', M.green],
  273403: ['light-bulb', M.gold],
  273501: ['warhammer', M.orange],
  273502: ['paw', M.pink],
  273503: ['mailed-fist', M.bronze],
  273504: ['thermometer-scale', M.teal],
  273510: ['ray-gun', M.white],
  274401: ['bow-arrow', M.green],
  274402: ['crossed-pistols', M.gold],
  274403: ['raining', M.blue],
  274501: ['flanged-mace', M.gold],
  274502: ['lightning-trio', M.blue],
  274503: ['sickle', M.gold],
  274504: ['mountains', M.bronze],
  274508: ['feathered-wing', M.gold],
  275401: ['ladle', M.green],
  275402: ['pistol-gun', M.red],
  275403: ['flat-hammer', M.steel],
  275501: ['magic-lamp', M.red],
  275502: ['crossed-air-flows', M.violet],
  275503: ['meat-cleaver', M.orange],
  275504: ['flaming-trident', M.orange],
  275507: ['lantern-flame', M.teal],
};

/**
 * Where a name occurs twice the later table wins, so a hand-written entry replaces a generated
 * one. The keys are put together once, when the module loads.
 */
export const THINGS: Record<string, Thing> = { ...ranges(), ...MONEY, ...PROPS, ...OWN_WEAPONS };
