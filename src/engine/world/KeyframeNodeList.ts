/*
 * Keeps nodes in the order added, with `_indexInList` of a node set to its place.
 */
import type { KeyframeNode } from './KeyframeNode';

/** The nodes of a clip, by index and by path. */
export class KeyframeNodeList {
  private readonly nodes: KeyframeNode[] = [];
  readonly _nodesMap: Record<string, KeyframeNode[]> = {};
  readonly _nodesDic: Record<string, KeyframeNode> = {};

  get count(): number {
    return this.nodes.length;
  }
  getNodeByIndex(index: number): KeyframeNode {
    return this.nodes[index]!;
  }
  add(node: KeyframeNode): void {
    node._indexInList = this.nodes.length;
    this.nodes.push(node);
    (this._nodesMap[node.nodePath] ??= []).push(node);
    // Of nodes with equal full paths the last one added stays here, while `_nodesMap` keeps them
    // all.
    this._nodesDic[node.fullPath] = node;
  }
}
