/*
 * Builds scene documents, parses them again and flattens each tree into a map from a node's name
 * to the names of its children. The first test looks up groups such as `hide` and `move` in that
 * map. The second reads back the bounds written with the mesh of the clouds.
 */
import { Vector3 } from 'three/src/math/Vector3.js';
import { expect, test } from 'vitest';
import { ParseJsonByte } from '#engine/world/files/ParseJsonByte';
import { readMesh } from '#engine/world/files/readMesh';
import { sceneDocument, seaFiles } from './scene';

const AIR = { fog: '#808080', key: '#ffffff', shade: '#606080', rim: '#ffd080' };

interface Node {
  props: { name: string };
  child?: Node[];
}
function namesIn(kind: 'deck' | 'mirror', landmark?: 'ship'): Record<string, string[]> {
  // The copy has a buffer of its own, so `buffer` holds the document and nothing around it.
  const file = new Uint8Array(sceneDocument('1', kind, kind, AIR, landmark));
  const { data } = ParseJsonByte.parse(file.buffer) as unknown as { data: Node };
  const names: Record<string, string[]> = {};
  const walk = ({ props, child = [] }: Node): void => {
    // Nodes of the same name overwrite one another, so only names that occur once can be asked for
    // their children.
    names[props.name] = child.map((each) => each.props.name);
    child.forEach(walk);
  };
  walk(data);
  return names;
}

test('gates of a march can be hidden in a fight, and only polished grounds have a mirror', () => {
  const deck = namesIn('deck');
  expect(deck.map?.[0]).toMatch(/_480$/);
  expect(deck[deck.map![0]!]).toContain('hide');
  expect(deck.hide).not.toContain('landmark');
  expect(namesIn('deck', 'ship').hide).toEqual(expect.arrayContaining(['gate', 'other', 'landmark']));
  expect(deck.move).not.toContain('reflection');
  expect(namesIn('mirror').move).toContain('reflection');
});

test('the clouds below the way are seen from its first step on', () => {
  // The bounds are centred at z = 240 with a radius of hypot(70, 240) = 250, so they reach the
  // origin with 10 to spare.
  const { bounds } = readMesh(new Uint8Array(seaFiles(new Uint8Array())['distance/sea.lm']!).buffer);
  expect(bounds.containsPoint(new Vector3(0, 0, 0))).toBe(true);
});
