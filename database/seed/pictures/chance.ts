/** The same words always give the same picture. */
export function chanceFrom(words: string) {
  let state = 0x9e3779b9;
  // Each letter is mixed into the state left by the one before, so the order of letters matters as
  // well.
  for (const letter of words) state = Math.imul(state ^ letter.charCodeAt(0), 0x85ebca6b);
  const next = () => {
    // Each call moves the shared state on, so an extra draw changes all later ones. The | 0 keeps
    // it within 32 bits.
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    // >>> 0 makes the number unsigned; divided by 2^32 it is at least 0 and below 1.
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296;
  };
  return {
    next,
    between: (low: number, high: number) => low + next() * (high - low),
    turn: () => next() * Math.PI * 2,
    // An empty list gives undefined despite the type.
    pick: <T>(list: readonly T[]) => list[Math.floor(next() * list.length)] as T,
  };
}
export type Chance = ReturnType<typeof chanceFrom>;

function hash(x: number, y: number) {
  let mixed = Math.imul(x, 0x27d4eb2d) ^ Math.imul(y, 0x165667b1);
  mixed = Math.imul(mixed ^ (mixed >>> 15), 0x2c1b3c6d);
  return ((mixed ^ (mixed >>> 12)) >>> 0) / 4294967296;
}

/** Smooth hills between 0 and 1, one unit apart. */
export function noise(x: number, y: number) {
  const left = Math.floor(x);
  const top = Math.floor(y);
  const u = x - left;
  const v = y - top;
  // The curve is flat at both ends, so neighbouring squares meet without a crease.
  const across = u * u * (3 - 2 * u);
  const down = v * v * (3 - 2 * v);
  const upper = hash(left, top) * (1 - across) + hash(left + 1, top) * across;
  const lower = hash(left, top + 1) * (1 - across) + hash(left + 1, top + 1) * across;
  return upper * (1 - down) + lower * down;
}

/** Rounder hills: two layers, turned against each other, hide the squares that one alone shows. */
export const hills = (x: number, y: number) =>
  (noise(x, y) + noise(x * 0.79 - y * 0.61 + 17, x * 0.61 + y * 0.79 + 5)) / 2;

/** Hills with smaller hills on them. */
export const rough = (x: number, y: number) =>
  noise(x, y) * 0.53 +
  noise(x * 2.1 + 9, y * 2.1 + 4) * 0.29 +
  noise(x * 4.3 + 3, y * 4.3 + 7) * 0.18;

export const blend = (from: number, to: number, share: number) => from + (to - from) * share;

/**
 * Rises smoothly from 0 to 1 and stays there outside the range: ramp(2, 6, 3) has a share of 0.25
 * and gives 0.15625. With from above to it falls instead. The two must differ, or the division is
 * by zero.
 */
export function ramp(from: number, to: number, value: number) {
  const share = Math.min(1, Math.max(0, (value - from) / (to - from)));
  return share * share * (3 - 2 * share);
}
