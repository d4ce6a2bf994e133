import { ClassUtils } from './ClassUtils';
import type { Component } from './Component';
import type { NodeProps, Sprite3D } from './Sprite3D';

/** A node of a model or scene file. */
export interface NodeData {
  type: string;
  props: NodeProps & Record<string, unknown>;
  components?: ({ type: string } & Record<string, unknown>)[];
  child?: NodeData[];
  /** Names the node for others, in files of the second version. */
  instanceID?: number;
}

/** Builds the objects that a file describes. Everything that they name must be loaded. */
export class Scene3DUtils {
  /** Takes the first version's data; still meshes are added to the list, to be merged by whoever wants to. */
  static _createNodeByJson(data: NodeData, outBatchSprites?: Sprite3D[]): Sprite3D {
    return Scene3DUtils.build(data, null, outBatchSprites);
  }

  /** The same for the second version; nodes are also found by their instance id. */
  static _createSprite3DInstance(
    data: NodeData,
    spriteMap: Record<number, Sprite3D>,
    outBatchSprites?: Sprite3D[],
  ): Sprite3D {
    return Scene3DUtils.build(data, spriteMap, outBatchSprites);
  }

  private static build(data: NodeData, map: Record<number, Sprite3D> | null, batch?: Sprite3D[]): Sprite3D {
    const built: [NodeData, Sprite3D][] = [];
    const root = Scene3DUtils.node(data, map, built);
    for (const [, sprite] of built) sprite._onTreeBuilt(root);
    // components look at the whole tree, so they come last
    for (const [node, sprite] of built) {
      for (const component of node.components ?? []) {
        const type = ClassUtils.getRegClass(component.type) as (new () => Component) | undefined;
        if (type) sprite.addComponent(type)._parse(component);
        else console.warn(`the component ${component.type} is unknown`);
      }
      if (batch && sprite.isStatic && '_render' in sprite) batch.push(sprite);
    }
    return root;
  }

  private static node(data: NodeData, map: Record<number, Sprite3D> | null, built: [NodeData, Sprite3D][]): Sprite3D {
    const type = ClassUtils.getRegClass(data.type) as (new () => Sprite3D) | undefined;
    if (!type) throw new Error(`the node type ${data.type} is unknown`);
    const sprite = new type();
    sprite._parse(data.props);
    built.push([data, sprite]);
    if (map && data.instanceID !== undefined) map[data.instanceID] = sprite;
    for (const child of data.child ?? []) sprite.addChild(Scene3DUtils.node(child, map, built));
    return sprite;
  }
}
