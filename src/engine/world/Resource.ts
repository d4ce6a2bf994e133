/** Something loaded or made for drawing that several owners may share. */
export abstract class Resource {
  /** The address it came from. */
  url = '';
  destroyed = false;
  private references = 0;

  get referenceCount(): number {
    return this.references;
  }

  _addReference(count = 1): void {
    this.references += count;
  }
  _removeReference(count = 1): void {
    this.references -= count;
  }

  destroy(): void {
    if (this.destroyed) return;
    this.destroyed = true;
    this.disposeResource();
  }

  protected abstract disposeResource(): void;
}
