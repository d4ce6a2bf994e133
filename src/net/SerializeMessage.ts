import { ByteBuffer } from './ByteBuffer';
import { PLAIN_BODY } from './frames';
import { creators, type Message } from './records';

/** A body whose record is unknown: all bytes that remain, kept as they are. */
export class SerializeMessage implements Message {
  static readonly IDENTITY = PLAIN_BODY;
  private bytes = new Uint8Array(0);

  /** The body, to be read from its start. */
  get buffer(): ByteBuffer {
    return ByteBuffer.Pool.pop(this.bytes);
  }
  __id(): number {
    return SerializeMessage.IDENTITY;
  }
  __read(data: ByteBuffer): void {
    this.bytes = data.gView(data.avaliable).slice();
  }
  __write(data: ByteBuffer): number {
    data.sView(this.bytes);
    return SerializeMessage.IDENTITY;
  }
}
creators.set(SerializeMessage.IDENTITY, () => new SerializeMessage());

/** The JSON value that a plain body holds; nothing for an empty one. */
export function UnpackJson(message: Message): unknown {
  if (!(message instanceof SerializeMessage)) throw new Error('Need Serialize Message');
  const text = message.buffer.toString();
  return text ? JSON.parse(text) : undefined;
}
