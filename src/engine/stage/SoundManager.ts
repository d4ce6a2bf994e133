import { loader } from './Loader';

/** The same sound within so many milliseconds is played once. */
const ONCE = 60;

/** Plays sound files. A file that is missing stays silent; browsers let nothing sound before the first touch. */
export class SoundManager {
  private static context?: AudioContext;
  /** All sounds go through a compressor, so that many at once don't distort. */
  private static exit?: AudioNode;
  private static readonly begun = new Map<string, number>();
  private static readonly buffers = new Map<string, Promise<AudioBuffer | null>>();
  private static readonly playing = new Map<string, Set<AudioBufferSourceNode>>();
  private static music?: { url: string; element: HTMLAudioElement };
  private static musicLevel = 0.6;
  private static soundLevel = 1;
  private static silentMusic = false;
  private static silentSounds = false;

  /** Turns an address into the one from which the file is loaded. */
  static resolve: (url: string) => string = (url) => url;

  static playSound(url: string): void {
    const context = SoundManager.open();
    if (!context || SoundManager.silentSounds || context.state !== 'running') return;
    const now = performance.now();
    if (now - (SoundManager.begun.get(url) ?? -ONCE) < ONCE) return;
    SoundManager.begun.set(url, now);
    const together = SoundManager.playing.get(url) ?? new Set();
    SoundManager.playing.set(url, together);
    void SoundManager.load(context, url).then((buffer) => {
      // it may have been stopped while it was loading
      if (!buffer || SoundManager.playing.get(url) !== together) return;
      const source = new AudioBufferSourceNode(context, { buffer });
      const volume = new GainNode(context, { gain: SoundManager.soundLevel });
      source.connect(volume).connect(SoundManager.exit ?? context.destination);
      together.add(source);
      source.onended = () => together.delete(source);
      source.start();
    });
  }
  static stopSound(url: string): void {
    for (const source of SoundManager.playing.get(url) ?? []) source.stop();
    SoundManager.playing.delete(url);
  }
  static stopAllSounds(): void {
    for (const url of [...SoundManager.playing.keys()]) SoundManager.stopSound(url);
  }

  /** One music at a time: a new one takes the place of the old. */
  static playMusic(url: string): void {
    SoundManager.stopMusic();
    if (typeof Audio === 'undefined') return;
    SoundManager.open();
    const element = new Audio();
    element.loop = true;
    SoundManager.music = { url, element };
    // music files are large: pictures come first
    void loader.rest().then(() => {
      if (SoundManager.music?.element !== element) return;
      element.src = SoundManager.resolve(url);
      SoundManager.applyMusic();
    });
  }
  static stopMusic(): void {
    SoundManager.music?.element.pause();
    SoundManager.music = undefined;
  }

  static get musicVolume(): number {
    return SoundManager.musicLevel;
  }
  static set musicVolume(volume: number) {
    SoundManager.musicLevel = volume;
    SoundManager.applyMusic();
  }
  static get soundVolume(): number {
    return SoundManager.soundLevel;
  }
  static set soundVolume(volume: number) {
    SoundManager.soundLevel = volume;
  }
  static set musicMuted(muted: boolean) {
    SoundManager.silentMusic = muted;
    SoundManager.applyMusic();
  }
  static set soundMuted(muted: boolean) {
    SoundManager.silentSounds = muted;
    if (muted) SoundManager.stopAllSounds();
  }

  private static applyMusic(): void {
    const element = SoundManager.music?.element;
    if (!element?.src) return;
    element.volume = SoundManager.musicLevel;
    if (SoundManager.silentMusic || document.hidden) element.pause();
    // browsers allow sound only after the first touch, which tries again
    else void element.play().catch(() => {});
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
    limiter.connect(context.destination);
    SoundManager.exit = limiter;
    const wake = (): void => {
      // phones also interrupt it, such as for a call
      if (context.state !== 'running') void context.resume().catch(() => {});
      SoundManager.applyMusic();
    };
    // a finger only counts when it leaves the screen
    for (const type of ['mousedown', 'touchend', 'keydown']) addEventListener(type, wake, { passive: true });
    document.addEventListener('visibilitychange', () => SoundManager.applyMusic());
    return context;
  }

  private static load(context: AudioContext, url: string): Promise<AudioBuffer | null> {
    let loading = SoundManager.buffers.get(url);
    if (!loading) {
      loading = fetch(SoundManager.resolve(url))
        .then((answer) => (answer.ok ? answer.arrayBuffer() : Promise.reject(new Error(answer.statusText))))
        .then((bytes) => context.decodeAudioData(bytes))
        .catch(() => {
          // the file may exist next time
          SoundManager.buffers.delete(url);
          return null;
        });
      SoundManager.buffers.set(url, loading);
    }
    return loading;
  }
}
