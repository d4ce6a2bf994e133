import type { Matrix4 } from 'three/src/math/Matrix4.js';
import type { BaseTexture } from './BaseTexture';
import { device } from './Device';
import { Shader3D } from './Shader3D';
import type { ShaderData, ShaderValue } from './ShaderData';
import type { SubShader } from './SubShader';
import { withSource } from './shaderError';

interface Uniform {
  id: number;
  send: (value: ShaderValue | undefined) => void;
}
interface Sampler {
  id: number;
  unit: number;
  cube: boolean;
}

/** The uniforms of one owner, and whose values the program has. */
interface Group {
  uniforms: Uniform[];
  samplers: Sampler[];
  owner?: ShaderData;
  version: number;
}

/** A compiled program that remembers its values, so that only changes are sent. */
export class ShaderInstance {
  readonly program: WebGLProgram;
  /** Not asked before the program is needed: the card compiles several at once until somebody waits for one. */
  private isGood?: boolean;
  private readonly groups: Group[] = [0, 1, 2, 3, 4].map(() => ({ uniforms: [], samplers: [], version: -1 }));
  private units = 0;

  constructor(
    private readonly name: string,
    private readonly texts: readonly [vertex: string, fragment: string],
    private readonly subShader: SubShader,
  ) {
    const { gl } = device;
    this.program = gl.createProgram()!;
    this.attach(gl.VERTEX_SHADER, texts[0]);
    this.attach(gl.FRAGMENT_SHADER, texts[1]);
    for (const attribute in subShader._attributeMap) {
      gl.bindAttribLocation(this.program, subShader._attributeMap[attribute]!, attribute);
    }
    gl.linkProgram(this.program);
  }

  /** False when the graphics card refuses the program. */
  bind(): boolean {
    this.isGood ??= this.finish();
    if (this.isGood) device.state.useProgram(this.program);
    return this.isGood;
  }

  private finish(): boolean {
    const { gl } = device;
    const { program } = this;
    const isGood = gl.getProgramParameter(program, gl.LINK_STATUS) as boolean;
    const parts = gl.getAttachedShaders(program) ?? [];
    if (isGood) {
      gl.useProgram(program);
      this.findUniforms(this.subShader);
    } else if (!gl.isContextLost()) {
      const told = parts.map((part, i) => withSource(gl.getShaderInfoLog(part), this.texts[i]!));
      const log = [...told, gl.getProgramInfoLog(program)].filter(Boolean).join(' ');
      // later, outside of the frame: everything else is drawn as usual
      setTimeout(() => {
        throw new Error(`shader ${this.name}: ${log}`);
      });
    }
    for (const part of parts) gl.deleteShader(part);
    return isGood;
  }

  /** The program must be in use. Nothing is sent that it already holds. */
  upload(period: number, data: ShaderData): void {
    const group = this.groups[period]!;
    const { uniforms, samplers } = group;
    if (group.owner !== data || group.version !== data.version) {
      group.owner = data;
      group.version = data.version;
      for (let i = 0; i < uniforms.length; i++) uniforms[i]!.send(data.values[uniforms[i]!.id]);
    }
    for (let i = 0; i < samplers.length; i++) {
      const { id, unit, cube } = samplers[i]!;
      const texture = data.values[id] as BaseTexture | undefined;
      const source = texture && !texture.destroyed ? texture.textureSource : cube ? device.blackCube : device.white;
      // through PixiJS, so that its own record of bound textures stays true
      device.pixi.texture.bind(source, unit);
    }
  }

  private attach(type: number, source: string): void {
    const { gl } = device;
    const part = gl.createShader(type)!;
    gl.shaderSource(part, source);
    gl.compileShader(part);
    gl.attachShader(this.program, part);
  }

  private findUniforms(subShader: SubShader): void {
    const { gl } = device;
    const count: number = gl.getProgramParameter(this.program, gl.ACTIVE_UNIFORMS) ?? 0;
    for (let i = 0; i < count; i++) {
      const info = gl.getActiveUniform(this.program, i)!;
      const name = info.name.replace('[0]', '');
      const period = subShader._uniformMap[name];
      const place = gl.getUniformLocation(this.program, info.name)!;
      const cube = info.type === gl.SAMPLER_CUBE;
      const isSampler = cube || info.type === gl.SAMPLER_2D;
      if (isSampler) gl.uniform1i(place, this.units);
      // uniforms missing in the map get no value
      const group = this.groups[period ?? -1];
      const id = Shader3D.propertyNameToID(name);
      if (isSampler) group?.samplers.push({ id, unit: this.units++, cube });
      else group?.uniforms.push({ id, send: sender(gl, info, place) });
    }
  }
}

const isVector = (value: ShaderValue): value is Matrix4 =>
  !(value instanceof Float32Array) && typeof value === 'object' && 'toArray' in value;

const ZERO = new Float32Array(1024);

/** Sends a value. Missing ones are sent as 0: otherwise the program would keep those of another object. */
function sender(gl: WebGLRenderingContext, info: WebGLActiveInfo, place: WebGLUniformLocation): Uniform['send'] {
  const { type, size } = info;
  const sizes: Record<number, number> = {
    [gl.FLOAT]: 1,
    [gl.FLOAT_VEC2]: 2,
    [gl.FLOAT_VEC3]: 3,
    [gl.FLOAT_VEC4]: 4,
    [gl.FLOAT_MAT4]: 16,
  };
  const own = new Float32Array(16);
  const head = own.subarray(0, sizes[type]);
  const zero = ZERO.subarray(0, (sizes[type] ?? 1) * size);
  const list = (value: ShaderValue | undefined): Float32Array | number[] => {
    if (value === undefined) return zero;
    // files may give fewer numbers than the program reads
    if (typeof value === 'number') return head.fill(value);
    if (isVector(value)) {
      own[2] = own[3] = 0;
      // three.js' vectors and matrices know how to write themselves into an array
      value.toArray(own);
      return head;
    }
    return value as Float32Array;
  };
  const sent = new Float32Array(4).fill(Number.NaN);
  /** Most vectors are the same for the next figure: to compare them costs less than to send them. */
  const sendChanged =
    (send: (vector: Float32Array | number[]) => void): Uniform['send'] =>
    (value) => {
      const vector = list(value);
      if (size > 1) return send(vector);
      let isNew = false;
      for (let i = 0; i < head.length; i++) {
        if (sent[i] === vector[i]) continue;
        sent[i] = vector[i]!;
        isNew = true;
      }
      if (isNew) send(vector);
    };
  switch (type) {
    case gl.FLOAT:
      return size > 1 ? (v) => gl.uniform1fv(place, list(v)) : (v) => gl.uniform1f(place, Number(v ?? 0));
    case gl.INT:
    case gl.BOOL:
      return (v) => gl.uniform1i(place, Number(v ?? 0));
    case gl.FLOAT_VEC2:
      return sendChanged((vector) => gl.uniform2fv(place, vector));
    case gl.FLOAT_VEC3:
      return sendChanged((vector) => gl.uniform3fv(place, vector));
    case gl.FLOAT_VEC4:
      return sendChanged((vector) => gl.uniform4fv(place, vector));
    case gl.FLOAT_MAT4:
      return (v) => gl.uniformMatrix4fv(place, false, list(v));
    default:
      throw new Error(`the uniform ${info.name} has a type that nothing can fill`);
  }
}
