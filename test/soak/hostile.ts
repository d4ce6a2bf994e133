/** What somebody types who wants to see the game fall. Everything of it is text, and nothing more. */
export const HOSTILE = [
  '<b>粗</b><img src=x onerror=alert(1)>',
  '{name=甲}{0}%s$&',
  "'; DROP TABLE--",
  '[color=#ff0000]红[/color][url=x]y[/url]',
  'w'.repeat(400),
  'שלום مرحبا नमस्ते 👩‍👩‍👧‍👦 Ω≈ç√',
  'a\u0000b\u202Ec\u200Bd\uD800e',
  '__proto__',
  '-1',
  '1e99',
  ' ',
];
