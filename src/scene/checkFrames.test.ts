/*
 * Plays fights at a low frame rate on a timer moved by hand, and checks when effects are given up
 * and what is reported.
 */
import { expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { Paramas } from '#core/run/Paramas';
import { PhpPoint, Point } from '#core/run/PhpPoint';
import { FrameLoop } from '#core/time/FrameLoop';
import { timer } from '#engine/stage/Timer';
import { checkFrames } from './checkFrames';

/**
 * Announces a fight, then lets it last for the given time in steps of a second.
 */
const fightFor = (seconds: number): void => {
  Dispatcher.event(LocalEventName.StartCheckFps);
  for (let i = 0; i < seconds; i++) timer.advance(1000);
};

test('a device that is slow for a minute of fights does without some effects, once, and its model is reported', () => {
  const spare = vi.fn();
  const report = vi.spyOn(PhpPoint, 'send').mockReturnValue();
  Paramas.setParam('iphoneType', 'V1732A');
  Object.assign(Cache, { setting: { getIsDone: () => true } });
  checkFrames(spare);
  // No real frames run here, so the measured rate is set directly.
  FrameLoop.FPS = 15;
  fightFor(30);
  expect(spare).not.toHaveBeenCalled();
  // Together the fights now last well over a minute; the third one shows that nothing happens
  // twice.
  fightFor(90);
  fightFor(90);
  expect(spare).toHaveBeenCalledTimes(1);
  expect(report.mock.calls).toEqual([[Point.lfd, 'fps:15,device:V1732A']]);
});
