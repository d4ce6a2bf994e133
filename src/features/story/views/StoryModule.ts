import { Cache } from '#core/cache/Cache';
import { AudioManager } from '#core/device/AudioManager';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { type PlotRow, plotTable } from '#core/tables/t_plot';
import type { GObject } from '#engine/interface/GObject';
import { loader } from '#engine/stage/Loader';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { layoutText } from '#engine/stage/textLayout';
import type { StoryTxtItem as ItemFields, StoryView } from '#ui/fields/Story';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseModule } from '#ui/views/BaseModule';
import { LayerManager } from '#ui/views/LayerManager';
import { drawNearer } from '#widgets/drawNearer';
import { ShakeUtil } from '../ShakeUtil';

enum Kind {
  Dialogue = 1,
  Narration = 2,
  Film = 3,
}
/** The effect with which a dialogue begins. */
enum Effect {
  Shake = 1,
  Flicker = 2,
}
/** What leads to the next row of the plot. */
enum Transition {
  FadeIn = 1,
  Flicker = 2,
}
const LETTER = 50;
/** Milliseconds in which the next speaker takes the place of the one before. */
const TURN = 250;
/** Milliseconds that a complete line stays, unless the player presses. */
const READING = 3000;
const LINE = 1500;
/** The size with which a line appears. */
const SMALL = 0.7;
const FADE = 3000;
const FILM_SKY = 'sky.png';
/** How much of the film's picture is seen before its lamp burns. */
const NIGHT = 0.3;
const pictureOf = (background: string): string => URLManager.getImgUrl(`${background}.png`, PackNameEnum.Story);
const MUSIC: Record<number, string> = { 12001: 'cg_music' };

export class StoryTxtItem extends ListRenderer<string, ItemFields> {
  override setData(line: string): void {
    super.setData(line);
    this.view.txt_desc.text = line;
  }
}

/** Plays a plot: speakers with their lines, or text on a dark screen. */
export class StoryModule extends BaseModule<StoryView> {
  private plot = 0;
  private rows: PlotRow[] = [];
  private row?: PlotRow;
  private line = '';
  private written = 0;

  constructor() {
    super(ModuleType.Story, PackNameEnum.Story, 'StoryView', LayerManager.UI_Guide);
  }
  override initOptUI(): void {
    const { view } = this;
    view.storyBg.setPivot(0.5, 0.5);
    view.npcBg.on('loaded', this, this.comeForward);
    view.clickBg.on('click', this, this.hurry);
    view.btnNext.onClick(this, this.finish);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.StoryUpdate, this, (plot: number) => this.updateAll({ plot }));
  }
  override updateAll(data?: { plot: number }): void {
    if (!data || data.plot === this.plot) return;
    this.plot = data.plot;
    this.rows = [...plotTable.where({ plotId: this.plot })];
    this.row = undefined;
    this.clearFigures();
    const music = MUSIC[this.plot];
    if (music) AudioManager.playUIMusic(music);
    else for (const before of Object.values(MUSIC)) AudioManager.stopMusic(before);
    this.goOn();
  }

  /** Ends a row in its way. */
  private goOn(): void {
    if (this.row?.end === Transition.Flicker) ShakeUtil.inst.flicker(this.view, () => this.next());
    else this.next();
  }
  private next(): void {
    this.stop();
    const before = this.row?.end;
    // not with the first row: the loading screen waits for all that it asks for
    if (this.row) this.lookAhead();
    this.row = this.rows.shift();
    if (!this.row) {
      this.finish();
      return;
    }
    Dispatcher.event(LocalEventName.StoryGuidePlay);
    const { row, view } = this;
    const { background, kind, timing, voice } = row;
    if (voice) AudioManager.playVoice2(voice, 'story');
    this.showPicture(background ? pictureOf(background) : '');
    // without a background picture the dialogue is shown over the marching party
    const isOnMarch = !background && kind === Kind.Dialogue;
    view.blackBg.visible = !isOnMarch;
    if (isOnMarch) Dispatcher.raise(LocalEventName.EnterHandUp, false, false);
    if (before === Transition.FadeIn) ShakeUtil.inst.shade(view.storyBg);
    if (timing === Effect.Flicker) ShakeUtil.inst.flicker(view);
    if (kind === Kind.Narration) this.narrate(row);
    else if (kind === Kind.Dialogue) this.speak(row);
    else if (kind === Kind.Film) this.light(timing);
    else timer.callLater(this, this.goOn);
  }
  /** Asks for the places and speakers to come: on a slow line their words would stand alone. */
  private lookAhead(): void {
    for (const { background, speaker } of this.rows) {
      if (background) void loader.load(pictureOf(background), 'image');
      if (Number(speaker) > 0) void loader.load(URLManager.getHeroPictureUrl(speaker), 'image');
    }
  }
  private showPicture(url: string): void {
    const { storyBg } = this.view;
    if (url !== storyBg.url) storyBg.scale = 1;
    storyBg.url = url;
    if (url) drawNearer(storyBg);
  }
  private stop(): void {
    const { txtList, storyBg, lamp } = this.view;
    timer.clearAll(this);
    if (this.row?.voice) AudioManager.stopSound(this.row.voice, 'story');
    for (const moving of [txtList, storyBg, lamp, ...txtList.children]) Tween.clearAll(moving);
    lamp.visible = false;
    txtList.alpha = 1;
    storyBg.alpha = 1;
    this.clearAllShake();
  }

  // ---- dialogue

  private speak({ speaker, speakerName, text, timing, voice }: PlotRow): void {
    const { heroModel, nameTxt, nextTalkTxt, c_plot } = this.view;
    const name = Cache.role.playerInfo?.name ?? '';
    const isPicture = Number(speaker) > 0;
    this.turnTo(isPicture ? URLManager.getHeroPictureUrl(speaker) : '');
    heroModel.visible = !!speaker && !isPicture;
    if (heroModel.visible) heroModel.boneName = speaker;
    else heroModel.destroy();
    nameTxt.text = speakerName.replace('{name}', () => name);
    const words = text.replace('{name}', () => name).replaceAll('<br>', '\n');
    // where its lines end is clear before they are written: else letters at the edge jump
    const { lines } = layoutText(words, nextTalkTxt.style, nextTalkTxt.width);
    this.line = lines.map((line) => line.text).join('\n');
    this.written = 0;
    nextTalkTxt.text = '';
    c_plot.selectedPage = this.line ? 'dialogueBox' : 'neither';
    if (timing === Effect.Shake) ShakeUtil.inst.shake();
    // a spoken line says itself how long it takes
    if (voice && timing > Effect.Flicker) timer.once(timing, this, this.goOn);
    timer.loop(LETTER, this, this.write);
    this.write();
  }
  /** Whoever spoke last listens in the shade, as long as the player speaks or the next picture is on its way. */
  private turnTo(figure: string): void {
    const { npcBg, listener } = this.view;
    if (figure === npcBg.url) return;
    if (npcBg.url) listener.url = npcBg.url;
    for (const moving of [npcBg, listener]) Tween.clearAll(moving);
    listener.alpha = 1;
    npcBg.alpha = 0;
    npcBg.url = figure;
  }
  private comeForward(): void {
    const { npcBg, listener, storyBg } = this.view;
    // out of the dark together with the picture
    const time = storyBg.alpha < 1 ? LINE : TURN;
    Tween.to<GObject>(npcBg, { alpha: 1 }, time, 'quadOut');
    Tween.to<GObject>(listener, { alpha: 0 }, time, 'quadIn');
  }
  private clearFigures(): void {
    const { npcBg, listener, heroModel } = this.view;
    npcBg.url = '';
    listener.url = '';
    heroModel.destroy();
  }
  private write(): void {
    if (this.written >= this.line.length) this.rest();
    else this.tell(this.line.slice(0, ++this.written));
  }
  private tell(words: string): void {
    // a new line begins with its first letter
    if (!words.endsWith('\n')) this.view.nextTalkTxt.text = words;
  }
  private rest(): void {
    timer.clear(this, this.write);
    this.clearAllShake();
    // after a shake or a flicker the player goes on
    if (!this.row?.timing) timer.once(READING, this, this.goOn);
  }
  /** The first press completes the line, the second goes on. */
  private hurry(): void {
    const kind = this.row?.kind;
    if (kind !== Kind.Dialogue && kind !== Kind.Film) return;
    if (kind === Kind.Film || this.written >= this.line.length) {
      this.goOn();
      return;
    }
    this.written = this.line.length;
    this.tell(this.line);
    this.rest();
  }

  // ---- narration

  private narrate({ text, end }: PlotRow): void {
    const { txtList, c_plot, storyBg, dusk } = this.view;
    const lines = text.split('<br>');
    this.clearFigures();
    if (c_plot.selectedPage !== 'narrationList') {
      dusk.alpha = 0;
      Tween.to<GObject>(dusk, { alpha: 1 }, LINE);
    }
    c_plot.selectedPage = 'narrationList';
    txtList.data = lines;
    txtList.children.forEach((line, index) => {
      line.alpha = 0;
      line.setPivot(0.5, 0.5);
      line.scale = SMALL;
      Tween.to<GObject>(line, { alpha: 1, scaleX: 1, scaleY: 1 }, LINE, 'circOut', undefined, index * LINE);
    });
    Tween.to<GObject>(txtList, { alpha: 0 }, FADE, 'linear', () => this.goOn(), lines.length * LINE);
    // the next picture comes out of the dark
    if (end === Transition.FadeIn) Tween.to<GObject>(storyBg, { alpha: 0 }, lines.length * LINE + FADE);
  }

  // ---- film

  /** A tower in the dark: its lamp sparks, burns, and lights the picture. */
  private light(time: number): void {
    const { storyBg, lamp, blackBg, c_plot } = this.view;
    const beat = time / 12;
    this.clearFigures();
    c_plot.selectedPage = 'neither';
    blackBg.visible = true;
    this.showPicture(URLManager.getImgUrl(FILM_SKY, PackNameEnum.Story));
    storyBg.alpha = 0;
    lamp.visible = true;
    lamp.setPivot(0.5, 0.5);
    lamp.scale = 0.3;
    lamp.alpha = 0;
    Tween.to<GObject>(storyBg, { alpha: NIGHT }, beat);
    Tween.to<GObject>(lamp, { alpha: 0.6 }, beat, 'pulse', undefined, 1.5 * beat);
    Tween.to<GObject>(lamp, { alpha: 1, scaleX: 0.7, scaleY: 0.7 }, 2 * beat, 'bounceOut', undefined, 3 * beat);
    Tween.to<GObject>(storyBg, { alpha: 1 }, 3 * beat, 'quadOut', undefined, 4 * beat);
    Tween.to<GObject>(lamp, { alpha: 0, scaleX: 2.4, scaleY: 2.4 }, 4 * beat, 'quadOut', undefined, 5 * beat);
    timer.once(time, this, this.goOn);
  }

  private clearAllShake(): void {
    ShakeUtil.inst.stopShake();
    ShakeUtil.inst.clearFlicker();
  }

  private finish(): void {
    const { plot } = this;
    if (!plot) return;
    this.plot = 0;
    this.stop();
    // whoever skips it and presses on hears no more of it
    this.row = undefined;
    // the scene may stay for another plot, without the last words, and as dark as they left it
    const { c_plot, txtList } = this.view;
    txtList.data = [];
    if (c_plot.selectedPage === 'dialogueBox') c_plot.selectedPage = 'neither';
    Dispatcher.raise(LocalEventName.StoryEnd, plot);
  }
  override onHide(): void {
    this.plot = 0;
    this.stop();
    super.onHide();
  }
}
