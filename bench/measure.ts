/** One line of the bench's table. */
export interface Measure {
  name: string;
  /** Unit of both numbers; left out for a count. */
  unit: 'ms' | 'KB' | 'MB' | 'MB/s' | '';
  /** Runs ours and the peer in turn, in one process or page, and returns the medians. */
  run(): Promise<{ ours: number; peer?: number }>;
}
