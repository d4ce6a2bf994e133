import type { KeyframeType, KeyframeValue } from './KeyframeNode';

/** Whose property a node of a clip moves. */
export class KeyframeNodeOwner {
  fullPath = '';
  type!: KeyframeType;
  propertyOwner: object | null = null;
  property: readonly string[] = [];
  /** What the property was before any clip touched it. */
  defaultValue: KeyframeValue = 0;
}
