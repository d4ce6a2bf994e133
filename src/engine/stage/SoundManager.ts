import { loader } from './Loader';

/** The same sound within so many milliseconds is played once. */
const ONCE = 60;
/** Milliseconds after which a sound no longer belongs to what is seen. */
const LATE = 1000;
/** The compressor makes all sounds louder by four decibels. This takes them back, and leaves room for the music. */
const LOWERED = 0.63;
/** Milliseconds after which a host that doesn't answer is left. */
const SILENCE = 20_000;
/** Milliseconds after which music that didn't come is asked for again; from then on ever more seldom. */
const AGAIN = 5000;
/** Seconds in which a piece of music fades away, and any other sound: cut off, they would click. */
const [FADE, BREAK] = [0.4, 0.04];

/** Whatever is softer belongs to the silence around a piece. */
const SILENT = 0.01;

/** The piece that is wanted, and what plays it since it has loaded. */
interface Music {
  url: string;
  source?: AudioBufferSourceNode;
  volume?: GainNode;
}

/** Plays sound files. A file that is missing stays silent; browsers let nothing sound before the first touch. */
export class SoundManager {
  private static context?: AudioContext;
  /** All sounds go through a compressor, so that many at once don't distort. */
  private static exit?: AudioNode;
  private static readonly begun = new Map<string, number>();
  private static readonly buffers = new Map<string, Promise<AudioBuffer | null>>();
  /** What stops the sounds of an address. */
  private static readonly playing = new Map<string, Set<() => void>>();
  private static music?: Music;
  private static musicLevel = 0.6;
  private static soundLevel = 1;
  private static silentMusic = false;
  private static silentSounds = false;

  static playSound(url: string): void {
    const context = SoundManager.open();
    if (!context || SoundManager.silentSounds) return;
    // the press that lets a phone sound is heard, too: it wakes the context a moment later
    if (context.state !== 'running' && !navigator.userActivation?.isActive) return;
    const asked = performance.now();
    const together = SoundManager.playing.get(url) ?? new Set();
    SoundManager.playing.set(url, together);
    const awake =
      context.state === 'running' ||
      new Promise((woken) => context.addEventListener('statechange', woken, { once: true }));
    void Promise.all([SoundManager.load(context, url), awake]).then(([buffer]) => {
      // it may have been stopped while it was loading
      if (!buffer || SoundManager.playing.get(url) !== together) return;
      // all that a slow line or a call has held back would sound at once
      const now = performance.now();
      if (now - asked > LATE || now - (SoundManager.begun.get(url) ?? -ONCE) < ONCE) return;
      SoundManager.begun.set(url, now);
      const source = new AudioBufferSourceNode(context, { buffer });
      const volume = new GainNode(context, { gain: SoundManager.soundLevel });
      source.connect(volume).connect(SoundManager.exit ?? context.destination);
      const stop = (): void => fadeAway(source, volume, BREAK);
      together.add(stop);
      source.onended = () => together.delete(stop);
      source.start();
    });
  }
  static stopSound(url: string): void {
    for (const stop of SoundManager.playing.get(url) ?? []) stop();
    SoundManager.playing.delete(url);
  }
  static stopAllSounds(): void {
    for (const url of [...SoundManager.playing.keys()]) SoundManager.stopSound(url);
  }

  /** One music at a time: a new one takes the place of the old. */
  static playMusic(url: string): void {
    SoundManager.stopMusic();
    const music: Music = { url };
    SoundManager.music = music;
    const context = SoundManager.open();
    if (!context || SoundManager.silentMusic) return;
    const isWanted = (): boolean => SoundManager.music === music;
    // music files are large: pictures come first
    void loader.rest().then(async () => {
      let buffer: AudioBuffer | null = null;
      for (let pause = AGAIN; isWanted() && !buffer; pause *= 2) {
        buffer = await SoundManager.read(context, url);
        if (!buffer) await new Promise((wait) => setTimeout(wait, pause));
      }
      if (!buffer || !isWanted()) return;
      music.volume = new GainNode(context, { gain: SoundManager.musicLevel });
      music.source = new AudioBufferSourceNode(context, { buffer, loop: true, ...soundingPart(buffer) });
      music.source.connect(music.volume).connect(context.destination);
      music.source.start();
    });
  }
  static stopMusic(): void {
    const { source, volume } = SoundManager.music ?? {};
    SoundManager.music = undefined;
    if (source && volume) fadeAway(source, volume, FADE);
  }

  static get musicVolume(): number {
    return SoundManager.musicLevel;
  }
  static set musicVolume(volume: number) {
    SoundManager.musicLevel = volume;
    const playing = SoundManager.music?.volume;
    if (playing) playing.gain.value = volume;
  }
  static get soundVolume(): number {
    return SoundManager.soundLevel;
  }
  static set soundVolume(volume: number) {
    SoundManager.soundLevel = volume;
  }
  static set musicMuted(muted: boolean) {
    if (muted === SoundManager.silentMusic) return;
    SoundManager.silentMusic = muted;
    if (SoundManager.music) SoundManager.playMusic(SoundManager.music.url);
  }
  static set soundMuted(muted: boolean) {
    SoundManager.silentSounds = muted;
    if (muted) SoundManager.stopAllSounds();
  }

  private static open(): AudioContext | undefined {
    if (SoundManager.context || typeof AudioContext === 'undefined') return SoundManager.context;
    const context = new AudioContext();
    SoundManager.context = context;
    const limiter = new DynamicsCompressorNode(context, {
      threshold: -9,
      knee: 6,
      ratio: 16,
      attack: 0.002,
      release: 0.15,
    });
    limiter.connect(new GainNode(context, { gain: LOWERED })).connect(context.destination);
    SoundManager.exit = limiter;
    // phones also interrupt it, such as for a call
    const wake = (): void => void context.resume().catch(() => {});
    // a finger only counts when it leaves the screen
    for (const type of ['mousedown', 'touchend', 'keydown']) addEventListener(type, wake, { passive: true });
    document.addEventListener('visibilitychange', () => {
      if (document.hidden) void context.suspend().catch(() => {});
      else wake();
    });
    return context;
  }

  private static load(context: AudioContext, url: string): Promise<AudioBuffer | null> {
    let loading = SoundManager.buffers.get(url);
    if (!loading) {
      loading = SoundManager.read(context, url);
      SoundManager.buffers.set(url, loading);
      // the file may exist next time
      void loading.then((buffer) => buffer ?? SoundManager.buffers.delete(url));
    }
    return loading;
  }
  private static async read(context: AudioContext, url: string): Promise<AudioBuffer | null> {
    for (const address of loader.placesOf(url)) {
      const silent = new AbortController();
      const waiting = setTimeout(() => silent.abort(), SILENCE);
      try {
        const answer = await fetch(address, { signal: silent.signal }).finally(() => clearTimeout(waiting));
        if (answer.ok) return await context.decodeAudioData(await answer.arrayBuffer());
      } catch {}
    }
    return null;
  }
}

function fadeAway(source: AudioBufferSourceNode, volume: GainNode, seconds: number): void {
  const now = source.context.currentTime;
  volume.gain.setTargetAtTime(0, now, seconds / 4);
  source.stop(now + seconds);
}

/** Compressed files begin and end with silence: repeated as a whole, music would halt for a moment each time. */
function soundingPart(buffer: AudioBuffer): { loopStart: number; loopEnd: number } {
  const wave = buffer.getChannelData(0);
  const isHeard = (value: number): boolean => Math.abs(value) > SILENT;
  return {
    loopStart: Math.max(0, wave.findIndex(isHeard)) / buffer.sampleRate,
    loopEnd: (wave.findLastIndex(isHeard) + 1) / buffer.sampleRate,
  };
}
