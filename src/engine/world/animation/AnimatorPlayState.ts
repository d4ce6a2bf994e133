import type { AnimatorState } from './AnimatorState';

/** How far a layer has come with its state. */
export class AnimatorPlayState {
  _currentState: AnimatorState | null = null;
  _finish = false;
  _startPlayTime = 0;
  _elapsedTime = 0;
  _lastElapsedTime = 0;
  _normalizedTime = 0;
  _normalizedPlayTime = 0;
  _duration = 0;

  /** Whole rounds, and the share of the present one. */
  get normalizedTime(): number {
    return this._normalizedTime;
  }

  _resetPlayState(startTime: number, duration: number): void {
    this._finish = false;
    this._startPlayTime = this._elapsedTime = this._lastElapsedTime = startTime;
    this._duration = duration;
    this._normalizedTime = duration ? startTime / duration : 0;
    this._normalizedPlayTime = this._normalizedTime % 1;
  }
}
