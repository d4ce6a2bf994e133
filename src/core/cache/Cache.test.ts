/*
 * Offers two cache classes to the shared registry, starts it and checks what `Cache` then holds.
 */
import { expect, test } from 'vitest';
import { Cache } from './Cache';
import { CacheBase } from './CacheBase';

test('caches start in their fixed order, with their fields set, and absent families stay absent', () => {
  const started: string[] = [];
  const cacheOf = (name: string) =>
    class extends CacheBase {
      field = name;
      override init(): void {
        // Calling init from the base constructor would push undefined here.
        started.push(this.field);
      }
    };
  Cache.offer({ mail: cacheOf('mail'), pack: cacheOf('pack') } as never);
  Cache.init();
  expect(started).toEqual(['pack', 'mail']);
  expect(Cache.login.killCode).toBe(-1);
  expect('friend' in Cache).toBe(false);
  // Nobody offered vip; it starts as a plain CacheBase.
  expect(Cache).toHaveProperty('vip');
});
