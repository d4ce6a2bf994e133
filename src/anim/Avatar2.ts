import { Resource } from '#engine/world/Resource';
import { Sprite3D } from '#engine/world/scene/Sprite3D';

interface NodeData {
  props: { name: string; translate: number[]; rotation: number[]; scale: number[] };
  child?: NodeData[];
}
export interface AvatarData {
  version?: string;
  rootNode?: NodeData;
}

/** Bones in a file of their own, for models that bring none. */
export class Avatar2 extends Resource {
  /** Stands for the model itself. */
  readonly _rootNode = new Sprite3D();

  static _parse({ version, rootNode }: AvatarData): Avatar2 {
    const avatar = new Avatar2();
    if (version && rootNode) avatar._parseNode(rootNode, avatar._rootNode);
    return avatar;
  }
  private _parseNode({ props, child = [] }: NodeData, node: Sprite3D): void {
    const { name, translate, rotation, scale } = props;
    node._parse({ name, position: translate, rotation, scale });
    for (const below of child) this._parseNode(below, node.addChild(new Sprite3D()));
  }

  /** Gives a model bones of its own; returns the topmost ones. */
  lendTo(model: Sprite3D): Sprite3D[] {
    const copy = this._rootNode.clone();
    const bones = Array.from({ length: copy.numChildren }, (_, i) => copy.getChildAt(i)!);
    for (const bone of bones) model.addChild(bone);
    return bones;
  }

  protected override disposeResource(): void {
    this._rootNode.destroy();
  }
}
