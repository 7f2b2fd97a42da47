export type RunLengthCodes = {
  /** How a run of equal bytes, and how a stretch of different ones announces itself. */
  run: (length: number) => number;
  literal: (length: number) => number;
  /** The fewest bytes that a stretch of different ones may have. */
  shortestLiteral: 1 | 2;
};

const LONGEST = 128;

/** Both page languages fold equal bytes in the same way and differ in how they count. Gives the place after the row. */
export function packRow(
  row: Uint8Array,
  target: Uint8Array,
  start: number,
  { run, literal, shortestLiteral }: RunLengthCodes,
): number {
  const { length } = row;
  let place = start;
  let from = 0;
  while (from < length) {
    const value = row[from] as number;
    let end = from + 1;
    while (end < length && end - from < LONGEST && row[end] === value) end++;
    if (end - from > 1 || (shortestLiteral === 2 && end === length)) {
      target[place++] = run(end - from);
      target[place++] = value;
    } else {
      end = from + shortestLiteral;
      while (
        end < length &&
        end - from < LONGEST &&
        (end === length - 1 || row[end] !== row[end + 1])
      ) {
        end++;
      }
      target[place++] = literal(end - from);
      target.set(row.subarray(from, end), place);
      place += end - from;
    }
    from = end;
  }
  return place;
}

/** Room for the worst row: nothing in it repeats. */
export const packedRoom = (length: number) => length * 2 + 2;

/** Bytes whose number is known only at the end. */
export class GrowingBytes {
  #bytes = new Uint8Array(65_536);
  #length = 0;

  /** A place to write up to `room` bytes; `took` tells how many they became. */
  reserve(room: number): { target: Uint8Array; start: number } {
    if (this.#length + room > this.#bytes.length) {
      const larger = new Uint8Array((this.#length + room) * 2);
      larger.set(this.#bytes.subarray(0, this.#length));
      this.#bytes = larger;
    }
    return { target: this.#bytes, start: this.#length };
  }

  took(end: number) {
    this.#length = end;
  }

  push(bytes: ArrayLike<number>) {
    const { target, start } = this.reserve(bytes.length);
    target.set(bytes, start);
    this.took(start + bytes.length);
  }

  pushText(text: string) {
    this.push(Uint8Array.from(text, (character) => character.charCodeAt(0) & 0x7f));
  }

  done(): Uint8Array {
    return this.#bytes.slice(0, this.#length);
  }
}
