/** Reads the whole body of a response, and tells at each piece which share has arrived, as far as that is known. */
export async function readPieces(answer: Response, progress: (share: number) => void): Promise<ArrayBuffer> {
  const length = Number(answer.headers.get('content-length'));
  if (!answer.body) return answer.arrayBuffer();
  const pieces: Uint8Array[] = [];
  const reader = answer.body.getReader();
  let arrived = 0;
  for (let next = await reader.read(); !next.done; next = await reader.read()) {
    pieces.push(next.value);
    arrived += next.value.length;
    // compressed files are larger than announced
    progress(length ? Math.min(1, arrived / length) : 0);
  }
  const whole = new Uint8Array(arrived);
  let at = 0;
  for (const piece of pieces) {
    whole.set(piece, at);
    at += piece.length;
  }
  return whole.buffer;
}
