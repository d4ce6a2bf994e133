import type { ByteBuffer } from './ByteBuffer';

/** What every record offers: its record id, and its body's way in and out of a buffer. */
export interface Message {
  __id(): number;
  __read(data: ByteBuffer): void;
  __write(data: ByteBuffer): number;
}

export interface Pair<A, B> {
  first: A;
  second: B;
}

/** The number of a push, typed with the record that it carries. */
export type Command<R> = number & { readonly record?: R };

export const command = <R>(number: number) => number as Command<R>;

/** Makes the record that a record id stands for. */
export const creators = new Map<number, () => Message>();

/** Every record, command and service, by namespace and name. */
export const messages: Record<string, Record<string, unknown>> = {};

/** Registers what a family defines. A record id that comes again goes to the later record. */
export function bind(namespace: string, types: Record<string, number | { ID?: number; new (): unknown }>): void {
  Object.assign((messages[namespace] ??= {}), types);
  for (const type of Object.values(types)) {
    if (typeof type !== 'number' && type.ID !== undefined) creators.set(type.ID, () => new type() as Message);
  }
}

/** A record with some of its fields filled. */
export const record = <T extends object>(type: new () => T, values: Partial<T>): T => Object.assign(new type(), values);
