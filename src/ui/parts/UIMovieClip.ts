import { PackNameEnum } from '#core/screens/PackNameEnum';
import { GComponent } from '#engine/interface/GComponent';
import type { GMovieClip } from '#engine/interface/GMovieClip';
import { AssetsManager } from '#ui/packages/AssetsManager';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { PackageManager } from '#ui/packages/PackageManager';

type Settings = Parameters<GMovieClip['setPlaySettings']>;

/** A frame animation that can be used before its package has loaded: settings are applied then. */
export class UIMovieClip extends GComponent {
  private static readonly idle = new Map<string, UIMovieClip[]>();
  private movie?: GMovieClip | null;
  private settings?: Settings;
  private runs = true;
  private at = 0;

  /** Returns an unused clip or a new one. Clips are named after their package unless told otherwise. */
  static take(pkg: PackNameEnum, name = PackNameEnum[pkg]): UIMovieClip {
    const clip = UIMovieClip.idle.get(`${pkg}/${name}`)?.pop() ?? new UIMovieClip(pkg, name);
    clip.frame = 0;
    clip.playing = true;
    return clip;
  }

  constructor(
    readonly pkg: PackNameEnum,
    readonly resName: string,
  ) {
    super();
    this.touchable = false;
    if (PackageManager.isPackageLoaded(pkg)) this.onLoaded();
    else void PackageManager.load(pkg).then((there) => there && !this.isDisposed && this.onLoaded());
  }

  get frame(): number {
    return this.movie?.frame ?? this.at;
  }
  set frame(frame: number) {
    this.at = frame;
    if (this.movie) this.movie.frame = frame;
  }
  get playing(): boolean {
    return this.runs;
  }
  set playing(playing: boolean) {
    this.runs = playing;
    if (this.movie) this.movie.playing = playing;
  }
  setPlaySettings(...settings: Settings): void {
    this.settings = settings;
    this.movie?.setPlaySettings(...settings);
  }
  play(times = 0): void {
    this.setPlaySettings(0, -1, times);
    this.playing = true;
    this.visible = true;
  }
  /** Plays once, then removes itself. */
  autoRemove(): void {
    this.setPlaySettings(0, -1, 1, -1, () => this.giveBack());
  }

  /** Makes it available again. */
  giveBack(): void {
    this.removeFromParent();
    Object.assign(this, { playing: false, visible: true, grayed: false, alpha: 1, rotation: 0 });
    this.setScale(1, 1);
    this.setXY(0, 0);
    const key = `${this.pkg}/${this.resName}`;
    UIMovieClip.idle.set(key, [...(UIMovieClip.idle.get(key) ?? []), this]);
  }

  override stageChanged(entered: boolean): void {
    super.stageChanged(entered);
    AssetsManager.putPkg(this.pkg, entered);
    // unused clips don't keep their pictures in memory
    if (entered && !PackageManager.isPackageLoaded(this.pkg)) void PackageManager.load(this.pkg);
  }

  private onLoaded(): void {
    this.movie = FuiUtil.createMc(this.resName, this.pkg);
    if (!this.movie) return;
    this.addChild(this.movie);
    this.setSize(this.movie.width, this.movie.height);
    if (this.settings) this.movie.setPlaySettings(...this.settings);
    this.movie.frame = this.at;
    this.movie.playing = this.runs;
  }
}
