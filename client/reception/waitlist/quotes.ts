/** Ten minutes for each party that waits already. */
export const suggestedQuoteMinutes = (waitingCount: number) =>
  waitingCount === 0 ? 15 : Math.min(90, waitingCount * 10);
