/** Idle memory blocks by size class, so that steady traffic allocates nothing. */
const CLASSES = [
  [64, 30],
  [128, 20],
  [256, 20],
  [512, 16],
  [1024, 16],
  [2048, 12],
  [4096, 8],
  [8192, 4],
  [16384, 2],
  [32768, 1],
  [65536, 0],
].map(([size, kept]) => ({ size, kept, idle: [] as ArrayBuffer[] }));

/** A block of at least `size` bytes. */
export function popBlock(size: number): ArrayBuffer {
  return CLASSES.find((entry) => entry.size >= size)?.idle.pop() ?? new ArrayBuffer(size);
}

export function pushBlock(block: ArrayBuffer): void {
  const entry = CLASSES.findLast((entry) => entry.size <= block.byteLength);
  if (entry && entry.idle.length < entry.kept) entry.idle.push(block);
}
