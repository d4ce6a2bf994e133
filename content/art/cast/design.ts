/**
 * Invents looks for heroes that nobody has drawn up by hand. The number of a hero walks through the
 * tables of the race in steps of different length, so that neighbours never share their main marks.
 */

import type { CreatureLook, Plan } from '../figure/creature';
import type { Face } from '../figure/face';
import type { Back, Chest, Headgear, Lower, Shoulder } from '../figure/gear';
import type { Hair } from '../figure/hair';
import type { Career, Colours, Look, Race, Skull } from '../figure/hero';
import type { Weapon } from '../figure/weapons';

/**
 * Splits six space-separated hex numbers and puts '#' before each, in the fixed order main,
 * second, metal, trim, glow, dark. The first human line thus gives main '#3a74c8' and glow
 * '#5ad8ff'. The cast to six strings checks nothing at run time: a line with five numbers would
 * leave dark undefined.
 */
const C = (line: string): Colours => {
  const [main, second, metal, trim, glow, dark] = line.split(' ').map((c) => '#' + c) as [
    string,
    string,
    string,
    string,
    string,
    string,
  ];
  return { main, second, metal, trim, glow, dark };
};

/**
 * What one race may wear and be coloured with. The lists are read by a number modulo their length,
 * so none may be empty, and an entry written twice, such as 'none', simply comes up more often.
 */
interface Style {
  colours: Colours[];
  skin: string[];
  hair: string[];
  iris: string[];
  headgear: Headgear[];
  back: Back[];
  shoulder: Shoulder[];
  chest: Record<Career, Chest[]>;
  marks: NonNullable<Face['mark']>[];
}

/**
 * Order and length of these lists are part of every invented look: adding or moving one entry
 * gives other marks to heroes who already have a number. Machines have a single white for skin,
 * hair and iris, so those picks give '#ffffff' for any number. Creatures take only the colours
 * from here.
 */
const STYLE: Record<Race, Style> = {
  human: {
    colours: [
      '3a74c8 e8ecf4 b4bece e8b64a 5ad8ff 2a3152',
      'c84a34 f0e2cc 9aa2b4 e0a848 ffb04a 3a2a38',
      '3f8a5a e8e0c0 a4b0a8 d8a84a 8affb0 28382f',
      'e0a83a 3c4460 b0b8c8 f0c86a ffe07a 343850',
      '7a5ac0 e4def4 aab0cc e0b45a c09aff 302a50',
      '3a4258 e0603a 7a859c c8d0dc ff7a4a 23283a',
      '2f98a8 f4f0e0 b8c4cc e8b04a 7affea 25394a',
      'a03a5a f0d8d0 a8a4b4 e0b060 ff8aa0 38243a',
    ].map(C),
    skin: ['f8d8bc', 'f0c49c', 'd89a6c', 'b87850', '8a5638', 'fbe2ce'].map((c) => '#' + c),
    hair: ['2a2228', '7a4a2c', 'e8c060', 'c85a2a', '3a4a78', 'd8dce8', '8a2a34', '3f7a6a'].map((c) => '#' + c),
    iris: ['3a8ae0', '4aa860', 'b8782a', '8a5ad0', '5a6a88'].map((c) => '#' + c),
    headgear: ['none', 'goggles', 'headset', 'mask', 'visor', 'none', 'helm', 'hood'],
    back: ['scarf', 'none', 'pack', 'cape', 'scarf'],
    shoulder: ['one', 'plates', 'none', 'dome', 'fur', 'fins'],
    chest: {
      melee: ['plate', 'coat', 'straps'],
      ranged: ['suit', 'coat', 'straps'],
      tank: ['plate', 'core', 'plate'],
      healer: ['coat', 'robe', 'suit'],
    },
    marks: ['none', 'scar', 'none', 'stripe', 'paint', 'none'],
  },
  psionic: {
    colours: [
      '6a3fc0 e8d8ff b8a8e0 e8bc5a cc8aff 322050',
      '1f8f9c dff6f4 9cc4cc d8e4ec 5affec 1c3048',
      'b03a9a fbdcf4 c8a8cc f0c070 ff8ae8 3c1c44',
      '3a50b8 dce4ff a8b4dc d0b8ff 8aa8ff 20264e',
      '3f9a7a e4fbe8 a8ccbc e0d090 8affc0 1e3a3a',
      'd88a4a fff0d8 d0b8a4 f4dca0 ffcc7a 46304a',
      '4a4468 c8b8e8 8a84a8 b87ae0 e07aff 221e38',
    ].map(C),
    skin: ['e6d4f6', 'cfdcf6', 'b8a8e0', 'd4f0ec', 'f4dcec', 'a8b4e0'].map((c) => '#' + c),
    hair: ['dcd0ff', 'b0f0f0', 'f0a8e0', '5a4a98', 'f4f4ff', '8ac8a8', '3a2a5c'].map((c) => '#' + c),
    iris: ['b05af0', '2ad0d0', 'f05ac0', '6a7af8', 'f0b84a'].map((c) => '#' + c),
    headgear: ['circlet', 'none', 'hood', 'crown', 'mask', 'circlet', 'wizard'],
    back: ['shards', 'disc', 'none', 'cape', 'energy'],
    shoulder: ['crystal', 'fins', 'none', 'plates'],
    chest: {
      melee: ['coat', 'straps', 'plate'],
      ranged: ['robe', 'coat', 'suit'],
      tank: ['plate', 'core', 'plate'],
      healer: ['robe', 'robe', 'coat'],
    },
    marks: ['third', 'none', 'tears', 'runes', 'none'],
  },
  machine: {
    colours: [
      'd8dee8 e04a3a dbe2ec e0503c 4ae0ff 343a4e',
      'd89a32 3a4054 d8a444 586078 ffe06a 2c303e',
      '3a8ac8 e8ecf4 5aa0d8 d8e0ea 7affff 2a3450',
      '4a5068 2a2e3e 6a738c b83a4a ff4a5a 20232f',
      '5aa86a f0e8cc 6cb87c e8dcae c8ff7a 2e3c3a',
      '8a5ac8 e8e0f8 9a72d0 d8c8f0 ff9aff 30284a',
      'c8603a 3c3a48 cc7048 8a8c9a ffb45a 302a34',
      '7a8698 d0a050 9aa6b8 d8a850 7ad0ff 2a2f3c',
    ].map(C),
    skin: ['#ffffff'],
    hair: ['#ffffff'],
    iris: ['#ffffff'],
    headgear: ['none', 'none', 'horns', 'none', 'halo'],
    back: ['pack', 'energy', 'cape', 'none', 'disc'],
    shoulder: ['dome', 'fins', 'spikes', 'plates'],
    chest: { melee: ['core'], ranged: ['core'], tank: ['core'], healer: ['core'] },
    marks: ['none'],
  },
  god: {
    colours: [
      'f6f2e6 a8d0f0 f0ead8 e8b64a ffe88a 7a7090',
      'c83a30 f6e8c8 f0c052 f8dc8a fff08a 5c2430',
      '2f55a8 e8eef8 dfe6f4 e8b84a 8ad4ff 2a3464',
      '3f9a6a f4ecd4 e8dcb0 e8b64a 9aff8a 3c4a40',
      'e08ab0 fff0f4 f4e0e4 f0c06a ffb8d8 6a4460',
      '6a4ab0 f0e8fc e4dcf0 f0c860 d0a8ff 342858',
      'e8a03a fff4dc f0d088 fbe6a8 ffe06a 6a4428',
    ].map(C),
    skin: ['fce0c8', 'e8b48c', 'c88a5c', '9a6240', 'f4ece4', 'fbd0a8'].map((c) => '#' + c),
    hair: ['f6d674', 'f4f4fa', 'b8562e', '3a2c40', 'f0b0c0', '7ac0d8', 'e8843a'].map((c) => '#' + c),
    iris: ['4a9ae8', 'f0b03a', '4ab85a', 'a05ae0', '5ad0e0'].map((c) => '#' + c),
    headgear: ['halo', 'crown', 'circlet', 'crest', 'antlers', 'none', 'halo'],
    back: ['feather', 'disc', 'cape', 'none', 'energy', 'feather'],
    shoulder: ['wings', 'one', 'none', 'plates', 'fur'],
    chest: {
      melee: ['plate', 'straps', 'plate'],
      ranged: ['plate', 'robe', 'coat'],
      tank: ['plate'],
      healer: ['robe'],
    },
    marks: ['none', 'runes', 'none', 'paint', 'none'],
  },
  demon: {
    colours: [
      '8a1c3c 2c1828 6a5064 e0a050 ff5a7a 2a1426',
      '3a2448 b8283c 5a5570 b03a4a ff3a4a 1e1428',
      '3c7a34 7a4a8a 8a8a6a d8c060 b8ff3a 2c2838',
      'c85a24 3a2028 7a6468 e8b060 ffa03a 34181c',
      '2c5a80 c0d0dc 6a7a90 a0c4d8 5ac8ff 18283c',
      '6a2a8a d8a0d0 705a80 d88ae0 f06aff 2a1438',
      '4a4440 d8a04a 6c6668 c89a50 ffc04a 221e22',
    ].map(C),
    skin: ['f0b8b0', 'c84a3a', 'c8b4c8', '8fc46a', '6a9ac8', 'a05ab0', 'd8d0d4', 'e08a4a'].map((c) => '#' + c),
    hair: ['e83a5a', '2a1a24', 'e8e4f0', '8a4ab0', 'f08a2a', '3a6a8a', 'b8e04a'].map((c) => '#' + c),
    iris: ['ffc02a', 'ff4a4a', 'ff8af0', '7aff6a', '5ad8ff'].map((c) => '#' + c),
    headgear: ['horns', 'ram', 'none', 'horns', 'hood', 'crown', 'mask', 'helm'],
    back: ['bat', 'none', 'cape', 'scarf', 'bat'],
    shoulder: ['spikes', 'none', 'fur', 'plates', 'spikes'],
    chest: {
      melee: ['coat', 'straps', 'plate'],
      ranged: ['straps', 'coat', 'suit'],
      tank: ['plate', 'straps', 'bare'],
      healer: ['robe', 'coat'],
    },
    marks: ['none', 'cracks', 'scar', 'none', 'runes', 'tears'],
  },
};

/**
 * Chosen by career alone; the race merely shifts where in the list the count begins.
 */
const WEAPONS: Record<Career, Weapon[]> = {
  melee: ['greatsword', 'daggers', 'katana', 'spear', 'scythe', 'claws', 'sword', 'axe'],
  ranged: ['rifle', 'bow', 'pistols', 'orb', 'cannon'],
  tank: ['shield', 'hammer', 'mace', 'fists', 'axe'],
  healer: ['staff', 'scepter', 'orb'],
};
/**
 * Doubled entries set the shares: half of the melee, ranged and healer numbers become 'lady'.
 * Tanks are never 'lady' or 'small', and the eye opening in designHero follows from that.
 */
const BUILDS: Record<Career, Look['build'][]> = {
  melee: ['lean', 'lady', 'strong', 'lady'],
  ranged: ['lady', 'lean', 'small', 'lady'],
  tank: ['strong', 'giant', 'strong'],
  healer: ['lady', 'lean', 'lady', 'small'],
};
/**
 * For all builds but 'lady'. Six entries walked in steps of five go back one place with each
 * number; a length divisible by five would stop the walk on one entry.
 */
const HIS: Hair[] = ['spiky', 'short', 'swept', 'tail', 'mohawk', 'wild'];
/**
 * For the 'lady' build, under the same step and the same limit on the length as the list above.
 */
const HERS: Hair[] = ['long', 'bob', 'tail', 'twin', 'braid', 'wild'];
const SKULLS: Skull[] = ['visor', 'cyclops', 'twin', 'jaw', 'dome'];
/**
 * Keeps the lower part in keeping with the chest: a robe always gets its gown and a coat its
 * tails, while plate still varies among three.
 */
const LOWER: Record<Chest, Lower[]> = {
  plate: ['tassets', 'loin', 'skirt'],
  core: ['belt', 'loin', 'tassets'],
  robe: ['gown'],
  coat: ['tails'],
  suit: ['belt', 'skirt'],
  straps: ['loin', 'tails', 'belt'],
  bare: ['loin', 'belt'],
};

/**
 * Computes a look from number, race and career alone, without chance, so the same three always
 * give the same hero. The number must be whole and not negative, or the table index falls outside.
 * The lengths of the race's and career's names serve as offsets, which sets groups apart; renaming
 * one would change its heroes. Human melee hero 9 gets colours (9 * 3 + 5) % 8 = 0, the first
 * palette, and build (9 + 5) % 4 = 2, 'strong'.
 */
export function designHero(n: number, race: Race, career: Career): Look {
  const s = STYLE[race];
  // steps that share no factor with the tables' lengths visit every entry
  const pick = <T>(a: readonly T[], step: number, off = 0): T => a[(n * step + off) % a.length]!;
  // Settled first, because hair, lashes, eye opening and sternness all depend on it.
  const build = pick(BUILDS[career], 1, race.length),
    lady = build === 'lady',
    small = build === 'small';
  // The chest must be known before the lower part, whose list it selects. Human melee hero 9 takes
  // chest 9 % 3 = 0, 'plate', then (9 + 5) % 3 = 2, 'skirt'.
  const chest = pick(s.chest[career], 1),
    lower = pick(LOWER[chest], 1, race.length);
  const colours = pick(s.colours, 3, career.length);
  const heavy = career === 'tank';
  // Kept in a name because two later choices look at it: a hood over a robe leaves no shoulder
  // pieces, and a crest fixes the colour of the brows.
  const headgear = pick(s.headgear, 3, race.length + career.length);
  // Fierce faces get slant 0.7, above the 0.2 to 0.56 of the others, and sterner mouths. It is
  // asked before 'lady', so a demon lady is as stern as the rest but keeps her lashes.
  const fierce = race === 'demon' || heavy;
  // One number in four, 1, 5, 9 and so on, and never a human.
  const lit = race !== 'human' && n % 4 === 1;
  // Brows repeat the pick of the hair colour, so both need the same step and offset to match. The
  // tail is spread in so that the key is absent where there is none: demon 3 has no tail, 4 a
  // blade, 5 an arrow. Gods with even numbers go without sleeves whatever their chest.
  return {
    race,
    career,
    build,
    colours,
    chest,
    lower,
    heavy,
    weapon: pick(WEAPONS[career], 3, race.length),
    shoulder: chest === 'robe' && headgear === 'hood' ? 'none' : pick(s.shoulder, 3, career.length),
    back: pick(s.back, 2, career.length),
    headgear,
    hair: pick(lady ? HERS : HIS, 5, race.length),
    hairColour: pick(s.hair, 3, career.length),
    skull: pick(SKULLS, 2, career.length),
    sleeves: !(chest === 'straps' || chest === 'bare' || (race === 'god' && n % 2 === 0)),
    ...(race === 'demon' && n % 3 !== 0 ? { tail: n % 2 ? ('arrow' as const) : ('blade' as const) } : {}),
    face: {
      skin: pick(s.skin, 5, career.length),
      iris: pick(s.iris, 2, race.length),
      brow: headgear === 'crest' ? '#4a3020' : pick(s.hair, 3, career.length),
      slant: fierce ? 0.7 : 0.2 + (n % 4) * 0.12,
      open: small ? 1.1 : lady ? 1 : heavy ? 0.74 : 0.82,
      stern: fierce ? 0.75 : lady ? 0.05 : 0.3 + (n % 3) * 0.2,
      lashes: lady,
      mouth: pick(
        fierce ? (['grim', 'fangs', 'smirk'] as const) : (['calm', 'smile', 'smirk'] as const),
        1,
        race.length,
      ),
      lit,
      mark: pick(s.marks, 1, career.length),
      markColor: colours.glow,
    },
  };
}

/**
 * The default plan below counts with a written 6, which must follow the length of this list.
 */
const PLANS: Plan[] = ['beast', 'floater', 'crawler', 'serpent', 'slime', 'ship'];
/**
 * Derives a creature from its number, with the palettes of its race; a caller may set the plan
 * itself. Bulk and spikes run through tenths from 0 to 0.9, since 37 and 53 share no factor with
 * 10. Human creature 3 is a serpent with bulk 0.1, spikes 0.3, armour, one eye and horns. Armour
 * and the single eye both fall on n % 4 === 3, so outside the machines they come together.
 */
export function designCreature(n: number, race: Race, plan: Plan = PLANS[n % 6]!): CreatureLook {
  const s = STYLE[race];
  return {
    race,
    plan,
    colours: s.colours[(n * 3 + 1) % s.colours.length]!,
    size: 1,
    bulk: ((n * 37) % 10) / 10,
    spikes: ((n * 53 + 4) % 10) / 10,
    armour: race === 'machine' || n % 4 === 3 ? 1 : 0,
    eyes: ([2, 3, 2, 1] as const)[n % 4]!,
    horns: race === 'demon' || n % 3 === 0,
  };
}
