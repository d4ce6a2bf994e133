import type { Texture } from 'pixi.js';
import { Framework } from '#core/device/Framework';
import { GImage } from '#engine/interface/GImage';
import { GLoader as LibraryLoader } from '#engine/interface/GLoader';
import { UIPackage } from '#engine/interface/UIPackage';
import { loader } from '#engine/stage/Loader';
import { Tween } from '#engine/stage/Tween';
import { AssetsManager } from '#ui/packages/AssetsManager';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { hazeOf } from '#ui/packages/hazes';
import { PackageManager, packageOf } from '#ui/packages/PackageManager';

/** Milliseconds before each further try. */
const RETRIES = [6000, 6000, 15_000];

/** Milliseconds in which a large picture comes out of its haze. */
const CLEARS = 250;

const isFile = (url: string): boolean => !!url && !url.startsWith('ui://');

/**
 * The client's picture: loads the package of its address, and retries failed files. A file counts as used while a
 * loader shows it on the stage, so that visible pictures are never freed.
 */
export class GLoader extends LibraryLoader {
  /** Margins of pictures that keep their corners: top, bottom, left, right. */
  scale9Grid?: string;
  /** The file that is counted as used. */
  private used = '';
  private retries = 0;
  private haze?: GImage;

  override loadContent(): void {
    this.retries = 0;
    this.clearHaze();
    this.use(this.onStage ? this.url : '');
    const name = FuiUtil.getPkgNameByUrl(this.url);
    const pkg = packageOf(name);
    // the sign-in screen brings a package of its own
    const isKnown = pkg !== undefined || !!UIPackage.getByName(name);
    if (!isKnown && this.url.startsWith('ui://')) Framework.logError('GLoader url错误', this.url);
    if (pkg === undefined || PackageManager.isPackageLoaded(pkg)) {
      super.loadContent();
      return;
    }
    const url = this.url;
    this.clearContent();
    void PackageManager.load(pkg).then((there) => {
      if (there && !this.isDisposed && url === this.url) super.loadContent();
    });
  }

  override loadExternal(): void {
    const url = this.url;
    const kept = loader.getRes<Texture>(url);
    if (kept) {
      // at once, since a promise would leave a gap for a frame
      this.onExternalLoadSuccess(kept);
      return;
    }
    this.showHaze();
    void loader.load<Texture>(url, 'image').then((texture) => {
      if (this.isDisposed || url !== this.url) return;
      if (texture) this.onExternalLoadSuccess(texture);
      else this.onExternalLoadFailed();
    });
  }
  override onExternalLoadSuccess(texture: Texture): void {
    this.retries = 0;
    if (!this.used) this.touch();
    if (this.scale9Grid) this.showSliced(texture, this.scale9Grid);
    else super.onExternalLoadSuccess(texture);
    if (this.haze) this.comeOutOfHaze();
  }
  private showSliced(texture: Texture, margins: string): void {
    const [top = 0, bottom = 0, left = 0, right = 0] = margins.split(',').map(Number);
    const image = new GImage();
    image.skin = { texture, slice: [left, top, right, bottom] };
    this.fill = 'stretch';
    this.showContent(image);
  }
  override onExternalLoadFailed(): void {
    if (this.retries < RETRIES.length) {
      this.retryLoad();
      return;
    }
    Framework.logError('GLoader加载图片出错', this.url);
    // so that setting the same address again retries it
    this.url = '';
  }
  private retryLoad(): void {
    const url = this.url;
    const delay = RETRIES[this.retries++];
    setTimeout(() => {
      if (!this.isDisposed && url === this.url) this.loadExternal();
    }, delay);
  }

  override stageChanged(entered: boolean): void {
    this.use(entered ? this.url : '');
    if (entered && this.isFreed) super.loadContent();
    super.stageChanged(entered);
  }
  protected override onResize(): void {
    super.onResize();
    this.haze?.setSize(this.width, this.height);
  }
  override dispose(): void {
    this.clearHaze();
    this.use('');
    super.dispose();
  }

  private showHaze(): void {
    const texture = hazeOf(this.url);
    if (!texture || this.haze) return;
    this.haze = new GImage();
    this.haze.skin = { texture };
    this.haze.setSize(this.width, this.height);
    this.display.addChildAt(this.haze.display, 0);
  }
  private comeOutOfHaze(): void {
    const picture = this.content!;
    picture.alpha = 0;
    Tween.to(picture, { alpha: 1 }, CLEARS, 'linear', () => this.clearHaze());
  }
  private clearHaze(): void {
    this.haze?.dispose();
    this.haze = undefined;
  }

  /** Whether the picture was freed while nobody showed it. */
  private get isFreed(): boolean {
    return isFile(this.url) && this.content instanceof GImage && this.content.skin?.texture !== loader.getRes(this.url);
  }
  private use(url: string): void {
    const file = isFile(url) ? url : '';
    if (file === this.used) return;
    if (this.used) AssetsManager.putImage(this.used, false);
    this.used = file;
    if (file) AssetsManager.putImage(file, true);
  }
  /** Counts a picture as used for a moment, so that it is freed later if nobody shows it. */
  private touch(): void {
    AssetsManager.putImage(this.url, true);
    AssetsManager.putImage(this.url, false);
  }
}
