/** Short tones that a cook hears over a fan. Browsers keep them back until the page is touched once. */

type Chime = { wave: OscillatorType; tones: readonly { hz: number; at: number; for: number }[] };

export const KITCHEN_CHIMES = {
  new: {
    wave: "sine",
    tones: [
      { hz: 784, at: 0, for: 0.13 },
      { hz: 1046, at: 0.15, for: 0.18 },
    ],
  },
  late: {
    wave: "triangle",
    tones: [
      { hz: 880, at: 0, for: 0.14 },
      { hz: 660, at: 0.18, for: 0.2 },
    ],
  },
  unlock: { wave: "sine", tones: [{ hz: 784, at: 0, for: 0.12 }] },
} as const satisfies Record<string, Chime>;

export type ChimeKind = keyof typeof KITCHEN_CHIMES;

export class KitchenSpeaker {
  #context: AudioContext | null = null;

  /** Answers whether sound may leave this page, and null where there is no audio at all. */
  play(kind: ChimeKind): boolean | null {
    const context = this.#open();
    if (!context) return null;
    if (context.state === "suspended") return false;
    try {
      schedule(context, KITCHEN_CHIMES[kind]);
    } catch {
      // A silent kitchen display still shows its tickets.
    }
    return true;
  }

  /** Call it from a tap: only then do browsers let go of the sound. */
  async unlock(): Promise<boolean | null> {
    const context = this.#open();
    if (!context) return null;
    try {
      if (context.state === "suspended") await context.resume();
    } catch {
      return false;
    }
    return context.state === "running" && this.play("unlock");
  }

  close() {
    this.#context?.close().catch(() => undefined);
    this.#context = null;
  }

  #open(): AudioContext | null {
    if (this.#context && this.#context.state !== "closed") return this.#context;
    try {
      this.#context = new AudioContext();
    } catch {
      this.#context = null;
    }
    return this.#context;
  }
}

function schedule(context: AudioContext, { wave, tones }: Chime) {
  const now = context.currentTime;
  for (const tone of tones) {
    const [start, end] = [now + tone.at, now + tone.at + tone.for];
    const oscillator = context.createOscillator();
    const gain = context.createGain();
    oscillator.type = wave;
    oscillator.frequency.value = tone.hz;
    gain.gain.setValueAtTime(0.09, start);
    gain.gain.exponentialRampToValueAtTime(0.001, end);
    oscillator.connect(gain).connect(context.destination);
    oscillator.start(start);
    oscillator.stop(end + 0.02);
  }
}

/** Tells what joined since the last look. The first look only learns what is there. */
export class Newcomers {
  #known: ReadonlySet<string> | null = null;

  has(ids: readonly string[]): boolean {
    const known = this.#known;
    this.#known = new Set(ids);
    return known !== null && ids.some((id) => !known.has(id));
  }
}
