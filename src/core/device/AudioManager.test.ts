import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { loader } from '#engine/stage/Loader';
import { SoundManager } from '#engine/stage/SoundManager';
import { AudioManager } from './AudioManager';

interface Sound {
  name: string;
  sampleRate: number;
  getChannelData(): Float32Array;
}
/** What each file holds: silence, half a second of sound, and silence. */
const WAVE = new Float32Array([0, 0.001, 0.2, 0, -0.1, 0.3, -0.2, 0.001]);
/** The sound card's time in seconds. */
const NOW = 3;
/** The names of all files that sound now. */
const sounding: string[] = [];
/** The part that the last sound repeats, in seconds. */
let repeated: (number | undefined)[] = [];
/** What the page does when the player touches it or presses a key. */
const touched = new Map<string, () => void>();
/**
 * Set when the game builds its Context, so that a test can change the state as a phone would.
 */
let context: { state: string };

beforeAll(() => {
  class Node {
    gain = { setTargetAtTime() {} };
    constructor(readonly context: unknown) {}
    connect = (next: unknown): unknown => next;
  }
  class Source extends Node {
    constructor(
      context: unknown,
      readonly options: { buffer: Sound; loopStart?: number; loopEnd?: number },
    ) {
      super(context);
    }
    start = (): void => {
      repeated = [this.options.loopStart, this.options.loopEnd];
      sounding.push(this.options.buffer.name);
    };
    /**
     * A stop must be set for later than the current time, 3: stop() and stop(3) both fail here.
     */
    stop = (time = 0): void => {
      if (time <= NOW) throw new Error('cut off at once, it clicks');
      sounding.splice(sounding.indexOf(this.options.buffer.name), 1);
    };
  }
  class Context {
    state = 'running';
    currentTime = NOW;
    private woken: (() => void)[] = [];
    constructor() {
      context = this;
    }
    addEventListener = (_: string, listener: () => void): unknown => this.woken.push(listener);
    decodeAudioData = (name: string): Sound => ({ name, sampleRate: 10, getChannelData: () => WAVE });
    resume = async (): Promise<void> => {
      // With no await before it, the state changes during the call itself, so a test may check it
      // right after the touch.
      this.state = 'running';
      for (const listener of this.woken.splice(0)) listener();
    };
  }
  vi.stubGlobal('AudioContext', Context);
  vi.stubGlobal('DynamicsCompressorNode', Node);
  vi.stubGlobal('GainNode', Node);
  vi.stubGlobal('AudioBufferSourceNode', Source);
  vi.stubGlobal('addEventListener', (type: string, listener: () => void) => touched.set(type, listener));
  vi.stubGlobal('document', { addEventListener() {} });
  vi.stubGlobal('fetch', async (url: string) => ({ ok: true, arrayBuffer: () => url.split('/').at(-1) }));
});
afterAll(() => vi.unstubAllGlobals());
vi.spyOn(loader, 'rest').mockResolvedValue();

const loaded = (): Promise<unknown> => new Promise((done) => setTimeout(done));

test('voices that are switched off fall silent at once, also those on their way, and sounds play on', async () => {
  AudioManager.playUISound('click');
  AudioManager.playVoice2('greeting');
  await loaded();
  expect(sounding).toEqual(['click.mp3', 'greeting.mp3']);

  AudioManager.playVoice('cry');
  // cry is still loading and greeting already sounds: the switch must silence both, while click,
  // which isn't a voice, goes on.
  AudioManager.voiceMuted = true;
  AudioManager.playVoice2('farewell');
  await loaded();
  expect(sounding).toEqual(['click.mp3']);

  AudioManager.voiceMuted = false;
  AudioManager.playVoice('cry again');
  await loaded();
  expect(sounding).toEqual(['click.mp3', 'cry again.mp3']);
});

test.each(['suspended', 'interrupted'])('a phone whose sounds are %s plays them again after a touch', async (state) => {
  AudioManager.playUISound('first');
  context.state = state;
  // browsers allow nothing while the finger is still on the screen
  touched.get('touchend')!();
  expect(context.state).toBe('running');
});

test('sounds that a slow line holds back are heard once, or not at all when they come much too late', async () => {
  const clock = vi.spyOn(performance, 'now');
  const { fetch } = globalThis;
  // The clock starts at ten times the delay and ends at eleven times: for 900, requests at 9000,
  // 9100 and 9200 are answered at 9900 and give one sound. For 5000 even the last request is 4800
  // ms old, and nothing is heard.
  for (const [delay, heard] of [
    [900, ['blow900.mp3']],
    [5000, []],
  ] as const) {
    sounding.length = 0;
    let arrive = (): void => {};
    const line = new Promise<void>((done) => {
      arrive = done;
    });
    vi.stubGlobal('fetch', (url: string) => line.then(() => fetch(url)));
    for (const now of [0, 100, 200]) {
      clock.mockReturnValue(delay * 10 + now);
      AudioManager.playVoice(`blow${delay}`);
    }
    clock.mockReturnValue(delay * 11);
    arrive();
    await loaded();
    expect(sounding).toEqual(heard);
  }
  vi.stubGlobal('fetch', fetch);
  clock.mockRestore();
});

test('what was played during a call is not heard all at once after it', async () => {
  const clock = vi.spyOn(performance, 'now').mockReturnValue(1e6);
  vi.stubGlobal('navigator', { userActivation: { isActive: true } });
  sounding.length = 0;
  context.state = 'interrupted';
  for (const name of ['shot', 'blade', 'claw']) AudioManager.playVoice(name);
  await loaded();
  // The three voices are five seconds old when the touch wakes the context; the sound asked for
  // now is fresh.
  clock.mockReturnValue(1e6 + 5000);
  AudioManager.playUISound('touch');
  touched.get('touchend')!();
  await loaded();
  expect(sounding).toEqual(['touch.mp3']);
  clock.mockRestore();
});

test('the next music takes the place of the last, and none is loaded while it is switched off', async () => {
  // Also ends touch.mp3, which the test before left in the list.
  AudioManager.soundMuted = true;
  AudioManager.playSceneMusic('101');
  await loaded();
  expect(sounding).toEqual(['101.mp3']);
  // without the silence around it, so that it doesn't halt each time
  expect(repeated).toEqual([0.2, 0.7]);
  AudioManager.playUIMusic('dating');
  await loaded();
  expect(sounding).toEqual(['dating.mp3']);

  AudioManager.musicMuted = true;
  AudioManager.playSceneMusic('102');
  await loaded();
  expect(sounding).toEqual([]);
  // The name asked for while muted was kept, so 102 begins without a new call.
  AudioManager.musicMuted = false;
  await loaded();
  expect(sounding).toEqual(['102.mp3']);
});

test('music that a broken line kept away is heard when the line is back', async () => {
  const { fetch } = globalThis;
  vi.useFakeTimers();
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('no line')));
  AudioManager.playSceneMusic('103');
  await vi.advanceTimersByTimeAsync(8000);
  expect(sounding).toEqual([]);
  vi.stubGlobal('fetch', fetch);
  // The test doesn't ask again: the new try has to come from the game itself.
  await vi.advanceTimersByTimeAsync(8000);
  expect(sounding).toEqual(['103.mp3']);
  vi.useRealTimers();
});

test('music that a silent host keeps back comes from the next one that has it', async () => {
  const { fetch } = globalThis;
  vi.useFakeTimers();
  const places = vi.spyOn(loader, 'placesOf').mockImplementation((url) => [`silent/${url}`, url]);
  vi.stubGlobal('fetch', (url: string, { signal }: { signal?: AbortSignal } = {}) => {
    if (!url.startsWith('silent')) return fetch(url);
    // This host never answers, and its request ends only when the caller aborts it, so moving on
    // to the next place depends on the caller's own time limit.
    return new Promise((_, fail) => signal?.addEventListener('abort', () => fail(signal.reason)));
  });
  AudioManager.playSceneMusic('104');
  await vi.advanceTimersByTimeAsync(30_000);
  vi.stubGlobal('fetch', fetch);
  places.mockRestore();
  vi.useRealTimers();
  expect(sounding).toEqual(['104.mp3']);
});

test('what was switched off stays silent on the next page, before the settings arrive', async () => {
  AudioManager.musicMuted = true;
  AudioManager.soundMuted = true;
  const begin = async (): Promise<void> => {
    // Set on SoundManager directly, which leaves the device's stored values alone; recallMuted has
    // to bring them back.
    SoundManager.musicMuted = false;
    SoundManager.soundMuted = false;
    sounding.length = 0;
    AudioManager.recallMuted();
    SoundManager.playMusic('loading.mp3');
    AudioManager.playUISound('enter');
    await loaded();
  };
  await begin();
  expect(sounding).toEqual([]);
  AudioManager.musicMuted = false;
  AudioManager.soundMuted = false;
  await begin();
  expect(sounding.sort()).toEqual(['enter.mp3', 'loading.mp3']);
});
