/*
 * Handles the two kitchen times while they are still text in a form. timingErrors reports what is
 * wrong with the input as typed, and previewTimes replaces unusable input so that examples can
 * still be drawn. Both work with rounded minutes, as a save does, and both require late to come
 * after the warning.
 */
import type { KitchenFlow } from "../../core/session/settings-sections";

/** The minutes as they are typed. */
export type KitchenFields = Omit<KitchenFlow, "warn_minutes" | "late_minutes"> & {
  /**
   * Text and not a number, so that an empty or half-typed input can be kept in the draft and
   * reported.
   */
  warn_minutes: string;
  late_minutes: string;
};
type Times = Pick<KitchenFields, "warn_minutes" | "late_minutes">;

/**
 * Number("") is 0, so without the trim check an empty late time would be told it must exceed the
 * warning instead of being asked for a time.
 */
const minutes = (text: string) => (text.trim() ? Number(text) : Number.NaN);

/**
 * An empty string stands for "no error". The late time is compared only when the warning is a
 * number, so an empty warning puts an error on its own field and not on both.
 */
export function timingErrors({ warn_minutes, late_minutes }: Times) {
  const warn = minutes(warn_minutes);
  const late = minutes(late_minutes);
  // Compared after rounding because saving rounds too: 2.6 and 2.9 differ as typed, yet both would
  // be stored as 3.
  const whole = Math.round(warn);
  return {
    warn_minutes:
      Number.isFinite(warn) && warn >= 1 ? "" : "Warning time must be at least 1 minute",
    late_minutes: !Number.isFinite(late)
      ? "Enter a valid late alert time in minutes"
      : Number.isFinite(warn) && Math.round(late) <= whole
        ? `Late alert must be greater than warning time (> ${whole} min)`
        : "",
  };
}

/** For the examples, which never show a pair that can't be. */
export function previewTimes(typed: Times, stored: { warn_minutes: number; late_minutes: number }) {
  // The || also catches 0, so a blank, a zero, letters and anything that rounds to zero all give
  // the stored time.
  const read = (text: string, fallback: number) => Math.round(Number(text)) || fallback;
  // A negative number is not caught by the fallback: "-3" stays -3 there and is raised to 1 here.
  const warn_minutes = Math.max(1, read(typed.warn_minutes, stored.warn_minutes));
  // Measured against the warning just worked out, so this line has to come second. A warning of 8
  // with a late time of 5 gives 9.
  const late_minutes = Math.max(warn_minutes + 1, read(typed.late_minutes, stored.late_minutes));
  return { warn_minutes, late_minutes };
}
