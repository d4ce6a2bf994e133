/*
 * Plays the story of every bond twice on a real panel, once for each answer, and collects the
 * stories that don't end or send no answer. Each step presses the first visible button and lets
 * the timer run on.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test } from 'vitest';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { heroRelationTable } from '#core/tables/t_hero_relation';
import { UIPackage } from '#engine/interface/UIPackage';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { openWidgets, press } from '../../../test/openWidgets';
import './screens';
import { Cache } from '#core/cache/Cache';
import type { HeroRelationStoryPanel } from './views/storyViews';

/** More milliseconds than any line takes to appear. */
const LINE = 3000;
/**
 * Bounds the loop, so that a story without an end is reported and doesn't hang the test.
 */
const MOST_STEPS = 100;

const chosen: number[] = [];
beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/HeroRelation.bin', 'utf8'));
  GameProxy.heroRelation = { isClickStory() {}, clickStory: (option: number) => chosen.push(option) } as never;
  // This cache has no activeData, so closing the panel announces nothing.
  Cache.heroRelation = {} as never;
});

test('every story of a bond is read to its end by pressing what can be seen, whatever one answers', () => {
  const stuck: string[] = [];
  for (const cfg of heroRelationTable.all())
    for (const answer of ['checkBox_1', 'checkBox_2'] as const) {
      const panel = FuiUtil.createComponent(
        PackNameEnum.HeroRelation,
        'HeroRelationStoryPanel',
      ) as HeroRelationStoryPanel;
      const { timerBtn, btn_next, [answer]: option } = panel.view;
      let isOver = false;
      panel.closed = () => (isOver = true);
      chosen.length = 0;
      panel.play({ cfg });
      for (let step = 0; step < MOST_STEPS && !isOver; step++) {
        // The closing button goes first because its press ends the story. The option is left out
        // once an answer was sent; it stays visible and would otherwise be picked before btn_next.
        const next = [timerBtn, ...(chosen.length ? [] : [option]), btn_next].find((each) => each.internalVisible);
        if (next) press(next);
        timer.advance(LINE);
      }
      panel.stop();
      if (!isOver || !chosen.length) stuck.push(`${cfg.name} after ${answer}`);
    }
  expect(stuck).toEqual([]);
});
