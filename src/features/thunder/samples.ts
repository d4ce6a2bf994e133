import type { Samples } from '#ui/samples';

/** Places of the first floor, by the kind of their event. */
const placeOf =
  (eventId: number) =>
  ({ Cache }: { Cache: { thunder: { thunderInfo?: { layerInfo: { points: { eventId: number }[] } } } } }): unknown =>
    Cache.thunder.thunderInfo?.layerInfo.points.find((each) => each.eventId === eventId);

export default {
  ThunderHireWindow: placeOf(12),
  ThunderRestoreWindow: placeOf(13),
  ThunderReviveWindow: placeOf(14),
  ThunderShopWindow: placeOf(15),
  ThunderBossWindow: placeOf(17),
} as Samples;
