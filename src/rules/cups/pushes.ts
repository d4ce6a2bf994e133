/*
 * Maps three cups to the commands that tell of their course, under one set of keys, so that code
 * for cups can pick a push by its part in the cup instead of by its command. `CupPushes` fixes the
 * record that comes with each key, and `cupPushes` fills the keys in for each cup. Keys that are
 * optional there are missing from at least one cup.
 */
import type { Command } from '#net/records';
import type {
  SFight,
  SGuess,
  SGuessNotify,
  SGuessResult,
  SMyRace,
  SOddUpdate,
  SPrepare,
  SRanks,
  SRelax,
  SRoomInfo,
  SRoomInfos,
  STextInfo,
} from '#protocol/pvp';
import * as told from '#protocol/tournament';

/** The pushes of a cup. The peak cup only tells that brackets have changed, and some may come without a record. */
export interface CupPushes {
  start: Command<null>;
  /**
   * The peak cup has none, so look whether it is there before using it.
   */
  prepare?: Command<SPrepare>;
  notify: Command<SGuessNotify>;
  /**
   * The record has one of two shapes or is null; tell them apart before reading fields.
   */
  guess: Command<SGuess | told.SPeakChampionGuess | null>;
  fight: Command<SFight>;
  /**
   * Only the peak cup has this one.
   */
  relax?: Command<SRelax>;
  rooms: Command<SRoomInfos | null>;
  /**
   * A single room, where `rooms` brings several.
   */
  final: Command<SRoomInfo | null>;
  over: Command<SRanks | null>;
  result: Command<SGuessResult | null>;
  race?: Command<SMyRace>;
  /**
   * Null brings no amount, which is not the same as 0 coins.
   */
  coin: Command<{ coin: number } | null>;
  odds: Command<SOddUpdate | null>;
  text: Command<STextInfo>;
}

/**
 * `satisfies` checks each cup against `CupPushes` but keeps the exact keys, so
 * `cupPushes.peakChampion.race` doesn't compile.
 */
export const cupPushes = {
  champion: {
    start: told.CMD_CHAMPION_START,
    prepare: told.CMD_CHAMPION_PREPARE,
    notify: told.CMD_CHAMPION_GUESS_NOTIFY,
    guess: told.CMD_CHAMPION_GUESS,
    fight: told.CMD_CHAMPION_FIGHT,
    rooms: told.CMD_CHAMPION_THIRTYTWO,
    final: told.CMD_CHAMPION_FOUR,
    over: told.CMD_CHAMPION_OVER,
    result: told.CMD_CHAMPION_GUESS_RESULT,
    race: told.CMD_CHAMPION_MY_RACE,
    coin: told.CMD_CHAMPION_COIN_CHANGE,
    odds: told.CMD_CHAMPION_ODD_UPDATE,
    text: told.CMD_CHAMPION_TEXT,
  },
  weekChampion: {
    start: told.CMD_WEEK_CHAMPION_START,
    prepare: told.CMD_WEEK_CHAMPION_PREPARE,
    notify: told.CMD_WEEK_CHAMPION_GUESS_NOTIFY,
    guess: told.CMD_WEEK_CHAMPION_GUESS,
    fight: told.CMD_WEEK_CHAMPION_FIGHT,
    rooms: told.CMD_WEEK_CHAMPION_SIXTYFOUR,
    final: told.CMD_WEEK_CHAMPION_EIGHT,
    over: told.CMD_WEEK_CHAMPION_OVER,
    result: told.CMD_WEEK_CHAMPION_GUESS_RESULT,
    race: told.CMD_WEEK_CHAMPION_MY_RACE,
    coin: told.CMD_WEEK_CHAMPION_COIN_CHANGE,
    odds: told.CMD_WEEK_CHAMPION_ODD_UPDATE,
    text: told.CMD_WEEK_CHAMPION_TEXT,
  },
  peakChampion: {
    start: told.CMD_PEAK_CHAMPION_START,
    notify: told.CMD_PEAK_CHAMPION_GUESS_NOTIFY,
    guess: told.CMD_PEAK_CHAMPION_GUESS,
    fight: told.CMD_PEAK_CHAMPION_FIGHT,
    relax: told.CMD_PEAK_CHAMPION_RELAX,
    rooms: told.CMD_PEAK_CHAMPION_SIXTYFOUR,
    final: told.CMD_PEAK_CHAMPION_EIGHT,
    over: told.CMD_PEAK_CHAMPION_OVER,
    result: told.CMD_PEAK_CHAMPION_GUESS_RESULT,
    coin: told.CMD_PEAK_CHAMPION_COIN_CHANGE,
    odds: told.CMD_PEAK_CHAMPION_ODD_UPDATE,
    text: told.CMD_PEAK_CHAMPION_TEXT,
  },
} satisfies Record<string, CupPushes>;
