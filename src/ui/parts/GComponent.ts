import { GComponent as LibraryComponent } from '#engine/interface/GComponent';
import { host3d, type UI3DHost } from '#ui/hooks/host3d';

/** The client's plain component: it can carry 3D models and effects over its children. */
export class GComponent extends LibraryComponent {
  private host?: UI3DHost;

  get ui3dEffect(): UI3DHost {
    this.host ??= host3d.create(this.effectOwner);
    return this.host;
  }
  /** If it has a child named `scene`, effects are drawn at that child's depth. */
  protected get effectOwner(): LibraryComponent {
    return this;
  }
  override dispose(): void {
    this.host?.dispose();
    this.host = undefined;
    super.dispose();
  }
}
