/*
 * Runs StoryModule with its real widgets and plot table and watches what it loads, shows, says and
 * reports. Timers and tweens are separate clocks, and plots depend on both: dialogue goes on by
 * timer, narration when its last tween ends. Tests that cross narration therefore advance the two
 * together.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { AudioManager } from '#core/device/AudioManager';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { plotTable } from '#core/tables/t_plot';
import { UIPackage } from '#engine/interface/UIPackage';
import { loader } from '#engine/stage/Loader';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { openWidgets } from '../../../../test/openWidgets';
import { StoryModule } from './StoryModule';

const OPENING = { plot: 12001, speaker: 10505 };

beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Story.bin', 'utf8'));
});

test('those who speak later are asked for while something else is told, but not while the game loads', () => {
  const load = vi.spyOn(loader, 'load').mockResolvedValue(null);
  const isAsked = (): boolean => load.mock.calls.some(([url]) => url.includes(`${OPENING.speaker}`));
  const story = new StoryModule();
  story.show({ plot: OPENING.plot });
  // The first row is already on view here; looking ahead begins with the second.
  expect(isAsked()).toBe(false);
  for (let time = 0; time < 10_000; time += 500) {
    timer.advance(500);
    Tween.advance(500);
  }
  expect([story.view.c_plot.selectedPage, isAsked()]).toEqual(['narrationList', true]);
  story.hide();
  load.mockRestore();
});

test('somebody is seen with all words that are spoken, also with those of the player', () => {
  const story = new StoryModule();
  const plots = new Set(plotTable.all().map(({ plotId }) => plotId));
  const ended: number[] = [];
  const alone: string[] = [];
  Dispatcher.on(LocalEventName.StoryEnd, test, (plot: number) => ended.push(plot));
  for (const plot of plots) {
    story.show({ plot });
    const { c_plot, npcBg, listener, nextTalkTxt, clickBg } = story.view;
    // At most 200 steps of half a second. A plot that doesn't end by then is missing from the
    // ended list, which fails the comparison below.
    for (let step = 0; step < 200 && ended.at(-1) !== plot; step++) {
      if (c_plot.selectedPage === 'dialogueBox' && !npcBg.url && !listener.url) alone.push(nextTalkTxt.text);
      // A press completes or leaves a spoken line but does nothing during narration, which the
      // tweens bring to its end.
      clickBg.event('click', {});
      timer.advance(500);
      Tween.advance(500);
    }
    story.hide();
  }
  expect(ended).toEqual([...plots]);
  expect(alone).toEqual([]);
});

test('a plot that was skipped says no more, though the scene stays for the next one', () => {
  const story = new StoryModule();
  story.show({ plot: 10101 });
  const { btnNext, clickBg, c_plot } = story.view;
  btnNext.event('click', {});
  // Skipping has cleared the current row, so these presses find nothing to hurry.
  for (let press = 0; press < 3; press++) clickBg.event('click', {});
  // Longer than the 3000 ms that a complete line stays, so a timer left running would show.
  timer.advance(4000);
  expect(c_plot.selectedPage).toBe('neither');
  story.hide();
});

test('a spoken line is heard until the next one, which follows when it has been said', () => {
  const [play, stop] = [vi.spyOn(AudioManager, 'playVoice2'), vi.spyOn(AudioManager, 'stopSound')];
  const [line] = plotTable.where({ plotId: 10101 }).filter(({ kind }) => kind === 1);
  // Builds on a real row and covers only columns 3 and 5, which the view reads as timing and
  // voice; the rest is inherited.
  const spoken = (voice: string): typeof line => Object.create(line!, { 3: { value: 4000 }, 5: { value: voice } });
  vi.spyOn(plotTable, 'where').mockReturnValue([spoken('first')!, spoken('second')!]);
  const story = new StoryModule();
  story.show({ plot: 10101 });
  timer.advance(3900);
  expect([play.mock.calls, stop.mock.calls]).toEqual([[['first', 'story']], []]);
  // Completes the 4000 ms of the first line. Its voice is stopped before the second begins, and
  // hiding the view stops that one.
  timer.advance(100);
  expect([play.mock.lastCall, stop.mock.calls]).toEqual([['second', 'story'], [['first', 'story']]]);
  story.hide();
  expect(stop).toHaveBeenLastCalledWith('second', 'story');
});
