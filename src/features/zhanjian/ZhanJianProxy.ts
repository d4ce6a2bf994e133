/*
 * Turns calls from the views into requests to the warship service of the server. Nothing is
 * checked or cached here: callers decide beforehand whether a step is possible, and read the
 * outcome from the Cache once their callback runs.
 */
import { NetProxy } from '#protocol/NetProxy';

type Done = (() => void) | null;
/**
 * Looked up at each call and not once at import, so the service may be set up after this module is
 * loaded.
 */
const zhanjian = () => NetProxy.zhanjian;

/** Requests about the warships. The server pushes the new state before it answers. */
export class ZhanJianProxy {
  unLockZhanJian(type: number, done: Done = null): void {
    zhanjian().async_unlockZhanJian(this, done, null, type);
  }
  upgradeZhanJian(type: number, flag: number, done: Done = null): void {
    zhanjian().async_upgradeZhanJian(this, done, null, type, flag);
  }
  upgradeZhanJianSkill(type: number, done: Done = null): void {
    zhanjian().async_upgradeZhanJianSkill(this, done, null, type);
  }
  jingLianZhanJian(type: number, done: Done = null): void {
    zhanjian().async_jingLianZhanJian(this, done, null, type);
  }
  starZhanJian(type: number, done: Done = null): void {
    zhanjian().async_starZhanJian(this, done, null, type);
  }
  resetZhanJian(type: number, done: Done = null): void {
    zhanjian().async_resetZhanJian(this, done, null, type);
  }
  /**
   * The order is ship, item, amount. All three are plain numbers, so the compiler does not notice
   * when two of them are swapped.
   */
  eatZhanJianDan(type: number, danId: number, danCount: number, done: Done = null): void {
    zhanjian().async_addFirePower(this, done, null, type, danId, danCount);
  }
  activeZhanJianFashion(skin: number, done: Done = null): void {
    zhanjian().async_unlockZhanJianFashion(this, done, null, skin);
  }
  /**
   * Takes no callback, so a caller cannot chain a step to the answer and has to rely on the pushed
   * state.
   */
  starZhanJianFashion(skin: number): void {
    zhanjian().async_starZhanJianFashion(this, null, null, skin);
  }
  /** Puts a skin on; for the one that is on, takes it off. */
  changeZhanJianFashion(skin: number, done: Done = null): void {
    zhanjian().async_equipZhanJianFashion(this, done, null, skin);
  }
  /** Chooses the ship for a kind of battle; 0 for none. */
  fightZhanJianFashion(copyType: number, type: number, teamId = 0, done: Done = null): void {
    zhanjian().async_equipZhanJian(this, done, null, copyType, type, teamId);
  }
  activeZhanJianRelation(id: number, done: Done = null): void {
    zhanjian().async_activeZhanJianRelation(this, done, null, id);
  }
  getChapterTaskReward(chapter: number): void {
    zhanjian().async_getStarTrekChapterReward(this, null, null, chapter);
  }
}
