import { ClassUtils } from '#engine/world/ClassUtils';
import type { Component } from '#engine/world/scene/Component';
import type { NodeProps, Sprite3D } from '#engine/world/scene/Sprite3D';

/** A node of a model or scene file. */
export interface NodeData {
  type: string;
  props: NodeProps & Record<string, unknown>;
  components?: ({ type: string } & Record<string, unknown>)[];
  child?: NodeData[];
}

/** Builds the objects that a file describes. The files that they name must be loaded. */
export class Scene3DUtils {
  static _createNodeByJson(data: NodeData): Sprite3D {
    const built: [NodeData, Sprite3D][] = [];
    const root = Scene3DUtils.node(data, built);
    for (const [, sprite] of built) sprite._onTreeBuilt(root);
    // components come last, since they may look at the whole tree
    for (const [node, sprite] of built) {
      for (const component of node.components ?? []) {
        const type = ClassUtils.getRegClass(component.type) as (new () => Component) | undefined;
        if (type) sprite.addComponent(type)._parse(component);
        else console.warn(`the component ${component.type} is unknown`);
      }
    }
    return root;
  }

  private static node(data: NodeData, built: [NodeData, Sprite3D][]): Sprite3D {
    const type = ClassUtils.getRegClass(data.type) as (new () => Sprite3D) | undefined;
    if (!type) throw new Error(`the node type ${data.type} is unknown`);
    const sprite = new type();
    sprite._parse(data.props);
    built.push([data, sprite]);
    for (const child of data.child ?? []) sprite.addChild(Scene3DUtils.node(child, built));
    return sprite;
  }
}
