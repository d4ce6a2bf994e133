import type { DefineDatas } from './DefineDatas';
import { ShaderDefine } from './ShaderDefine';
import type { SubShader } from './SubShader';

/** A way to draw surfaces, found by its name. */
export class Shader3D {
  /** The owner of a uniform's value: it is only sent again when that owner has changed. */
  static readonly PERIOD_CUSTOM = 0;
  static readonly PERIOD_MATERIAL = 1;
  static readonly PERIOD_SPRITE = 2;
  static readonly PERIOD_CAMERA = 3;
  static readonly PERIOD_SCENE = 4;

  static readonly RENDER_STATE_CULL = 0;
  static readonly RENDER_STATE_BLEND = 1;
  static readonly RENDER_STATE_BLEND_SRC = 2;
  static readonly RENDER_STATE_BLEND_DST = 3;
  static readonly RENDER_STATE_BLEND_SRC_RGB = 4;
  static readonly RENDER_STATE_BLEND_DST_RGB = 5;
  static readonly RENDER_STATE_BLEND_SRC_ALPHA = 6;
  static readonly RENDER_STATE_BLEND_DST_ALPHA = 7;
  static readonly RENDER_STATE_BLEND_EQUATION = 9;
  static readonly RENDER_STATE_BLEND_EQUATION_RGB = 10;
  static readonly RENDER_STATE_BLEND_EQUATION_ALPHA = 11;
  static readonly RENDER_STATE_DEPTH_TEST = 12;
  static readonly RENDER_STATE_DEPTH_WRITE = 13;
  static readonly RENDER_STATE_STENCIL_TEST = 14;

  /** In debug runs every variant that was compiled, for the list of those to compile beforehand. */
  static compiled?: [shader: string, subShader: number, pass: number, defines: readonly string[]][];

  private static readonly shaders = new Map<string, Shader3D>();
  private static readonly propertyIds = new Map<string, number>();
  private static readonly defines = new Map<string, ShaderDefine>();
  private static readonly includes = new Map<string, string>();

  readonly subShaders: SubShader[] = [];

  private constructor(readonly name: string) {}

  static add(name: string): Shader3D {
    const shader = new Shader3D(name);
    Shader3D.shaders.set(name, shader);
    return shader;
  }

  static find(name: string): Shader3D | undefined {
    return Shader3D.shaders.get(name);
  }

  /** The same small number for the same name everywhere: names are never looked up while drawing. */
  static propertyNameToID(name: string): number {
    let id = Shader3D.propertyIds.get(name);
    if (id === undefined) Shader3D.propertyIds.set(name, (id = Shader3D.propertyIds.size));
    return id;
  }

  static getDefineByName(name: string): ShaderDefine {
    let define = Shader3D.defines.get(name);
    if (!define) {
      const count = Shader3D.defines.size;
      define = new ShaderDefine(name, Math.floor(count / 31), 1 << (count % 31));
      Shader3D.defines.set(name, define);
    }
    return define;
  }

  /** Names in the order of their bits. */
  static namesOf(set: DefineDatas): string[] {
    return [...Shader3D.defines.values()].filter((define) => set.has(define)).map((define) => define.name);
  }

  static addInclude(file: string, text: string): void {
    Shader3D.includes.set(file, text);
  }

  static withIncludes(source: string): string {
    return source.replace(/#include "([^"]+)"/g, (_, file: string) => {
      const text = Shader3D.includes.get(file);
      if (text === undefined) throw new Error(`shader text ${file} is missing`);
      return Shader3D.withIncludes(text);
    });
  }

  /** Compiles a variant before it is needed. Unknown shaders are skipped. */
  static compileShaderByDefineNames(name: string, subShader: number, pass: number, defines: readonly string[]): void {
    Shader3D.find(name)?.subShaders[subShader]?._passes[pass]?.compileByNames(defines);
  }

  addSubShader(subShader: SubShader): void {
    this.subShaders.push(subShader);
    subShader._owner = this;
  }
}
