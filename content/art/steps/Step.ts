export interface Step {
  /** Files and folders, seen from `content/art`, whose contents decide about the result. */
  sources: string[];
  /** What the step reads from the game's tables. */
  facts?(): unknown;
  /** Writes into the folder of committed files. */
  build(files: string): Promise<void>;
}
