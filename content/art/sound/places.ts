/** Under which names the game plays the sounds of this folder. */

/** Skills and effects use the sounds' own names. */
export const EFFECTS = [
  'hit_blade',
  'hit_heavy',
  'hit_energy',
  'hit_claw',
  'swing',
  'shot',
  'laser',
  'arrow',
  'explosion',
  'nova',
  'holy',
  'thunder',
  'fire',
  'frost',
  'poison',
  'heal',
  'shield',
  'buff',
  'debuff',
  'stun',
  'psi',
  'summon',
  'rage',
  'death',
  'level',
  'march',
];

/** Clicks and events of the interface. */
export const INTERFACE: Record<string, string> = {
  click_default: 'click',
  click_ok: 'tab',
  click_cancel: 'close',
  click_close: 'close',
  click_dating: 'open',
  click_cangku: 'open',
  click_zhandou: 'swing',
  click_xuni: 'open',
  click_lianmeng: 'open',
  click_zhanjian: 'open',
  click_hero_star: 'click',
  click_model: 'tab',
  click_hero_story: 'open',
  click_hero_card: 'tab',
  click_chat: 'tab',
  guild_sign: 'coin',
  lottery_bg: 'draw',
  lottery_one: 'star',
  lottery_ten: 'level',
  lottery_card: 'card',
  lottery_best: 'best',
  evocation_1: 'summon',
  evocation_10: 'summon',
  get_reward: 'reward',
  pack_compose: 'forge',
  equip_success: 'equip',
  forge_rune: 'forge',
  hero_up_level: 'level',
  hero_up_stage: 'level',
  hero_up_star: 'star',
  player_level_up: 'level',
  fight_result_success: 'victory',
  fight_result_fail: 'defeat',
  show_tooltip: 'tab',
  zhanjian_unlock_success: 'reward',
};

/** Music by tune; scenes are named by their numbers. The first place has the file, the others share it. */
export const MUSIC: Record<string, string[]> = {
  lobby: ['audioBg/ui/dating', 'audioBg/scene/1001'],
  voyage: ['audioBg/scene/111'],
  shrine: ['audioBg/scene/112'],
  battle: ['audioBg/scene/101', 'audioBg/scene/302'],
  boss: ['audioBg/scene/102'],
  arena: ['audioBg/scene/103', 'audioBg/scene/203'],
  story: ['audioBg/ui/cg_music'],
  loading: ['audio/ui/loading'],
};

/** How loud the loudest moment of a sound is, in decibels: what comes often is soft. */
export const MUSIC_LEVEL = -19;
export const VOICE_LEVEL = -18;
const LEVELS: [level: number, names: string[]][] = [
  [-29, ['march']],
  [-25, ['click', 'tab', 'close', 'open', 'swing']],
  [-22, ['coin', 'equip', 'arrow', 'shot', 'laser', 'card']],
  [-16.5, ['explosion', 'nova', 'thunder', 'rage', 'summon', 'draw', 'victory', 'defeat', 'best']],
];
const USUAL = -19.5;
export const levelOf = (sound: string): number => LEVELS.find(([, names]) => names.includes(sound))?.[0] ?? USUAL;
