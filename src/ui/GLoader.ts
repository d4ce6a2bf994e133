/*
 * Shows a picture from a package or from a file of its own. loadContent starts afresh: it resets
 * the retries, gives back the old file's use and waits for a missing package. External files go
 * through loadExternal to a success or failure handler. Delayed steps compare their address with
 * the current one, so a late answer can't replace a newer picture.
 */
import type { Texture } from 'pixi.js';
import { Framework } from '#core/device/Framework';
import { GImage } from '#engine/interface/GImage';
import { GLoader as LibraryLoader } from '#engine/interface/GLoader';
import { loader } from '#engine/stage/Loader';
import { AssetsManager } from './AssetsManager';
import { FuiUtil } from './FuiUtil';
import { PackageManager } from './PackageManager';
import { PackNameEnum } from './PackNameEnum';

const RETRIES = [6000, 6000, 15_000];

/** The client's picture: it loads the package that an address names, tries failed files again, and counts its uses. */
export class GLoader extends LibraryLoader {
  /** Margins of pictures that keep their corners: top, bottom, left, right. */
  scale9Grid = '';
  /** The file whose use has been told. */
  private used = '';
  private retries = 0;

  override loadContent(): void {
    this.retries = 0;
    this.use('');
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
    this.use(url);
    void loader.load<Texture>(url, 'image').then((texture) => {
      if (this.isDisposed || url !== this.url) return;
      if (texture) this.onExternalLoadSuccess(texture);
      else this.onExternalLoadFailed();
    });
  }
  override onExternalLoadSuccess(texture: Texture): void {
    this.retries = 0;
    if (!this.scale9Grid) {
      super.onExternalLoadSuccess(texture);
      return;
    }
    const [top = 0, bottom = 0, left = 0, right = 0] = this.scale9Grid.split(',').map(Number);
    const image = new GImage();
    // The order changes here: a grid of "1,2,3,4" becomes the slice [3, 1, 4, 2].
    image.skin = { texture, slice: [left, top, right, bottom] };
    this.fill = 'stretch';
    this.showContent(image);
  }
  override onExternalLoadFailed(): void {
    Framework.logError('GLoader加载图片出错', this.url);
    // Three failures wait 6, 6 and 15 seconds; the fourth in a row finds no delay and ends the
    // attempts.
    const delay = RETRIES[this.retries++];
    const url = this.url;
    if (delay === undefined) return;
    setTimeout(() => {
      // Going through loadContent instead would reset the count, and a missing file would be
      // retried forever.
      if (!this.isDisposed && url === this.url) this.loadExternal();
    }, delay);
  }

  /** Gives the use of the file back without touching what is shown. */
  clearReference(): void {
    this.use('');
  }
  clear(): void {
    this.url = '';
  }

  override stageChanged(entered: boolean): void {
    super.stageChanged(entered);
    // Leaving the stage gives the use back; entering takes it again.
    this.use(entered && !this.url.startsWith('ui://') ? this.url : '');
  }
  override dispose(): void {
    this.use('');
    super.dispose();
  }

  /**
   * Holds at most one file at a time, and repeating the same address doesn't count it twice.
   */
  private use(url: string): void {
    if (url === this.used) return;
    if (this.used) AssetsManager.putImage(this.used, false);
    this.used = url;
    if (url) AssetsManager.putImage(url, true);
  }
}
