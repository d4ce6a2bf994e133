/**
 * Tests begin at noon on the same Wednesday whenever they run, or at the moment that `DAY` names in the servers' zone:
 * midnights, weekends and new months change what a player finds.
 */
process.env.DAY ??= '2026-12-23T12:00';
const { now } = Date;
let ahead = 0;
export function beginDay() {
  ahead = Date.parse(`${process.env.DAY}+08:00`) - now();
}
beginDay();

Date.now = () => now() + ahead;
globalThis.Date = new Proxy(Date, {
  construct: (date, when, made) => Reflect.construct(date, when.length ? when : [Date.now()], made),
});
