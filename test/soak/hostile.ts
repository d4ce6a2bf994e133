/** Texts that a player could type to break the game. All of them must be shown as plain text. */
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
