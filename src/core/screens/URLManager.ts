/*
 * Turns names and ids into address strings; nothing here loads a file or checks that it exists.
 * Interface pictures, icons and sounds hang directly below one fixed folder. Most 3D addresses go
 * through `hierarchy` and `root3d`, which read the run parameters at each call, so the same id can
 * yield another address once those parameters change.
 */
import { Paramas } from '#core/run/Paramas';
import { PackNameEnum } from './PackNameEnum';

const ROOT = 'assets';
/**
 * The position is the kind number that `getModelUrl` receives, 0 to 5, so the order must stay:
 * kind 1 with id 5 leads to `model/weapon/5`.
 */
const MODEL_KINDS = ['hero', 'weapon', 'wing', 'mount', 'boss', 'monster'];

export type IconKind = 'skill' | 'buff' | 'item' | 'hero' | 'avatar' | 'predict';
export type HeroPictureKind = 'picture' | 'card' | 'icon' | 'heroChat' | 'closeup' | 'bg';

/** The one builder of addresses: packages, pictures, models, sounds. */
export class URLManager {
  /** Folder of a package's files, and with the name its key. */
  static getPkgPath(name: string, withName = true): string {
    // The prefix of the name alone picks the folder, so renaming a package to or from `MC…` also
    // moves its files.
    const folder = `${ROOT}/fui/${name.startsWith('MC') ? 'mc' : 'ui'}`;
    return withName ? `${folder}/${name}` : folder;
  }
  static getPkgResUrl(pkg: PackNameEnum, name: string): string {
    // Looking the number up in the enum gives the member's name, which makes its spelling part of
    // the address.
    return `ui://${PackNameEnum[pkg]}/${name}`;
  }
  static getCommonRes(name: string): string {
    return URLManager.getPkgResUrl(PackNameEnum.Common, name);
  }
  /** A picture of a feature outside its package. */
  static getImgUrl(name: string, pkg: PackNameEnum): string {
    return `${ROOT}/module/${PackNameEnum[pkg]}/${name}`;
  }
  static getItemColorUrl(name: string, ending = '.png'): string {
    return URLManager.getImgUrl(`itemColor/${name}${ending}`, PackNameEnum.Common);
  }
  static getTipColorUrl(name: string, ending = '.png'): string {
    return URLManager.getImgUrl(`tooltip/${name}${ending}`, PackNameEnum.Common);
  }

  static getIconUrl(id: string | number, kind: IconKind = 'item'): string {
    return `${ROOT}/icon/${kind}/${id}.png`;
  }
  /**
   * One folder deeper than `getIconUrl` with kind `hero`: id 7 gives `icon/hero/icon/7.png` here,
   * `icon/hero/7.png` there.
   */
  static getIconHeroUrl(id: string | number, kind: HeroPictureKind = 'icon'): string {
    return `${ROOT}/icon/hero/${kind}/${id}.png`;
  }
  static getHeroPictureUrl(id: string | number, kind: HeroPictureKind = 'picture'): string {
    return URLManager.getIconHeroUrl(id, kind);
  }
  static getBuffIcon(id: string | number): string {
    return URLManager.getIconUrl(id, 'buff');
  }
  static getTitleUrl(icon: string | number): string {
    return `${ROOT}/icon/dress/3/${icon}.png`;
  }
  /**
   * The name brings its own file ending, unlike in `getTitleUrl`, which adds `.png`.
   */
  static getDressIconUrl(type: number | string, name: string): string {
    return `${ROOT}/icon/dress/${type}/${name}`;
  }
  /** The 2D figure of a hero. */
  static getHeroUrl2D(name: string, isSmall = false): string {
    return `${ROOT}/${isSmall || Paramas.low3dRes ? 'spineSmall' : 'spine'}/${name}.json`;
  }

  static getModelUrl(id: string | number, kind: number): string {
    return URLManager.hierarchy(`model/${MODEL_KINDS[kind]}/${id}`);
  }
  static getHeroUrl(id: string | number): string {
    return URLManager.hierarchy(`model/hero/${id}`);
  }
  static getWeaponUrl(id: string | number): string {
    return URLManager.hierarchy(`model/weapon/${id}`);
  }
  static getZhanJian3dUrl(name: string): string {
    return URLManager.hierarchy(`model/spacecraft/${name}`);
  }
  static getUIModel(name: string): string {
    return URLManager.hierarchy(`model/ui/${name}`);
  }
  static getEffect3dUrl(id: string | number): string {
    return URLManager.hierarchy(`effect3d/${id}`);
  }
  static getUIEffect3dUrl(id: string | number): string {
    return URLManager.hierarchy(`uiEffect3d/${id}`);
  }
  static getCGUrl(name: string): string {
    return URLManager.hierarchy(`cg/${name}`);
  }
  /** Effects and films that somebody is still working on. */
  static getEffect3dTestUrl(id: string | number): string {
    // Bypasses `root3d` and `hierarchy`: the folder and the plain ending hold whatever `use3dData`
    // says.
    return `assets3d/test/${id}.lh`;
  }
  static getCGTestUrl(id: string | number): string {
    return `assets3d/cgtest/${id}.lh`;
  }
  static getSceneUrl(id: string | number): string {
    // The scene's id names both folder and file: with `use3dData` and no special set, 12 gives
    // `assets3dBin/scene/12/12.lsdata`.
    return `${URLManager.root3d}scene/${id}/${id}${Paramas.use3dData ? '.lsdata' : '.ls'}`;
  }

  /** The painted distance behind a place. */
  static getDistanceUrl(name: string): string {
    return `${URLManager.root3d}scene/distance/${name}.webp`;
  }

  static getSceneAudioUrl(name: string): string {
    return `${ROOT}/audio/scene/${name}`;
  }
  static getUIAudioUrl(name: string): string {
    return `${ROOT}/audio/ui/${name}`;
  }
  static getVoiceAudioUrl(name: string): string {
    return `${ROOT}/audio/voice/${name}`;
  }

  /** The set of 3D files that suits the device, where the operator has one besides the usual. */
  private static get root3d(): string {
    if (!Paramas.use3dData) return 'assets3d/';
    const ios = Paramas.openCompressTex && Paramas.isIOS ? 'Ios' : '';
    const set = ios + (Paramas.low3dRes ? 'Low' : '');
    // The combined name must be listed exactly: `IosLow` doesn't fall back to a listed `Low`, but
    // to `assets3dBin/`. Splitting an empty list yields one empty name, which an empty `set` would
    // match; the second condition keeps that case out of `assets3d/`.
    return Paramas.text('sets3d').split(',').includes(set) && set ? `assets3d${set}/` : 'assets3dBin/';
  }
  private static hierarchy(path: string): string {
    // The ending hinges on the same switch as the folder, so both must change together.
    return `${URLManager.root3d}${path}${Paramas.use3dData ? '.lhdata' : '.lh'}`;
  }
}
