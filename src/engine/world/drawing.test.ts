/** Draws with a fake graphics card that records its commands. */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { DefineDatas } from './drawing/DefineDatas';
import { device } from './drawing/Device';
import { RenderState } from './drawing/RenderState';
import { registerShader } from './drawing/registerShader';
import { Shader3D } from './drawing/Shader3D';
import { ShaderData } from './drawing/ShaderData';
import type { ShaderPass } from './drawing/ShaderPass';
import { StateCache } from './drawing/StateCache';
import { ONCE, SHADOW } from './materials/shadowStates';
import { MAIN_STATES_WITH_STENCIL } from './materials/stateMaps';

/**
 * Each command as one text, the name and its arguments parted by spaces, such as `depthMask true`.
 */
const calls: string[] = [];
/**
 * What the card complains about; any text here also makes linking fail.
 */
let refusal = '';
const sources: string[] = [];
/**
 * Names with a capital first letter are constants and answer with themselves, so the record reads
 * `enable DEPTH_TEST`. Constants that come from `RenderState` are real numbers and show up as
 * such, as in `depthFunc 513`.
 */
const card = new Proxy({} as Record<string, unknown>, {
  get(_, name: string) {
    if (/^[A-Z]/.test(name)) return name;
    return (...args: unknown[]) => {
      calls.push([name, ...args].join(' '));
      if (name === 'shaderSource') sources.push(args[1] as string);
      // Apart from the link status every parameter is 0, so counts read from a program are zero
      // and no loop over them runs.
      if (name === 'getProgramParameter') return args[1] === 'LINK_STATUS' ? !refusal : 0;
      if (name === 'getShaderInfoLog') return refusal;
      if (name === 'getAttachedShaders') return ['vertex'];
      if (name === 'isContextLost') return false;
      // A fresh object per call, so two created programs or buffers are never the same one.
      return name === 'getExtension' ? null : {};
    };
  },
}) as unknown as typeof device.gl;
/**
 * Hands over the commands and empties the record, so the next call tells only what came later.
 */
const told = (): string[] => calls.splice(0);

beforeEach(() => {
  device.gl = card;
  // Throws away what earlier tests have left in the record.
  told();
  sources.length = 0;
});

afterEach(() => {
  // Otherwise the programs of later tests would fail to link as well.
  refusal = '';
  vi.useRealTimers();
});

/**
 * Asks about `SKIN` and `WIND` only; other switches must not lead to a new variant of this shader.
 */
const vertex = 'void main() {\n#ifdef SKIN\n#endif\n#ifdef WIND\n#endif\n}';
registerShader('Test', { vertex, fragment: 'void main() {}', states: MAIN_STATES_WITH_STENCIL });
const pass = (): ShaderPass => Shader3D.find('Test')!.subShaders[0]!._passes[0]!;
const values = (members: Record<string, unknown>): ShaderData => {
  const data = new ShaderData();
  for (const name in members) data.set(Shader3D.propertyNameToID(name), members[name] as never);
  return data;
};

describe('variants of a shader', () => {
  const set = (...names: string[]): DefineDatas => {
    const defines = new DefineDatas();
    for (const name of names) defines.add(Shader3D.getDefineByName(name));
    return defines;
  };

  it('are compiled once, whatever switches the text never asks about', () => {
    const skinned = pass().withCompile(set('SKIN'));
    // `toBe` compares identity: the very same variant has to come back, not an equal one.
    expect(pass().withCompile(set('SKIN', 'NEVER_ASKED'))).toBe(skinned);
    expect(pass().withCompile(set())).not.toBe(skinned);
    // enough switches to need a second word of bits
    for (let i = 0; i < 40; i++) Shader3D.getDefineByName(`FILLER_${i}`);
    // `LATE` is first named after the fillers, so its bit lies in a later word than the one of
    // `SKIN`. The two sets below then differ only in that later word.
    registerShader('Late', { vertex: `${vertex}\n#ifdef LATE\n#endif`, fragment: 'void main() {}' });
    const late = Shader3D.find('Late')!.subShaders[0]!._passes[0]!;
    const early = late.withCompile(set('SKIN'));
    expect(late.withCompile(set('SKIN', 'LATE'))).not.toBe(early);
    // The lookup with the longer mask must not have replaced the variant with the shorter one.
    expect(late.withCompile(set('SKIN'))).toBe(early);
  });

  it('are compiled again after the context was lost', () => {
    const before = pass().withCompile(set('WIND'));
    // Stands for a restored context, to which no earlier program belongs.
    device.generation++;
    expect(pass().withCompile(set('WIND'))).not.toBe(before);
  });

  it('that the card refuses are told once, with the line in question, and left out', () => {
    // Needed before compiling, as the complaint is thrown from a timer that the test has to count
    // and run.
    vi.useFakeTimers();
    refusal = "ERROR: 0:2: 'attribute' : syntax error";
    device.isWebGL2 = true;
    // Forces a new `WIND` variant; one that linked in an earlier test would hide the refusal.
    device.generation++;
    const refused = pass().withCompile(set('WIND'));
    expect(vi.getTimerCount()).toBe(0); // nobody waits for programs that are made ahead
    // Both attempts to bind fail, yet the error is thrown once and no timer is left afterwards.
    expect([refused.bind(), refused.bind()]).toEqual([false, false]);
    expect(() => vi.runAllTimers()).toThrow(
      "shader Test, pass 0, WIND: ERROR: 0:2: 'attribute' : syntax error\n  #define attribute in",
    );
    expect(vi.getTimerCount()).toBe(0);
  });

  it.each([
    [true, /^#version 300 es/, /out highp vec4 pc_fragColor/],
    [false, /^precision/, /define textureCubeLodEXT\(picture, at, level\)/],
  ])('carry the first lines that WebGL 2 (%s) needs', (isWebGL2, first, second) => {
    device.isWebGL2 = isWebGL2;
    // A variant from the cache would hand over no text, and `sources` would stay empty.
    device.generation++;
    pass().compileByNames(['SKIN']);
    expect(sources[0]).toMatch(first);
    expect(sources[1]).toMatch(second);
    expect(sources[0]).toContain('#define SKIN\n');
  });
});

describe('states', () => {
  // `masks` is how deep the interface's masks are nested at that moment; `false` means that the
  // target isn't upside down.
  const open = (masks: number): StateCache => {
    const cache = new StateCache();
    cache.begin(card, masks, false);
    return cache;
  };

  it('come from the material, else from the pass, and are not set twice', () => {
    const cache = open(0);
    cache.uploadRenderStateBlendDepth(pass(), values({ s_DepthTest: RenderState.DEPTHTEST_LESS }));
    // The list is exact, so a needless command from `begin` would fail here too.
    expect(told()).toEqual(['depthMask true', 'enable DEPTH_TEST', 'depthFunc 513', 'disable BLEND']);
    // New data with equal values: what counts is the state on the card, not the object it came
    // from.
    cache.uploadRenderStateBlendDepth(pass(), values({ s_DepthTest: RenderState.DEPTHTEST_LESS }));
    expect(told()).toEqual([]);
  });

  it('show the front of mirrored models too', () => {
    const cache = open(0);
    // Mirroring turns the triangles round, so the sides to leave out are now the ones the card
    // takes for fronts.
    cache.uploadCull(pass(), values({}), true);
    expect(told()).toContain('cullFace FRONT');
  });

  it('mark spots beside the masks of the interface, and take the marks away', () => {
    const cache = open(3);
    const shadow = {
      s_StencilTest: ONCE,
      s_Blend: SHADOW.blend,
      s_BlendSrc: SHADOW.blendSrc,
      s_BlendDst: SHADOW.blendDst,
    };
    cache.uploadRenderStateBlendDepth(pass(), values(shadow));
    const set = told();
    // All eight bits are compared with 3, so a spot passes inside the masks while it has no mark.
    // Marking sets bit 128 and makes it 131, which no longer passes.
    expect(set).toContain('stencilFunc 514 3 255');
    expect(set).toContain('stencilMask 128');
    cache.uploadRenderStateBlendDepth(pass(), values({}));
    // Only the lower seven bits count again: 131 & 127 is 3, so marked spots are drawn like their
    // neighbours.
    expect(told()).toContain('stencilFunc EQUAL 3 127'); // the mask goes on clipping
    cache.end();
    // The write mask limits the clearing to the marks and leaves the interface's 3 alone;
    // afterwards all bits can be written again.
    expect(told().slice(0, 3)).toEqual(['stencilMask 128', 'clear STENCIL_BUFFER_BIT', 'stencilMask 255']);
  });
});
