import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { plotTable } from '#core/tables/t_plot';
import { UIPackage } from '#engine/interface/UIPackage';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { openWidgets } from '../../../../test/openWidgets';
import { StoryModule } from './StoryModule';

test('somebody is seen with all words that are spoken, also with those of the player', async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Story.bin', 'utf8'));
  const story = new StoryModule();
  const plots = new Set(plotTable.all().map(({ plotId }) => plotId));
  const ended: number[] = [];
  const alone: string[] = [];
  Dispatcher.on(LocalEventName.StoryEnd, test, (plot: number) => ended.push(plot));
  for (const plot of plots) {
    story.show({ plot });
    const { c_plot, npcBg, listener, nextTalkTxt, clickBg } = story.view;
    for (let step = 0; step < 200 && ended.at(-1) !== plot; step++) {
      if (c_plot.selectedPage === 'dialogueBox' && !npcBg.url && !listener.url) alone.push(nextTalkTxt.text);
      clickBg.event('click', {});
      timer.advance(500);
      Tween.advance(500);
    }
    story.hide();
  }
  expect(ended).toEqual([...plots]);
  expect(alone).toEqual([]);
});
