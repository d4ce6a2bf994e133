/*
 * Fails for each step whose entry in the stamp file differs from the hash of its present sources
 * and facts, or is missing.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { hashOf, STAMPS } from './stamps';
import { steps } from './steps/steps';

test.each(Object.entries(steps))('the committed files of "%s" belong to their sources', (name, step) => {
  const stamps = JSON.parse(readFileSync(STAMPS, 'utf8')) as Record<string, string>;
  expect(stamps[name], 'run `npm run art` and commit what it writes').toBe(hashOf(step.sources, step.facts?.()));
});
