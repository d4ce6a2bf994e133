/**
 * The id of something that lives on the server. Two are the same when their `sign` is equal; the text
 * is made when first asked for, since most ids that arrive are never looked up.
 */
export class Identity {
  #text = '';

  constructor(
    readonly type = 0,
    readonly proxy = 0,
    readonly server = 0,
    readonly id = 0,
  ) {}

  static Zero(): Identity {
    return new Identity();
  }

  /** The identity that a `sign` stands for. */
  static parse(sign: string): Identity {
    const [type, proxy, server, id] = sign.split('_').map(Number);
    return new Identity(type, proxy, server, id);
  }

  get sign(): string {
    return (this.#text ||= `${this.type}_${this.proxy}_${this.server}_${this.id}`);
  }

  reset(type: number, proxy: number, server: number, id: number): void {
    Object.assign(this, { type, proxy, server, id });
    this.#text = '';
  }

  toString(): string {
    return this.sign;
  }
}

/** An identity with a fifth number that tells apart what shares the first four. */
export class Identity12 {
  #text = '';

  constructor(
    readonly type = 0,
    readonly proxy = 0,
    readonly server = 0,
    readonly id = 0,
    readonly tag = 0,
  ) {}

  static Zero(): Identity12 {
    return new Identity12();
  }

  /** The identity that a `sign` stands for. */
  static parse(sign: string): Identity12 {
    const [type, proxy, server, id, tag] = sign.split('_').map(Number);
    return new Identity12(type, proxy, server, id, tag);
  }

  get sign(): string {
    return (this.#text ||= `${this.type}_${this.proxy}_${this.server}_${this.id}_${this.tag}`);
  }

  reset(type: number, proxy: number, server: number, id: number, tag: number): void {
    Object.assign(this, { type, proxy, server, id, tag });
    this.#text = '';
  }

  toString(): string {
    return this.sign;
  }
}
