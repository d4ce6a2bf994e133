import { Resource } from '#engine/world/Resource';
import { Sprite3D } from '#engine/world/Sprite3D';
import { type BoneLink, Skeleton } from './Skeleton';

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

  /** Every model gets bones of its own, numbered from the top down. */
  createSkeleton(links?: readonly BoneLink[]): Skeleton {
    const root = this._rootNode.clone();
    const skeleton = new Skeleton([root], links);
    const number = (bone: Sprite3D): void => {
      skeleton.add(bone);
      for (let i = 0; i < bone.numChildren; i++) number(bone.getChildAt(i)!);
    };
    number(root);
    return skeleton;
  }

  protected override disposeResource(): void {
    this._rootNode.destroy();
  }
}
