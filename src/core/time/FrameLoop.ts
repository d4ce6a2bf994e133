import { timer } from '#engine/stage/Timer';

/** A change of the frame rate by this much is reported. */
const JUMP = 10;

/** The game's own step in every frame, from its first screen on, and how many of them a second has. */
export class FrameLoop {
  static FPS?: number;
  /** Whether the last measurement changed much. */
  static FPSUpdate = false;
  /** Updates of the 3D scene; the scene adds its own. */
  static readonly steps: (() => void)[] = [];
  private static count = 0;
  private static since = 0;

  /** Calling it again keeps the running loop. */
  static init(): void {
    FrameLoop.since ||= timer.now;
    timer.frameLoop(1, FrameLoop, FrameLoop.frameScript);
  }

  private static frameScript(): void {
    FrameLoop.count++;
    const time = timer.now - FrameLoop.since;
    if (time >= 1000) {
      FrameLoop.updateFPS(Math.round((FrameLoop.count * 1000) / time));
      FrameLoop.since = timer.now;
      FrameLoop.count = 0;
    } else FrameLoop.FPSUpdate = false;
    for (const step of FrameLoop.steps) step();
  }
  static updateFPS(measured: number): void {
    FrameLoop.FPSUpdate = FrameLoop.FPS !== undefined && Math.abs(measured - FrameLoop.FPS) >= JUMP;
    FrameLoop.FPS = measured;
  }
}
