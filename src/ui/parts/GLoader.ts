import type { Texture } from 'pixi.js';
import { Framework } from '#core/device/Framework';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { GImage } from '#engine/interface/GImage';
import { GLoader as LibraryLoader } from '#engine/interface/GLoader';
import { loader } from '#engine/stage/Loader';
import { AssetsManager } from '#ui/packages/AssetsManager';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { PackageManager } from '#ui/packages/PackageManager';

/** Milliseconds before each further try. */
const RETRIES = [6000, 6000, 15_000];

const isFile = (url: string): boolean => !!url && !url.startsWith('ui://');

/**
 * The client's picture: it loads the package that an address names and tries failed files again. A file counts as used
 * exactly while a loader shows it on the stage, so the collector never takes what is seen.
 */
export class GLoader extends LibraryLoader {
  /** Margins of pictures that keep their corners: top, bottom, left, right. */
  scale9Grid?: string;
  /** The file whose use has been told. */
  private used = '';
  private retries = 0;

  override loadContent(): void {
    this.retries = 0;
    this.use(this.onStage ? this.url : '');
    const pkg = PackNameEnum[FuiUtil.getPkgNameByUrl(this.url) as keyof typeof PackNameEnum];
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
      // a promise would leave the place empty for a frame
      this.onExternalLoadSuccess(kept);
      return;
    }
    void loader.load<Texture>(url, 'image').then((texture) => {
      if (this.isDisposed || url !== this.url) return;
      if (texture) this.onExternalLoadSuccess(texture);
      else this.onExternalLoadFailed();
    });
  }
  override onExternalLoadSuccess(texture: Texture): void {
    this.retries = 0;
    if (!this.used) this.touch();
    if (!this.scale9Grid) {
      super.onExternalLoadSuccess(texture);
      return;
    }
    const [top = 0, bottom = 0, left = 0, right = 0] = this.scale9Grid.split(',').map(Number);
    const image = new GImage();
    image.skin = { texture, slice: [left, top, right, bottom] };
    this.fill = 'stretch';
    this.showContent(image);
  }
  override onExternalLoadFailed(): void {
    const url = this.url;
    const delay = RETRIES[this.retries++];
    if (delay === undefined) {
      Framework.logError('GLoader加载图片出错', url);
      // set again later, the same address gets a new chance
      this.url = '';
      return;
    }
    setTimeout(() => {
      if (!this.isDisposed && url === this.url) this.loadExternal();
    }, delay);
  }

  override stageChanged(entered: boolean): void {
    this.use(entered ? this.url : '');
    if (entered && this.isFreed) super.loadContent();
    super.stageChanged(entered);
  }
  override dispose(): void {
    this.use('');
    super.dispose();
  }

  /** Nobody showed the picture for a while, so its file has gone; another may have taken its place on a sheet. */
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
  /** A picture that came for nobody to see is freed in its time. */
  private touch(): void {
    AssetsManager.putImage(this.url, true);
    AssetsManager.putImage(this.url, false);
  }
}
