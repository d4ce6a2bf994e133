/** Whoever loses should win within so many nights. */
const NIGHTS = 2;

/** How somebody fared against the bosses of the campaign: on how many days he met one, and how long one held him. */
export class Bosses {
  days = 0;
  /** Days with a fight. */
  fought = 0;
  met = 0;
  lostFirst = 0;
  /** For how many nights the present boss has held him, and the most that one did. */
  held = 0;
  longest = 0;
  /** The checkpoints of those that held him for too long. */
  readonly walls: number[] = [];
  private present = 0;
  private isLost = false;
  private isFought = false;

  note(checkpoint: number, won: boolean): void {
    this.isFought = true;
    if (checkpoint !== this.present) {
      this.met++;
      this.present = checkpoint;
      if (!won) this.lostFirst++;
    }
    this.isLost = !won;
    if (won) this.held = 0;
  }
  endDay(): void {
    this.days++;
    if (this.isFought) this.fought++;
    if (this.isLost) this.longest = Math.max(this.longest, ++this.held);
    if (this.isLost && this.held === NIGHTS + 1) this.walls.push(this.present);
    this.isFought = false;
  }
}
