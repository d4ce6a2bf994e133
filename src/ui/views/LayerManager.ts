import { Container } from 'pixi.js';
import { Lang } from '#core/config/Lang';
import { LogType, LogUtil } from '#core/device/LogUtil';
import type { GComponent as LibraryComponent } from '#engine/interface/GComponent';
import type { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { stage } from '#engine/stage/Stage';
import { GComponent } from '#ui/parts/GComponent';
import { LockLayer } from './LockLayer';

/** The layers from bottom to top. Within a layer the view added last is on top. */
const ORDER = [
  'Game_Mask',
  'UI_Home',
  'UI_Home2',
  'UI_SecenEffect',
  'UI_Main',
  'UI_Copy',
  'UI_Special2',
  'UI_Navbar',
  'UI_XP_SKILL_DOWN',
  'UI_XP_SKILL_UP',
  'UI_Popup',
  'UI_Message',
  'UI_Tips',
  'UI_DanMu',
  'UI_Special',
  'UI_Guide',
] as const;
/** Layers that don't take presses. */
const UNTOUCHABLE = ['Game_Mask', 'UI_SecenEffect', 'UI_XP_SKILL_DOWN', 'UI_XP_SKILL_UP', 'UI_DanMu'];

type LayerName = (typeof ORDER)[number];

class Layer extends GComponent {
  constructor(name: string) {
    super();
    this.name = name;
    this.touchable = !UNTOUCHABLE.includes(name);
  }
}

const layers = Object.fromEntries(ORDER.map((name) => [name, new Layer(name)])) as Record<LayerName, GComponent>;

export const LayerManager = {
  ...layers,
  /** The 3D game scene, beneath the whole interface. */
  Game_Scene: new Container(),
  /** Whether a screen fills the stage above it. On wide pages its sides are drawn all the same. */
  isGameCovered: false,
  /** All layers of screens and windows, from bottom to top. */
  screens: ORDER.map((name): LibraryComponent => layers[name]),
  UI_Lock: undefined as unknown as LockLayer,
  Loading: new Layer('Loading') as GComponent,

  init(): void {
    LayerManager.UI_Lock = new LockLayer();
    LayerManager.Loading.touchable = false;
    stage.view.addChildAt(LayerManager.Game_Scene, 0);
    for (const name of ORDER) this.attach(LayerManager[name]);
    this.attach(LayerManager.UI_Lock);
    this.attach(LayerManager.Loading);
    globalThis.addEventListener?.('deviceorientation', LayerManager.onDeviceorientation);
  },
  /** For developers: shows whether a device tells how it is held. */
  onDeviceorientation({ absolute, alpha, beta, gamma }: DeviceOrientationEvent): void {
    LogUtil.debug(Lang.get('陀螺仪>>>'), LogType.DEFAULT, absolute, { alpha, beta, gamma });
  },
  attach(layer: GComponent): void {
    layer.setSize(root.width, root.height);
    layer.relate(root);
    root.addChild(layer);
  },

  /** Above the layer on which most screens open. */
  isOverScreens(layer: GObject | null): boolean {
    return !!layer && root.getChildIndex(layer) > root.getChildIndex(LayerManager.UI_Main);
  },
  /** Views on these layers count as open pop-ups. */
  isPopupLayer(layer: unknown): boolean {
    return layer === LayerManager.UI_Popup || layer === LayerManager.UI_Special || layer === LayerManager.UI_Special2;
  },
};
