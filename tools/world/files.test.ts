/*
 * Checks the writers of documents, clips and meshes against the readers of the client. Most cases
 * write something small, read it back and compare it. Others feed handmade bytes to the reader, to
 * cover forms and faults that a round trip wouldn't reach.
 */
import { Matrix4 } from 'three/src/math/Matrix4.js';
import { describe, expect, it } from 'vitest';
import { AnimationClip } from '#engine/world/animation/AnimationClip';
import { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import { type Json, ParseJsonByte } from '#engine/world/files/ParseJsonByte';
import { readMesh } from '#engine/world/files/readMesh';
import { ByteWriter } from './ByteWriter';
import { writeClip } from './writeClip';
import { writeDocument } from './writeDocument';
import { writeMesh } from './writeMesh';

/**
 * Copies first, because `.buffer` of a view is the whole memory behind it, which can be larger
 * than the view.
 */
const buffer = (bytes: Uint8Array): ArrayBuffer => new Uint8Array(bytes).buffer;

describe('binary documents', () => {
  const parse = (...bytes: number[]): Json => ParseJsonByte.parse(Uint8Array.from(bytes).buffer);

  it('come back as they were written', () => {
    const document: Json = {
      version: 'HIERARCHY:01',
      data: {
        name: '舰长',
        position: [1.5, -0.001, 0],
        isStatic: false,
        active: true,
        child: [{ name: '舰长' }, null],
      },
    };
    expect(ParseJsonByte.parse(buffer(writeDocument(document)))).toEqual(document);
  });

  // Numbers lie with their lowest byte first: 0xdc and 5 make 220 + 5 * 256 = 1500 thousandths,
  // which is 1.5.
  it.each<[string, number[], Json]>([
    ['an empty record', [0, 0, 100, 0, 0], {}],
    ['thousandths', [0, 0, 2, 0xdc, 5, 0, 0], 1.5],
    ['a negative whole number', [0, 0, 1, 255, 255, 255, 255], -1],
    ['both kinds of list', [0, 0, 105, 2, 0, 110, 1, 0, 16, 8], [[true], false]],
    ['the later of two equal keys', [1, 0, 1, 0, 97, 100, 2, 0, 0, 0, 16, 0, 0, 8], { a: false }],
  ])('hold %s', (_, bytes, value) => {
    expect(parse(...bytes)).toEqual(value);
  });

  it('keep the two numbers of lists that lie elsewhere, and go on behind them', () => {
    // `start` and `arrLen` keep the 7 and the 3, while the list itself stays empty. The `true`
    // behind it is only found if the reader has passed over exactly the bytes of the list.
    const [list, next] = parse(0, 0, 105, 2, 0, 120, 7, 0, 0, 0, 3, 0, 16) as [Json, Json];
    expect(list).toMatchObject({ start: 7, arrLen: 3, length: 0 });
    expect(next).toBe(true);
  });

  it('refuse what is cut off or names a text that is missing', () => {
    expect(() => parse(0, 0, 1, 5)).toThrow(RangeError);
    expect(() => parse(0, 0, 4, 3, 0)).toThrow(RangeError);
    // In thousandths this is 3000000500, more than a signed number of 32 bits can hold.
    expect(() => writeDocument([3e6 + 0.5])).toThrow(RangeError);
  });
});

describe('clips', () => {
  // The keys lie at 0 and 500 thousandths of a second, so the second one falls on the clip's end
  // at 0.5.
  const turn = { type: 2, ownerPath: ['hips', 'arm'], times: Uint16Array.of(0, 500) };
  const body = writeClip({
    name: 'wave',
    seconds: 0.5,
    frameRate: 45,
    loop: false,
    events: [{ time: 0.25, eventName: 'Attack' }],
    nodes: [{ ...turn, values: Int16Array.of(0, 0, 0, 32767, 0, 32767, 0, 0) }],
  });

  it('turn smoothly between their keys', () => {
    const clip = AnimationClip._parse(buffer(body));
    expect(clip).toMatchObject({ name: 'wave', _frameRate: 45, islooping: false });
    const values: never[] = [];
    clip._evaluate(0.25, new Int16Array(1), values);
    // The keys are no turn and half a turn about y, with 32767 standing for 1. Midway lies a
    // quarter turn, whose y and w are both the sine of 45 degrees.
    expect(values[0]).toMatchObject({ _y: expect.closeTo(Math.SQRT1_2), _w: expect.closeTo(Math.SQRT1_2) });
  });

  it('may be wrapped with further curves, a frame rate and whether they repeat', () => {
    // The wrapper names its own frame rate and repeat flag, which win over the 45 and `false` of
    // the clip inside. The duration of 0.5 still comes from that clip.
    const wrapped = new ByteWriter().string('CLIP:04').string('NxLani').int32(body.length).bytes(body);
    wrapped.uint16(60).float32(9).uint8(1).uint16(2);
    for (const property of ['alpha', 'beta']) {
      wrapped.uint8(0).string(property).uint16(2).string('Root').string('Arm').string('').uint16(2);
      // Two keys of four numbers: the curve climbs from 0 at time 0 to 2 at time 1 with a slope of
      // 2 at both ends. That is a straight line, so it gives 0.5 at 0.25.
      for (const number of [0, 0, 2, 2, 1, 2, 2, 2]) wrapped.float32(number);
    }
    const clip = AnimationClip._parse(buffer(wrapped.finish()));
    expect(clip).toMatchObject({ _frameRate: 60, islooping: true, _duration: 0.5 });
    expect(clip._nodes.slice(1)).toMatchObject(
      ['alpha', 'beta'].map((name) => ({ ownerPath: ['Root', 'Arm'], propertyOwner: '', _propertys: [name] })),
    );
    const values: number[] = [];
    // There is one value for each node, the turn of the inner clip at 0 and the two curves behind
    // it. The `Int16Array` has as many places as there are nodes.
    clip._evaluate(0.25, new Int16Array(3), values);
    expect(values[1]).toBeCloseTo(0.5);
  });
});

it('meshes keep layout, bones and bounds, and have no more bones than phones can draw', () => {
  const declaration = new VertexDeclaration([
    [VertexMesh.MESH_POSITION0, 3],
    [VertexMesh.MESH_NORMAL0, 3, 'byte', true],
  ]);
  const bone = { name: 'hips', inverseBindPose: new Matrix4().makeTranslation(0, -1, 0) };
  const source = {
    declaration,
    vertices: new Uint8Array(declaration.vertexStride * 3),
    indices: Uint16Array.of(0, 1, 2),
    bounds: { centre: [0, 1, 0], radius: 2 },
  };
  const mesh = readMesh(buffer(writeMesh({ ...source, bones: [bone] })));
  expect(mesh).toMatchObject({ vertexCount: 3, indexCount: 3, boneNames: ['hips'] });
  expect(mesh.bounds).toMatchObject({ center: { y: 1 }, radius: 2 });
  // Three.js keeps matrices column by column, so element 13 is the shift along y.
  expect(mesh.inverseBindPoses[0]!.elements[13]).toBe(-1);
  expect(() => readMesh(buffer(writeMesh({ ...source, bones: new Array(25).fill(bone) })))).toThrow('25 bones');
});
