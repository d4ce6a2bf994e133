/** A small synthesiser: every sound is a handful of voices, written as numbers. */
import { createMp3Encoder, createOggEncoder } from 'wasm-media-encoders';

export const RATE = 44100;

export interface Voice {
  wave: 'sine' | 'tri' | 'saw' | 'square' | 'noise' | 'bell' | 'pluck';
  /** pitch in Hz at the start and at the end */
  f: [number, number];
  /** start and length in seconds */
  t: [number, number];
  gain?: number;
  attack?: number;
  /** how the tone dies: higher is faster */
  decay?: number;
  /** low pass in Hz at the start and at the end; high pass */
  low?: [number, number];
  high?: number;
  /** wobble: depth as a share of the pitch, and speed in Hz */
  wobble?: [number, number];
  drive?: number;
  /** -1 left .. 1 right */
  pan?: number;
}

export interface Sound {
  voices: Voice[];
  /** how much the room echoes: 0 dry .. 1 cathedral */
  room?: number;
  gain?: number;
}

function dice(seed: number): () => number {
  return () => {
    seed = (seed + 0x6d2b79f5) | 0;
    let t = Math.imul(seed ^ (seed >>> 15), 1 | seed);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296;
  };
}

function play(v: Voice, left: Float32Array, right: Float32Array, rnd: () => number): void {
  const n = Math.floor(v.t[1] * RATE),
    off = Math.floor(v.t[0] * RATE);
  const g = v.gain ?? 0.5,
    at = Math.max(0.002, v.attack ?? 0.003),
    decay = v.decay ?? 4;
  const pan = v.pan ?? 0,
    gl = Math.sqrt((1 - pan) / 2) * Math.SQRT2,
    gr = Math.sqrt((1 + pan) / 2) * Math.SQRT2;
  let phase = 0,
    lp = 0,
    lp2 = 0,
    hp = 0,
    last = 0,
    hold = 0,
    next = 0;
  // a plucked string: noise of one period, repeated and smoothed a little each time
  const string =
    v.wave === 'pluck'
      ? Float32Array.from({ length: Math.max(2, Math.round(RATE / v.f[0])) }, () => rnd() * 2 - 1)
      : null;
  for (let i = 0; i < n; i++) {
    const q = i / n,
      s = i / RATE;
    let f = v.f[0] * (v.f[1] / v.f[0]) ** q;
    if (v.wobble) f *= 1 + v.wobble[0] * Math.sin(s * v.wobble[1] * 6.283);
    phase += f / RATE;
    const p = phase % 1;
    let x: number;
    switch (v.wave) {
      case 'sine':
        x = Math.sin(phase * 6.283);
        break;
      case 'tri':
        x = 4 * Math.abs(p - 0.5) - 1;
        break;
      case 'saw':
        x = 2 * p - 1;
        break;
      case 'square':
        x = p < 0.5 ? 0.8 : -0.8;
        break;
      case 'bell':
        x = Math.sin(phase * 6.283 + Math.sin(phase * 6.283 * 3.51) * 2.4 * Math.exp(-s * 7)) * 0.9;
        break;
      case 'pluck': {
        const k = i % string!.length,
          m = (k + 1) % string!.length;
        x = string![k]!;
        string![k] = (string![k]! + string![m]!) * 0.498;
        break;
      }
      default:
        // noise whose grain follows the pitch
        if (phase >= next) {
          hold = rnd() * 2 - 1;
          next = phase + 1;
        }
        x = hold;
    }
    if (v.drive) x = Math.tanh(x * (1 + v.drive * 5));
    if (v.low) {
      const k = 1 - Math.exp((-6.283 * Math.min(18000, v.low[0] * (v.low[1] / v.low[0]) ** q)) / RATE);
      lp += (x - lp) * k;
      lp2 += (lp - lp2) * k;
      x = lp2;
    }
    if (v.high) {
      const k = Math.exp((-6.283 * v.high) / RATE);
      hp = k * (hp + x - last);
      last = x;
      x = hp;
    }
    const env = Math.min(1, s / at) * Math.exp(-decay * q) * Math.min(1, (1 - q) * 12);
    const j = off + i;
    if (j < left.length) {
      left[j]! += x * env * g * gl;
      right[j]! += x * env * g * gr;
    }
  }
}

/** A few echoes of echoes; enough to put a sound into a room. */
function room(a: Float32Array, wet: number, spread: number): void {
  const out = new Float32Array(a.length);
  for (const [ms, fb] of [
    [29.7, 0.78],
    [37.1, 0.76],
    [41.1, 0.75],
    [43.7, 0.73],
  ] as const) {
    const d = Math.floor(((ms + spread) * RATE) / 1000),
      buf = new Float32Array(d);
    let soft = 0;
    for (let i = 0; i < a.length; i++) {
      const k = i % d,
        y = buf[k]!;
      soft += (y - soft) * 0.45;
      buf[k] = a[i]! + soft * fb;
      out[i]! += y * 0.25;
    }
  }
  for (const ms of [5, 1.7]) {
    const d = Math.floor((ms * RATE) / 1000),
      buf = new Float32Array(d);
    for (let i = 0; i < out.length; i++) {
      const k = i % d,
        y = buf[k]!,
        x = out[i]!;
      buf[k] = x + y * 0.6;
      out[i] = y - x * 0.6;
    }
  }
  for (let i = 0; i < a.length; i++) a[i] = a[i]! * (1 - wet * 0.35) + out[i]! * wet;
}

export function render(s: Sound, length?: number): [Float32Array, Float32Array] {
  const end = Math.max(...s.voices.map((v) => v.t[0] + v.t[1]));
  const n = Math.ceil((length ?? end + (s.room ?? 0) * 0.9 + 0.02) * RATE);
  const l = new Float32Array(n),
    r = new Float32Array(n),
    rnd = dice(1234);
  for (const v of s.voices) play(v, l, r, rnd);
  if (s.room) {
    room(l, s.room, 0);
    room(r, s.room, 1.3);
  }
  let peak = 0;
  for (let i = 0; i < n; i++) peak = Math.max(peak, Math.abs(l[i]!), Math.abs(r[i]!));
  const g = ((s.gain ?? 0.8) * 0.9) / (peak || 1);
  for (let i = 0; i < n; i++) {
    l[i]! *= g;
    r[i]! *= g;
  }
  if (!length)
    for (let i = 0; i < 600 && i < n; i++) {
      l[n - 1 - i]! *= i / 600;
      r[n - 1 - i]! *= i / 600;
    }
  return [l, r];
}

/** Seconds over which ears judge how loud something is. */
const MOMENT = 0.3;
const decibels = (power: number): number => 10 * Math.log10(power || 1e-12);
/** The highest point and the loudest moment, in decibels below the most that fits into a file. */
export function loudness([l, r]: [Float32Array, Float32Array]): { peak: number; loud: number } {
  const span = Math.min(l.length, Math.round(RATE * MOMENT));
  let peak = 0,
    sum = 0,
    most = 0;
  const power = (i: number): number => ((l[i]! + r[i]!) / 2) ** 2;
  for (let i = 0; i < l.length; i++) {
    peak = Math.max(peak, power(i));
    sum += power(i) - (i < span ? 0 : power(i - span));
    most = Math.max(most, sum / Math.round(RATE * MOMENT));
  }
  return { peak: decibels(peak), loud: decibels(most) };
}

/** Above this, peaks are pressed together; they end below `CEILING`. */
const KNEE = 0.6;
const CEILING = 0.86;
const pressed = (x: number): number => {
  const over = Math.abs(x) - KNEE;
  return over > 0 ? Math.sign(x) * (KNEE + (CEILING - KNEE) * Math.tanh(over / (CEILING - KNEE))) : x;
};
/** Makes a sound as loud as it should be, in decibels. */
export function levelled(sides: [Float32Array, Float32Array], wanted: number): [Float32Array, Float32Array] {
  let out = sides;
  // pressing takes some of the loudness away again
  for (let round = 0; round < 3; round++) {
    const gain = 10 ** ((wanted - loudness(out).loud) / 20);
    out = out.map((side) => side.map((v) => pressed(v * gain))) as [Float32Array, Float32Array];
  }
  return out;
}

export async function mp3([l, r]: [Float32Array, Float32Array], stereo: boolean, bitrate: number): Promise<Buffer> {
  const enc = await createMp3Encoder();
  enc.configure({ sampleRate: RATE, channels: stereo ? 2 : 1, bitrate } as never);
  const mono = stereo ? null : l.map((v, i) => (v + r[i]!) / 2);
  const out: Buffer[] = [Buffer.from(enc.encode((mono ? [mono] : [l, r]) as never))];
  out.push(Buffer.from(enc.finalize()));
  return Buffer.concat(out);
}
/** The format that the native shell plays. */
export async function ogg([l, r]: [Float32Array, Float32Array]): Promise<Buffer> {
  const enc = await createOggEncoder();
  // by itself it numbers each stream anew, and unchanged sounds would become other files
  enc.configure({ sampleRate: RATE, channels: 1, vbrQuality: 0, oggSerialNo: 1 });
  const mono = l.map((v, i) => (v + r[i]!) / 2);
  return Buffer.concat([Buffer.from(enc.encode([mono])), Buffer.from(enc.finalize())]);
}

/** Cuts music to its length; the last notes ring on over the start, so that it can be repeated. */
export function loop(music: [Float32Array, Float32Array], seconds: number): [Float32Array, Float32Array] {
  const length = Math.round(seconds * RATE);
  return music.map((side) => {
    const body = side.slice(0, length);
    for (let i = length; i < side.length; i++) body[i - length] += side[i];
    return body;
  }) as [Float32Array, Float32Array];
}
