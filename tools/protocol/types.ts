/** The protocol as `protocol.json` describes it. */
export interface Protocol {
  records: RecordEntry[];
  commands: CommandEntry[];
  services: ServiceEntry[];
}

export interface Value {
  name: string;
  type: string;
  doc?: string;
}

export interface RecordEntry {
  ns: string;
  name: string;
  id: number;
  base: string | null;
  family: string;
  fields: Value[];
}

export interface CommandEntry {
  name: string;
  number: number;
  record: string | null;
  family: string;
}

export interface ServiceEntry {
  ns: string;
  name: string;
  aliases?: string[];
  family: string;
  /**
   * Ids must differ across all services of the game, not just within one: `refuseTwins` throws on
   * a repeated one.
   */
  methods: { name: string; id: number; args: Value[]; results: Value[] }[];
}

/** `Map<I4,Arr<S>>` is the code `Map` with the inner types `I4` and `Arr<S>`; `msgs.SInt` is a record. */
export interface Type {
  text: string;
  code: string;
  inner: Type[];
  record: string | null;
}

export function parseType(text: string): Type {
  const open = text.indexOf('<');
  // `msgs.SInt` gives the record `SInt`, while `I4` has no dot and gives null.
  if (open < 0) return { text, code: text, inner: [], record: text.split('.')[1] ?? null };
  const inner = [''];
  let depth = 0;
  for (const char of text.slice(open + 1, -1)) {
    depth += char === '<' ? 1 : char === '>' ? -1 : 0;
    // Only a comma outside inner brackets separates types: `I4,Arr<Pair<I2,S>>` gives `I4` and
    // `Arr<Pair<I2,S>>`, as the second comma comes at depth 2. Nothing is trimmed, so a space
    // after a comma would become part of the code.
    if (char === ',' && depth === 0) inner.push('');
    else inner[inner.length - 1] += char;
  }
  return { text, code: text.slice(0, open), inner: inner.map(parseType), record: null };
}
