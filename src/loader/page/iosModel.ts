/** iOS doesn't tell the model, so it is guessed by graphics chip and screen width. The first match counts. */
const BY_CHIP: Record<string, string> = {
  'Apple GPU': 'Apple GPU ?',
  unknown: 'Apple GPU ?',
  'Apple A5 GPU': 'iPhone 6',
  'Apple A8 GPU': 'iPhone 6',
  'Apple A9 GPU': 'iPhone 6s Plus',
};
const BY_WIDTH: Record<number, string> = {
  2048: "12.9'iPad Pro",
  1668: "10.5'iPad Pro",
  1536: "7.9'iPad min 4",
  828: 'iPhone XR',
  640: 'iPhone SE',
};
/** Widths of several models: that with the chip A10, and the others. */
const SHARED: Record<number, [a10: string | undefined, others: string]> = {
  1125: [undefined, 'iPhone X|XS'],
  1242: ['iPhone 7s Plus', 'iPhone 8s Plus|iPhone XS Max'],
  750: ['iPhone 7', 'iPhone 8'],
};

export function iosModel(chip: string, width: number): string {
  const [a10, others] = SHARED[width] ?? [];
  return (
    BY_CHIP[chip] ??
    BY_WIDTH[width] ??
    (chip === 'Apple A10 GPU' ? a10 : undefined) ??
    (others ? `${chip}:${others}` : chip)
  );
}

export function glRenderer(): string {
  const context = document.createElement('canvas').getContext('webgl');
  const info = context?.getExtension('WEBGL_debug_renderer_info');
  const chip = info ? String(context!.getParameter(info.UNMASKED_RENDERER_WEBGL)) : 'unknown';
  // a device has only a few contexts
  context?.getExtension('WEBGL_lose_context')?.loseContext();
  return chip;
}
