/** Something loaded or made for drawing that several owners may share. */
export abstract class Resource {
  /** The address it came from. */
  url = '';
  destroyed = false;
  /** Made for its present users only: destroyed with the last of them. */
  isPrivate = false;
  private references = 0;

  get referenceCount(): number {
    return this.references;
  }

  _addReference(count = 1): void {
    this.references += count;
  }
  _removeReference(count = 1): void {
    this.references -= count;
    if (this.isPrivate && this.references <= 0) this.destroy();
  }

  destroy(): void {
    if (this.destroyed) return;
    this.destroyed = true;
    this.disposeResource();
  }

  protected abstract disposeResource(): void;
}
