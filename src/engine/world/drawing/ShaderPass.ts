import { DefineDatas } from './DefineDatas';
import { device } from './Device';
import { RenderState } from './RenderState';
import { Shader3D } from './Shader3D';
import type { ShaderData } from './ShaderData';
import { ShaderInstance } from './ShaderInstance';
import type { StateMap, SubShader } from './SubShader';
import { fragmentHead, limits, vertexHead } from './shaderHeads';

/** Maps from word to word of a set of switches; the last one holds the program. */
type Cache = Map<number, Cache | ShaderInstance>;

/** One pass of a shader and its compiled variants. */
export class ShaderPass {
  readonly renderState = new RenderState();
  /** Property ids by render state. */
  readonly stateIds: (number | undefined)[] = [];
  private readonly vertex: string;
  private readonly fragment: string;
  /** Switches that this shader's text uses. Others are ignored, or they would create equal programs. */
  private readonly known = new DefineDatas();
  private readonly wanted = new DefineDatas();
  private cache: Cache = new Map();
  private depth = 1;
  private generation = -1;

  constructor(
    readonly subShader: SubShader,
    readonly index: number,
    vertex: string,
    fragment: string,
    stateMap: StateMap,
  ) {
    this.vertex = Shader3D.withIncludes(vertex);
    this.fragment = Shader3D.withIncludes(fragment);
    for (const name in stateMap) this.stateIds[stateMap[name]!] = Shader3D.propertyNameToID(name);
    const asked = (this.vertex + this.fragment).matchAll(/#ifn?def\s+(\w+)|\bdefined\s*\(?\s*(\w+)/g);
    for (const [, a, b] of asked) this.known.add(Shader3D.getDefineByName((a ?? b)!));
  }

  get switches(): string[] {
    return Shader3D.namesOf(this.known);
  }

  /**
   * The program for a set of switches, compiled when it is first asked for.
   * @param drawn the shader of a surface that waits for it: the console then tells what should be compiled beforehand
   */
  withCompile(defines: DefineDatas, drawn?: Shader3D): ShaderInstance {
    if (this.generation !== device.generation) {
      this.generation = device.generation;
      this.cache = new Map(); // programs die with a lost context
      this.depth = 1;
    }
    const { wanted } = this;
    defines.cloneTo(wanted);
    wanted.intersectionDefineDatas(this.known);
    for (; this.depth < wanted.mask.length; this.depth++) this.cache = new Map([[0, this.cache]]);

    // the last word first: a longer set than before then only adds a level on top
    let level = this.cache;
    for (let word = this.depth - 1; word > 0; word--) {
      const key = wanted.mask[word] ?? 0;
      let next = level.get(key) as Cache | undefined;
      if (!next) level.set(key, (next = new Map()));
      level = next;
    }
    const key = wanted.mask[0] ?? 0;
    let instance = level.get(key) as ShaderInstance | undefined;
    if (!instance) level.set(key, (instance = this.compile(Shader3D.namesOf(wanted), drawn)));
    return instance;
  }

  /** Whether things behind the surface are visible through it. */
  isBlended(material: ShaderData): boolean {
    const id = this.stateIds[Shader3D.RENDER_STATE_BLEND];
    const blend = id === undefined ? undefined : material.values[id];
    return (blend ?? this.renderState.blend) !== RenderState.BLEND_DISABLE;
  }

  compileByNames(names: readonly string[]): void {
    if (device.gl.isContextLost()) return;
    const defines = new DefineDatas();
    for (const name of names) defines.add(Shader3D.getDefineByName(name));
    this.withCompile(defines);
  }

  private compile(names: readonly string[], drawn?: Shader3D): ShaderInstance {
    const shader = this.subShader._owner!;
    const place = [shader.name, shader.subShaders.indexOf(this.subShader), this.index] as const;
    const lines = limits(device) + names.map((name) => `#define ${name}\n`).join('');
    if (Shader3D.compiled) {
      Shader3D.compiled.push([...place, names]);
      console.log(...place, this.wanted.mask, names);
    }
    if (drawn) console.log(drawn.name, lines);
    return new ShaderInstance(
      `${shader.name}, pass ${this.index}, ${names.join(' ')}`,
      [vertexHead(device) + lines + this.vertex, fragmentHead(device) + lines + this.fragment],
      this.subShader,
    );
  }
}
