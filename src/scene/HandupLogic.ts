/*
 * Lets the party march on the spot of the game where no battle runs, and sends monsters at it.
 * `start` gives each hero a marching AI and sets two loops on the page timer, one for waves and
 * one for the sound of steps, while talk paces itself on the battle clock. `stop` clears both
 * clocks and leaves the heroes idle. `isStop` guards both, so repeated calls do nothing.
 */
import { Vector3 } from 'three/src/math/Vector3.js';
import { Cache } from '#core/cache/Cache';
import { AudioManager } from '#core/device/AudioManager';
import { Framework } from '#core/device/Framework';
import { URLManager } from '#core/screens/URLManager';
import { offlineTextTable } from '#core/tables/t_offline_text';
import { MathUitl } from '#core/values/MathUitl';
import { timer } from '#engine/stage/Timer';
import { Identity12 } from '#net/Identity';
import { AIHandup } from './ai/AIHandup';
import { AIUtils } from './ai/AIUtils';
import { MoveAI } from './ai/MoveAI';
import { FightTimer } from './FightTimer';
import type { HeadObject } from './fighters/HeadObject';
import { Monster } from './fighters/Hero';
import type { GameScene } from './GameScene';
import { MapMove } from './map/MapMove';
import { Action } from './models/AnimatorCtr';

/**
 * Milliseconds by which a hero's attack comes before the moment of meeting.
 */
const SWING_BEFORE = 1000;
/**
 * Milliseconds of battle time between two sayings.
 */
const TALK_PAUSE = 5000;
/** Length of the marching sound in milliseconds. */
const STEPS = 1240;

/** Shows the party marching and fighting while the player does nothing. The server doesn't know these fights. */
export class HandupLogic {
  static readonly ins = new HandupLogic();
  isStop = true;
  readonly interval = 5000;
  private scene?: GameScene;
  /**
   * Counts on through all marches, so that each monster gets a new identity.
   */
  private monsters = 0;

  /**
   * Does nothing while a march runs, before the party exists, during a battle or until the idle
   * data has arrived.
   */
  start(scene: GameScene): void {
    const { player } = scene;
    if (!this.isStop || !player || player.isFight || !Cache.handup.isInit) return;
    this.isStop = false;
    this.scene = scene;
    scene.gray = false;
    player.stop();
    player.resetPosition();
    // The AIs are added between the party's `stop` and `start`, after its positions have been
    // reset.
    for (const hero of player.members.values()) this.playerAddHandupAI(hero);
    player.start();
    // Ends a pause or a faster speed that a battle has left on the clocks.
    FightTimer.scale = 1;
    timer.loop(this.interval, this, this.wave);
    timer.loop(STEPS, this, this.tread);
    scene.poses.moveCameraAngle();
    this.talk();
  }
  /**
   * A hero without a table row is logged and gets no marching AI, so waves pass it over too.
   */
  private playerAddHandupAI(hero: HeadObject): void {
    if (!hero.thero) {
      Framework.logError(`playerAddHandupAI 找不到英雄配置 t_hero id=${hero.attr.heroId}`);
      return;
    }
    const march = new AIHandup();
    // One row of the grid in the time for one row, the same pace at which monsters come.
    march.speed = AIUtils.gh / AIUtils.gtime;
    march.skillId = hero.thero.basicSkill;
    hero.addAI(march);
  }
  stop(): void {
    if (this.isStop) return;
    this.isStop = true;
    timer.clearAll(this);
    // The pause between two sayings runs on this clock, so clearing the page timer alone would
    // leave it pending.
    FightTimer.timer.clearAll(this);
    this.scene?.player?.stop();
    this.scene?.player?.play(Action.Idle);
  }

  private get heroes(): HeadObject[] {
    return [...(this.scene?.player?.members.values() ?? [])];
  }
  private tread(): void {
    // A screen over the party silences the steps, whereas waves go on as long as the scene is
    // visible.
    const isHeard = this.scene?.isSeen && !AudioManager.isPlayingDating;
    if (isHeard && this.heroes.some(({ animatorCtr }) => animatorCtr.curname === Action.Run))
      AudioManager.playVoice('march');
  }
  /** Every few seconds monsters attack some of the heroes. */
  private wave(): void {
    const { models } = Cache.handup;
    const { scene } = this;
    if (!models.length || !scene?.objBox || !scene.visible) return;
    // When the party has come too far, no new wave comes until the heroes under attack are done;
    // only then does the map begin anew.
    if (MapMove.isFar) {
      // nobody may be left behind
      if (this.heroes.some(({ curAI }) => curAI instanceof AIHandup && curAI.isAttacked)) return;
      MapMove.beginAnew();
    }
    for (const hero of this.heroes) {
      const { curAI } = hero;
      // The draw is 0 or 1, and 1 passes the hero over, so about half of the marching heroes are
      // attacked.
      if (MathUitl.random(0, 1) || !(curAI instanceof AIHandup)) continue;
      // An even number from 20 to 40, so that half of it is a whole number of rows.
      const rows = MathUitl.random(10, 20) * 2;
      const model = models[MathUitl.random(0, models.length - 1)]!;
      const { x, z } = hero.transform.localPosition;
      const monster = new Monster();
      monster.entityId = new Identity12(0, 1, 1, ++this.monsters);
      monster.headHeight = model.headHeight;
      monster.grow(model.scale / 100);
      monster.isShowHp = true;
      monster.headHp.phyleVisible = false;
      monster.transform.localPosition = new Vector3(x, 0, z + rows * AIUtils.gh);
      scene.objBox.addChild(monster);
      monster.load(URLManager.getHeroUrl(model.name));

      const run = new MoveAI();
      run.setPosition(x, z);
      // The monster runs to where the hero stands now, while the hero comes towards it at the same
      // pace, so they meet halfway. With 30 rows, each has covered 15 after 15 times `gtime`, and
      // the attack is set one second before that.
      run.time = rows * AIUtils.gtime;
      monster.addAI(run);
      monster.start();
      curAI.addAtkTarget(monster, run.time / 2 - SWING_BEFORE);
    }
  }
  /** One hero at a time says something. */
  private talk(): void {
    // the last word may have ended after the march
    if (this.isStop) return;
    const texts = offlineTextTable.all().filter((row) => row.text);
    // Heroes are asked in order, each with an even chance, so of three the first speaks in 1/2 of
    // the cases, the second in 1/4 and the third in 1/8.
    const speaker = this.heroes.find(() => !MathUitl.random(0, 1));
    if (!speaker || !texts.length) return;
    const { text } = texts[MathUitl.random(0, texts.length - 1)]!;
    // The pause begins when the saying has ended, and stands still while the battle clock does.
    speaker.headHp.setTalk(text, () => FightTimer.timer.once(TALK_PAUSE, this, this.talk));
  }
}
