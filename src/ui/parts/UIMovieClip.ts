/*
 * Plays frame animations whose package may still be loading, and keeps used ones for later. A clip
 * holds the wanted frame, play state and settings itself, passes changes on to its movie if there
 * is one, and replays them once the movie is built. On the stage it counts its package as used.
 * Clips handed back wait in lists by package, from which `get` takes them before it makes new
 * ones.
 */
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { GComponent } from '#engine/interface/GComponent';
import type { GMovieClip } from '#engine/interface/GMovieClip';
import { AssetsManager } from '#ui/packages/AssetsManager';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { PackageManager } from '#ui/packages/PackageManager';

type Settings = Parameters<GMovieClip['setPlaySettings']>;

/** A frame animation that can be used before its package has loaded: settings are applied then. */
export class UIMovieClip extends GComponent {
  private movie?: GMovieClip | null;
  /**
   * Made when first wanted and kept when taken off, so that it can be shown again.
   */
  private mirror?: GMovieClip | null;
  /** Where the mirrored copy stands; none while there is only one. */
  private beside?: { x: number; y: number };
  private settings?: Settings;
  private runs = true;
  private at = 0;

  constructor(
    readonly packageName: PackNameEnum,
    readonly resName: string,
  ) {
    super();
    this.touchable = false;
    if (PackageManager.isPackageLoaded(packageName)) this.onLoaded();
    else {
      // whoever loads it: the clip's own attempt may fail
      Dispatcher.on(LocalEventName.PackageLoaded, this, this.onPkgLoaded);
      // The listener comes first, so that even an event raised during this call is heard.
      void PackageManager.load(packageName);
    }
  }

  private get movies(): GMovieClip[] {
    return [this.movie, this.mirror].filter((each) => !!each);
  }
  /**
   * Before the movie exists this is the frame asked for; playing doesn't move `at`.
   */
  get frame(): number {
    return this.movie?.frame ?? this.at;
  }
  set frame(frame: number) {
    this.at = frame;
    for (const movie of this.movies) movie.frame = frame;
  }
  /**
   * What was last asked for: it stays true when a limited number of plays has run out.
   */
  get playing(): boolean {
    return this.runs;
  }
  set playing(playing: boolean) {
    this.runs = playing;
    for (const movie of this.movies) movie.playing = playing;
  }
  setPlaySettings(...settings: Settings): void {
    this.settings = settings;
    this.movie?.setPlaySettings(...settings);
    // The copy gets no end callback, or it would be called twice.
    const [first, last, plays, restOn] = settings;
    this.mirror?.setPlaySettings(first, last, plays, restOn);
  }
  /**
   * Replaces the stored settings, along with the end callback that `autoRemove` put there.
   */
  play(times = 0): void {
    this.setPlaySettings(0, -1, times);
    this.playing = true;
    this.visible = true;
  }
  /**
   * Handing the clip back goes first: `isRemove` then changes nothing, as `push` takes it off its
   * parent anyway.
   */
  stop(isReturnPool = false, isRemove = false): void {
    if (isReturnPool) UIMovieManager.push(this);
    else {
      if (isRemove) this.removeFromParent();
      this.playing = false;
      this.visible = false;
    }
  }
  /** Plays once, then removes itself; otherwise it plays on and on. */
  set autoRemove(isOnce: boolean) {
    // Just takes the clip off its parent; it is neither disposed nor handed back.
    if (isOnce) this.setPlaySettings(0, -1, 1, -1, () => this.removeFromParent());
    else this.setPlaySettings(0, -1, 0, -1);
  }
  /** Shows a mirrored copy as well. */
  setDouble(isDouble = true, offsetX = 0, offsetY = 0): void {
    this.beside = isDouble ? { x: offsetX, y: offsetY } : undefined;
    if (this.movie) this.showMirror();
  }

  override stageChanged(entered: boolean): void {
    super.stageChanged(entered);
    AssetsManager.putPkg(this.packageName, entered);
    // unused clips don't keep their pictures in memory
    if (entered && !PackageManager.isPackageLoaded(this.packageName)) void PackageManager.load(this.packageName);
  }
  override dispose(): void {
    // Otherwise a package that loads later would build a movie inside a disposed clip.
    Dispatcher.off(LocalEventName.PackageLoaded, this);
    // it may have been taken off
    this.mirror?.dispose();
    super.dispose();
  }

  private onPkgLoaded(pkg: PackNameEnum): void {
    if (pkg !== this.packageName) return;
    Dispatcher.off(LocalEventName.PackageLoaded, this);
    this.onLoaded();
  }
  private onLoaded(): void {
    this.movie = FuiUtil.createMc(this.resName, this.packageName);
    // The clip stays empty then, and doesn't try again, as it no longer listens.
    if (!this.movie) return;
    this.addChild(this.movie);
    // The order counts: the copy is placed by this width, and must exist before settings, frame
    // and play state are passed on to both.
    this.setSize(this.movie.width, this.movie.height);
    this.showMirror();
    if (this.settings) this.setPlaySettings(...this.settings);
    this.frame = this.at;
    this.playing = this.runs;
  }
  private showMirror(): void {
    if (!this.beside) {
      this.mirror?.removeFromParent();
      return;
    }
    this.mirror ??= FuiUtil.createMc(this.resName, this.packageName)!;
    this.mirror.scaleX = -1;
    // A scale of -1 makes it reach leftwards from its x. At a width of 100 and no offset it covers
    // 100 down to 0, the movie's own place; an offset of 100 puts it right beside.
    this.mirror.setXY(this.width + this.beside.x, this.beside.y);
    this.addChild(this.mirror);
  }
}

/** Keeps clips that nobody shows any more, so that others can use them. */
export class UIMovieManager {
  private static readonly idle = new Map<PackNameEnum, UIMovieClip[]>();

  /** A clip that plays from its first frame. Clips are named after their package unless told otherwise. */
  static get(
    pkg: PackNameEnum,
    x: number | null = null,
    y: number | null = null,
    scaleX: number | null = 1,
    scaleY: number | null = 1,
    name = PackNameEnum[pkg]!,
  ): UIMovieClip {
    const idle = UIMovieManager.idle.get(pkg) ?? [];
    const at = idle.findLastIndex(({ resName }) => resName === name);
    // Takes the clip handed back last, and out of the stored list itself, so that nobody else gets
    // it.
    const clip = at < 0 ? new UIMovieClip(pkg, name) : idle.splice(at, 1)[0]!;
    clip.setXY(x ?? clip.x, y ?? clip.y);
    // `push` doesn't reset the scale: the default of 1 does it here, while null keeps the old one.
    clip.setScale(scaleX ?? clip.scaleX, scaleY ?? clip.scaleY);
    clip.frame = 0;
    clip.playing = true;
    return clip;
  }
  /**
   * Hand a clip back once per use, since the list isn't searched for duplicates. It is left
   * visible because `get` doesn't show it.
   */
  static push(clip: UIMovieClip): void {
    clip.removeFromParent();
    Object.assign(clip, { frame: 0, playing: false, visible: true, grayed: false, alpha: 1, rotation: 0 });
    clip.setXY(0, 0);
    UIMovieManager.idle.set(clip.packageName, [...(UIMovieManager.idle.get(clip.packageName) ?? []), clip]);
  }
  /**
   * Disposes idle clips only; those in use stay with their holders.
   */
  static clear(pkg: PackNameEnum): void {
    for (const clip of UIMovieManager.idle.get(pkg) ?? []) clip.dispose();
    UIMovieManager.idle.delete(pkg);
  }
  static clearAll(): void {
    // A `Map` allows deleting the current key while its keys are walked.
    for (const pkg of UIMovieManager.idle.keys()) UIMovieManager.clear(pkg);
  }
}
