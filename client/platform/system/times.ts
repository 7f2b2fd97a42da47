/**
 * Turns second counts and the present moment into short texts for display.
 */
const two = (value: number) => String(value).padStart(2, "0");

/** Minutes and seconds: 6005 is `100:05`. */
export const formatElapsed = (seconds: number) =>
  `${two(Math.floor(seconds / 60))}:${two(seconds % 60)}`;

/**
 * The ISO text is in UTC, so this can differ from the reader's local clock.
 */
export const logClockTime = () => new Date().toISOString().slice(11, 19);

export function formatUptime(seconds?: number | null) {
  // Zero takes the dash too, as `!seconds` holds for it; 59 passes and reads `0m`.
  if (!seconds || seconds < 0) return "—";
  const days = Math.floor(seconds / 86_400);
  const hours = Math.floor((seconds % 86_400) / 3600);
  const minutes = Math.floor((seconds % 3600) / 60);
  if (days > 0) return `${days}d ${hours}h ${minutes}m`;
  return hours > 0 ? `${hours}h ${minutes}m` : `${minutes}m`;
}
