import type { Texture } from 'pixi.js';
import { buildObject } from './buildObject';
import { GComponent } from './GComponent';
import { GImage } from './GImage';
import { GObject } from './GObject';
import { PackageShelf } from './PackageShelf';
import { UIPackage } from './UIPackage';

export type Fill = 'none' | 'fit' | 'cover' | 'stretch';

/** Shows a package item or a picture file. The client overrides its steps. */
export class GLoader extends GObject {
  content?: GObject;
  autoSize = false;
  private address = '';
  private filling: Fill = 'fit';
  private shareX = 0.5;
  private shareY = 0.5;
  private hidesEmpty = false;
  private tint = '#ffffff';
  private contentWidth = 0;
  private contentHeight = 0;
  /** On the stage, as it was told: loaders within texts have no parent to ask. */
  private isSeen = false;

  /** The same address again does nothing. */
  get url(): string {
    return this.address;
  }
  set url(value: string | undefined) {
    const url = value ?? '';
    if (url === this.address) return;
    this.address = url;
    this.loadContent();
  }
  get icon(): string {
    return this.url;
  }
  set icon(value: string) {
    this.url = value;
  }
  get fill(): Fill {
    return this.filling;
  }
  set fill(value: Fill) {
    this.filling = value;
    this.onResize();
  }
  /** Where the picture stands in spare room: 0 start, 0.5 middle, 1 end. */
  set align(value: number) {
    this.shareX = value;
    this.onResize();
  }
  set valign(value: number) {
    this.shareY = value;
    this.onResize();
  }
  get color(): string {
    return this.tint;
  }
  set color(value: string) {
    this.tint = value;
    if (this.content instanceof GImage) this.content.color = value;
  }
  /** When set, an empty loader is hidden and takes no room. */
  set collapse(value: boolean) {
    this.hidesEmpty = value;
    this.visible = !value || !!this.address;
  }

  loadContent(): void {
    this.clearContent();
    if (this.hidesEmpty) this.visible = !!this.address;
    if (!this.address) return;
    if (PackageShelf.find(this.address)) this.showContent(buildObject(this.address));
    else if (!this.address.startsWith('ui://')) this.loadExternal();
  }

  loadExternal(): void {
    const url = this.address;
    void UIPackage.loadImage(url).then((texture) => {
      // the address may have changed while the file was loading
      if (this.isDisposed || url !== this.address) return;
      if (texture) this.onExternalLoadSuccess(texture);
      else this.onExternalLoadFailed();
    });
  }
  onExternalLoadSuccess(texture: Texture): void {
    const image = new GImage();
    image.skin = { texture };
    image.color = this.tint;
    this.showContent(image);
  }
  onExternalLoadFailed(): void {}

  clearContent(): void {
    this.content?.dispose();
    this.content = undefined;
  }

  /** Shows any object as the loader's picture. */
  showContent(object: GObject | null): void {
    this.clearContent();
    if (!object) return;
    this.content = object;
    this.contentWidth = object.width;
    this.contentHeight = object.height;
    if (this.tint !== '#ffffff' && object instanceof GImage) object.color = this.tint;
    object.inheritGrey(this.isGrey);
    this.display.addChild(object.display);
    // a clip that has come late would stand still
    if (this.isSeen) object.stageChanged(true);
    this.onResize();
    this.event('loaded');
  }

  override stageChanged(entered: boolean): void {
    this.isSeen = entered;
    super.stageChanged(entered);
    this.content?.stageChanged(entered);
  }
  override dispose(): void {
    this.clearContent();
    super.dispose();
  }

  protected override showGrey(grey: boolean): void {
    this.content?.inheritGrey(grey);
  }

  protected override onResize(): void {
    const { content, contentWidth, contentHeight } = this;
    if (!content || !contentWidth || !contentHeight) return;
    if (this.autoSize && (this.width !== contentWidth || this.height !== contentHeight)) {
      this.setSize(contentWidth, contentHeight);
      return;
    }
    if (this.filling === 'cover' && content instanceof GImage) {
      this.cover(content);
      return;
    }
    let scaleX = this.width / contentWidth;
    let scaleY = this.height / contentHeight;
    if (this.filling === 'none') scaleX = scaleY = 1;
    else if (this.filling === 'cover') scaleX = scaleY = Math.max(scaleX, scaleY);
    else if (this.filling === 'fit') scaleX = scaleY = Math.min(scaleX, scaleY);
    // components keep their layout and are scaled, pictures take the size
    if (content instanceof GComponent) content.setScale(scaleX, scaleY);
    else content.setSize(contentWidth * scaleX, contentHeight * scaleY);
    content.setXY(
      (this.width - contentWidth * scaleX) * this.shareX,
      (this.height - contentHeight * scaleY) * this.shareY,
    );
  }

  /** Fills the loader with as much of the picture as has room. */
  private cover(image: GImage): void {
    const scale = Math.max(this.width / this.contentWidth, this.height / this.contentHeight);
    const width = this.width / (this.contentWidth * scale);
    const height = this.height / (this.contentHeight * scale);
    image.crop((1 - width) * this.shareX, (1 - height) * this.shareY, width, height);
    image.setSize(this.width, this.height);
    // another way of filling may have placed it before
    image.setXY(0, 0);
  }
}
