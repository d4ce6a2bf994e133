/** One line of the bench's table. */
export interface Measure {
  name: string;
  /** A time, a size, a rate, or nothing for a count; the same for ours and the peer. */
  unit: 'ms' | 'KB' | 'MB' | 'MB/s' | '';
  /** Runs ours and the peer in turn, in one process or page, and answers the medians. */
  run(): Promise<{ ours: number; peer?: number }>;
}
