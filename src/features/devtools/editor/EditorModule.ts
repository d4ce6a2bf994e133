/*
 * A workbench screen previews heroes with their skills, effects and scenes, and sends the recorded
 * shader variants to a server. Setting the editor type clears the preview and refills the choice
 * box; picking or typing a name then leads to showHero, showEffect or loadScene. The scene must
 * finish loading first, since its callback creates the format that a hero joins. Opening stops the
 * player's march and battle, and closing removes the figures and goes back to the march.
 */
import { FightLogic } from '#battle/FightLogic';
import { playEffect } from '#battle/HeroEffectCtr';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { editorScenesEntries } from '#core/tables/c_editor_scenes';
import { editorSkillsEntries } from '#core/tables/c_editor_skills';
import { type HeroRow, heroTable } from '#core/tables/t_hero';
import { monsterTable } from '#core/tables/t_monster';
import { type PointerEvent2D, stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import { Identity12 } from '#net/Identity';
import { AIUtils } from '#scene/ai/AIUtils';
import type { Effect3DBase } from '#scene/effects/Effect3DBase';
import { EffectMgr } from '#scene/effects/EffectMgr';
import { FightTimer } from '#scene/FightTimer';
import { FullScreenEffect } from '#scene/FullScreenEffect';
import { Format } from '#scene/fighters/Format';
import { Hero, Monster } from '#scene/fighters/Hero';
import { G } from '#scene/G';
import type { GameScene } from '#scene/GameScene';
import { HandupLogic } from '#scene/HandupLogic';
import { GridMgr } from '#scene/map/GridMgr';
import { Action } from '#scene/models/AnimatorCtr';
import type { Main } from '#ui/fields/Editor';
import { BaseModule } from '#ui/views/BaseModule';
import { LayerManager } from '#ui/views/LayerManager';
import { backToMarch } from '../backToMarch';
import { HttpUtil } from './HttpUtil';

const SCENE = 103;
/** The monster at which skills are aimed. */
const DUMMY = 20001;
/** How far from the hero it stands: aside, and in rows ahead. */
const ASIDE = -3;
/**
 * Counted in grid heights, so the distance follows the size of the map's cells.
 */
const ROWS_AHEAD = 3;
/**
 * Distance per frame, not per second: 60 frames move the hero by 6.
 */
const STEP = 0.1;
const FILM_TIME = 10_000;
/**
 * Angle per unit dragged, so a drag of 100 turns the figure by 50 degrees.
 */
const TURN = 0.5;
/**
 * Fills the action box while no hero is shown; a hero replaces these names with its skill ids.
 */
const ACTIONS = ['idle', 'run', 'attack', 'skill1', 'skill2', 'die'];
/** Folders of films and of effects that somebody is still working on; the first that a name contains counts. */
const FOLDERS = ['cg/', 'cgtest/', 'test/'];
/** Of heroes with the same name, the last. */
const heroNamed = (name: string): HeroRow | undefined => heroTable.all().findLast((hero) => hero.name === name);

/**
 * The numbers serve as indexes of the type box, of the view's controller and of the messages in
 * loadNamed, so the order must match all three.
 */
enum EditorType {
  Hero,
  Skill,
  Scene,
  ShaderCompile,
}

/** Shows a hero with its skills, an effect, or a map, and lists the shaders that were compiled so far. */
export class EditorModule extends BaseModule<Main> {
  /**
   * Created when a scene has loaded; before that, showHero has nothing to add a hero to.
   */
  private format?: Format;
  private hero?: Hero;
  /**
   * Made at the first skill and used again until another scene loads or the screen closes.
   */
  private dummy?: Monster;
  private effect?: Effect3DBase;
  /** The skills of the hero shown. */
  private actions: number[] = [];
  /**
   * 1 while walking up the field, -1 while walking down, 0 when standing.
   */
  private way = 0;
  /**
   * Where the pointer was at the last event of a drag.
   */
  private lastX = 0;

  constructor() {
    super(ModuleType.Editor, PackNameEnum.Editor, 'Main', LayerManager.UI_Navbar);
  }
  private get scene(): GameScene {
    return G.sceneManager.gameScene;
  }
  override initOptUI(): void {
    const { editorTy, fc_box, fc_box_action, fc_input, btn_play, upBtn, downBtn } = this.view;
    editorTy.on('changed', this, () => {
      this.editorType = editorTy.selectedIndex;
    });
    fc_box.on('changed', this, () => this.load(fc_box.selectedIndex));
    fc_box_action.on('changed', this, this.playSkill);
    fc_input.sureBtn.onClick(this, () => this.loadNamed(fc_input.input_resourceName.text.trim()));
    btn_play.onClick(this, this.play);
    // Just the press is handled here; the release is caught on the whole stage by onUp.
    upBtn.on('down', this, () => this.walk(1));
    downBtn.on('down', this, () => this.walk(-1));
    // Runs the setter, which fills the choice box for the first time.
    this.editorType = EditorType.Hero;
  }

  get editorType(): EditorType {
    return this.view.editorTy.selectedIndex;
  }
  set editorType(type: EditorType) {
    const { editorTy, c, fc_box, btn_play } = this.view;
    editorTy.selectedIndex = type;
    c.selectedIndex = type;
    // The old preview goes before the box gets new entries, because the entries would no longer
    // belong to it.
    this.removeHero();
    this.removeEffect();
    if (type === EditorType.Hero) fc_box.items = heroTable.all().map(({ name }) => name);
    else if (type === EditorType.Skill) fc_box.items = editorSkillsEntries.all();
    else if (type === EditorType.Scene) fc_box.items = editorScenesEntries.all();
    // No entry counts as chosen until the user picks one.
    fc_box.selectedIndex = -1;
    btn_play.title = Lang.get(type === EditorType.ShaderCompile ? '保存' : '播放');
  }

  override onShow(data?: unknown): void {
    super.onShow(data);
    HandupLogic.ins.stop();
    // the player's own battle goes on in the background
    Cache.copy.cancelCopy();
    FightLogic.ins.stopCurFight();
    // A speed left over from a battle would otherwise also change the pace of the previews.
    FightTimer.scale = 1;
    this.loadScene(SCENE);
    stage.on('down', this, this.onDown);
    stage.on('up', this, this.onUp);
    timer.frameLoop(1, this, this.update);
  }
  override onHide(): void {
    stage.off('down', this, this.onDown);
    stage.off('up', this, this.onUp);
    // The screen can close in the middle of a drag, when onUp hasn't removed this listener yet.
    stage.off('move', this, this.turn);
    // Ends the frame updates and also a pending reveal of the scene, which loadScene registers on
    // the same timer.
    timer.clearAll(this);
    this.removeHero();
    this.removeEffect();
    this.removeDummy();
    this.scene.removePlayer();
    super.onHide();
    backToMarch();
  }
  /** An open home screen would keep the march from coming back. */
  protected override goBack(): void {
    this.dismiss();
  }

  // ---- what is shown

  private load(index: number): void {
    const { editorType } = this;
    // An index of -1, when nothing is chosen, gives an empty name.
    const name = this.view.fc_box.items[index] ?? '';
    if (editorType === EditorType.Hero) this.showHero(heroNamed(name));
    else if (editorType === EditorType.Skill) this.showEffect(name);
    else if (editorType === EditorType.Scene) this.loadScene(Number(name));
  }
  private loadNamed(name: string): void {
    const { editorType } = this;
    // Shader mode has no fourth message, so there the button passes all branches and does nothing.
    const missing = ['请输入英雄名字', '请输入技能名称', '请输入场景名称'][editorType];
    if (!name && missing) notices.roll(Lang.get(missing));
    else if (editorType === EditorType.Hero) this.showHero(heroNamed(name));
    else if (editorType === EditorType.Skill) this.showEffect(name);
    else if (editorType === EditorType.Scene) this.loadScene(Number(name));
  }
  private loadScene(sceneId: number): void {
    // The figures belong to the scene being left, so they are removed before the next one is
    // requested.
    this.removeEffect();
    this.removeHero();
    this.removeDummy();
    G.sceneManager.loadSceneById(sceneId, () => {
      const { scene } = this;
      // Loading takes time: the screen may have been closed meanwhile, and then no format may be
      // added.
      if (!this.isShow || !scene.objBox) return;
      this.format = new Format(Cache.role.entityId!, scene.objBox, true);
      // otherwise the party would reappear with the next push about it
      this.format.isFight = true;
      scene.addEntity(this.format.entityId, this.format);
      scene.poses.fightCameraAngle(false);
      // The scene is made visible a little after the format and the camera have been set.
      timer.once(100, this, () => {
        scene.visible = true;
      });
    });
  }

  /**
   * Both refusals return before removeHero, so an unknown name leaves the present hero on show.
   */
  private showHero(row?: HeroRow): void {
    if (!row) {
      notices.roll(Lang.get('没有这个英雄'));
      return;
    }
    if (!row.model) {
      notices.roll(Lang.get('请输入英雄名字'));
      return;
    }
    this.removeHero();
    if (!this.format || this.format.isDispose) return;
    const hero = new Hero();
    // The identity ends in the hero's id, and removeHero later passes it to the format to take the
    // hero out again.
    Object.assign(hero, { entityId: new Identity12(0, 0, 0, 0, row.id), posIndex: 2, gridpos: { x: 1, y: 0 } });
    hero.thero = row;
    hero.self = true;
    // Scale is a percentage: 120 grows the hero by 1.2, and a missing or zero scale counts as 100.
    hero.grow((row.scale || 100) / 100);
    // the marching party has been removed, so its cells are freed
    GridMgr.clear();
    this.format.addMember(hero);
    hero.load(URLManager.getHeroUrl(row.model));
    hero.play(Action.Idle);
    this.hero = hero;
    // The box below lists these in the same order, so its selected index is also the index here.
    // The basic attack comes first.
    this.actions = [row.basicSkill, ...row.skillsList];
    const { fc_box_action } = this.view;
    fc_box_action.items = this.actions.map(String);
    fc_box_action.selectedIndex = 0;
  }
  private removeHero(): void {
    // Also called when no hero is shown; the action box is then simply reset.
    if (this.hero) this.format?.removeMember(this.hero.entityId);
    this.hero = undefined;
    this.actions = [];
    this.view.fc_box_action.items = ACTIONS;
    this.view.fc_box_action.selectedIndex = -1;
  }
  private playSkill(): void {
    const { hero, scene } = this;
    // Without a selection the index is -1 and there is no skill, so the method returns.
    const skillId = this.actions[this.view.fc_box_action.selectedIndex];
    if (!hero || !skillId || !scene.objBox) return;
    this.dummy ??= this.makeDummy();
    const { x, y, z } = hero.transform.localPosition;
    // The position is cloned because set would otherwise move the hero itself. A hero at x = 1
    // gets its target at x = -2, three rows further along z.
    const place = hero.transform.localPosition.clone().set(x + ASIDE, y, z + ROWS_AHEAD * AIUtils.gh);
    this.dummy.transform.localPosition = place;
    playEffect(skillId, hero, this.dummy, FightLogic.ins);
  }
  private makeDummy(): Monster {
    const dummy = new Monster();
    // If the monster has no row, the figure still exists as a target, with an empty model name and
    // full size.
    const { model = '', scale = 100 } = monsterTable.get(DUMMY) ?? {};
    dummy.entityId = new Identity12(0, 0, 0, 0, DUMMY);
    dummy.grow(scale / 100);
    // Turned to face the hero, who looks up the field at 0.
    dummy.transform.localRotationEulerY = 180;
    this.scene.objBox!.addChild(dummy);
    dummy.load(URLManager.getHeroUrl(model));
    dummy.play(Action.Idle);
    return dummy;
  }

  private removeDummy(): void {
    this.dummy?.dispose();
    this.dummy = undefined;
  }

  /** Shows an effect by its name; full-screen effects are played over the screen. */
  private showEffect(name: string): void {
    this.removeEffect();
    // "cgtest/a" also contains "test/", so "cgtest/" has to stand before it in the list for the
    // name to count as a film.
    const folder = FOLDERS.find((each) => name.includes(each));
    const rest = name.replace(folder ?? '', '');
    if (folder === 'cg/') void FullScreenEffect.showAll([URLManager.getCGUrl(rest)], [FILM_TIME]);
    else if (folder === 'cgtest/') void FullScreenEffect.showAll([URLManager.getCGTestUrl(rest)], [FILM_TIME]);
    else {
      this.effect = EffectMgr.createEffect3DBase(name, 0, 1, this.scene.startZ);
      // An effect under test/ is created by its full name but loaded from the test folder, and
      // this has to happen before it is played.
      if (folder) this.effect.load(URLManager.getEffect3dTestUrl(rest));
      this.effect.play();
    }
  }
  private removeEffect(): void {
    this.effect?.dispose();
    this.effect = undefined;
  }

  private play(): void {
    const { editorType } = this;
    if (editorType === EditorType.Hero) this.playSkill();
    else if (editorType === EditorType.Skill) {
      // Stopping comes first so that an effect still running can be played again.
      this.effect?.stop();
      this.effect?.play();
    } else if (editorType === EditorType.ShaderCompile) void this.saveShaders();
  }
  private async saveShaders(): Promise<void> {
    const data: Record<string, object[]> = {};
    // Variants are grouped by shader: two variants of one shader become one key with two entries.
    // Without any record an empty object is sent.
    for (const [shader, subShaderIndex, passIndex, defineNames] of Shader3D.compiled ?? [])
      (data[shader] ??= []).push({ defineNames, passIndex, subShaderIndex });
    console.log('shander预编译参数:', JSON.stringify(data, null, 2));
    const answer = await HttpUtil.send('saveShaderCompile', { data });
    // No answer brings no notice; an answer with a nonzero errno is reported as a failure.
    if (answer) notices.roll(Lang.get(answer.errno ? '保存失败' : '保存成功'));
  }

  // ---- movement

  /** Moves the hero up or down the field while the button is held. */
  private walk(way: number): void {
    // Only the direction is stored here; update does the moving, frame by frame.
    this.way = way;
    if (this.hero) this.hero.transform.localRotationEulerY = way > 0 ? 0 : 180;
    this.hero?.play(Action.Run);
  }
  private update(): void {
    // With the direction at 0 this adds nothing, so a standing hero stays in place.
    if (this.hero) this.hero.transform.localPositionZ += this.way * STEP;
    // the party's own figure is moved by its side
    this.dummy?.update();
  }
  /** Dragging on the scene turns the figure. */
  private onDown({ target, stageX }: PointerEvent2D): void {
    // Presses on buttons and lists have other targets, so using them doesn't turn the figure.
    if (target !== stage.root && target !== this.view) return;
    this.lastX = stageX;
    stage.on('move', this, this.turn);
  }
  private turn({ stageX }: PointerEvent2D): void {
    // A hero takes precedence over an effect. Moving from 300 to 340 turns it by (340 - 300) * 0.5
    // = 20 degrees.
    const shown = this.hero ?? this.effect;
    if (shown) shown.transform.localRotationEulerY += (stageX - this.lastX) * TURN;
    this.lastX = stageX;
  }
  private onUp(): void {
    stage.off('move', this, this.turn);
    // A release that only ends a drag stops here; otherwise it would break off the action the hero
    // is playing.
    if (!this.way) return;
    this.way = 0;
    this.hero?.play(Action.Idle);
  }
}
