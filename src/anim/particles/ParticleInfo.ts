/** One particle's entry, which is used again after its death. */
export interface ParticleInfo {
  alive: boolean;
  /** Birth on the system's clock, and seconds from there to death. */
  startTimes: number;
  leftTimes: number;
  /** Slot in the shared vertices. */
  place: number | null;
  /** Record of a particle that is a mesh. */
  particleData: Float32Array | null;
}
