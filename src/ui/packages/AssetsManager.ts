import type { TextureSource } from 'pixi.js';
import { Lang } from '#core/config/Lang';
import { LogUtil } from '#core/device/LogUtil';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { screen } from '#engine/screen';
import { loader } from '#engine/stage/Loader';
import { timer } from '#engine/stage/Timer';
import { GCStrategy } from './GCStrategy';
import { PackageManager } from './PackageManager';

/** How often something is in use, and when that last changed. */
interface Use {
  count: number;
  time: number;
}

/** Counts the users of one kind of asset, and frees assets that were unused for a while. */
class AssetDestroyer<T> {
  private readonly uses = new Map<T, Use>();

  constructor(
    private readonly timeToLive: number,
    private readonly free: (asset: T) => void,
    private readonly take?: (asset: T) => void,
  ) {}

  put(asset: T, isVisit: boolean): void {
    const use = this.uses.get(asset);
    if (use) {
      use.count = Math.max(0, use.count + (isVisit ? 1 : -1));
      use.time = performance.now();
    } else if (isVisit) {
      this.uses.set(asset, { count: 1, time: performance.now() });
      this.take?.(asset);
    }
  }
  checkAndDestroy(): void {
    const oldest = performance.now() - this.timeToLive;
    for (const [asset, { count, time }] of this.uses) {
      if (count > 0 || time >= oldest) continue;
      this.uses.delete(asset);
      this.free(asset);
    }
  }
  /** Lets everything unused be freed at the next check. */
  clearUnuse(): void {
    for (const use of this.uses.values()) if (!use.count) use.time = Number.NEGATIVE_INFINITY;
  }
}

/** Frames of items and heroes: small, and needed on every second screen, so they are kept. */
const KEPT = ['assets/module/Common/itemColor', 'assets/module/Common/hero/bg_'];

/** Frees packages and pictures some time after their last use, so that memory doesn't grow. */
export class AssetsManager {
  private static strategy?: GCStrategy;
  private static readonly packages = new AssetDestroyer<PackNameEnum>(60_000, (pkg) => {
    PackageManager.destroyPackage(pkg);
    LogUtil.trace(Lang.get('----------销毁图集'), PackNameEnum[pkg]);
  });
  /** Moving figures use some of the same pictures. */
  private static readonly images = new AssetDestroyer<string>(
    30_000,
    (url) => {
      loader.letGo(url);
      LogUtil.trace(Lang.get('==========销毁图片'), url);
    },
    (url) => loader.hold(url),
  );

  static init(): void {
    timer.loop(1000, AssetsManager, AssetsManager.check);
  }
  static putPkg(pkg: PackNameEnum, isVisit: boolean): void {
    if (PackageManager.isResident(pkg)) return;
    for (const each of [pkg, ...PackageManager.getDependences(pkg)]) {
      if (!PackageManager.isResident(each)) AssetsManager.packages.put(each, isVisit);
    }
  }
  static putImage(url: string, isVisit: boolean): void {
    if (url && !url.startsWith('ui://') && !KEPT.some((kept) => url.includes(kept))) {
      AssetsManager.images.put(url, isVisit);
    }
  }
  /** Above the device's limit, everything unused is freed at once; pictures stay if freeing packages was enough. */
  static check(): void {
    AssetsManager.strategy ??= new GCStrategy();
    for (const destroyer of [AssetsManager.packages, AssetsManager.images]) {
      if (AssetsManager.strategy.isOverMemThreshold(AssetsManager.megabytes())) destroyer.clearUnuse();
      destroyer.checkAndDestroy();
    }
  }
  /** Memory that the interface's pictures take on the graphics card. */
  private static megabytes(): number {
    // the list has gaps where textures were destroyed
    const textures: readonly (TextureSource | null)[] = screen.renderer?.texture.managedTextures ?? [];
    const pixels = textures.reduce((sum, each) => sum + (each ? each.pixelWidth * each.pixelHeight : 0), 0);
    return (pixels * 4) / 2 ** 20;
  }
}
