/**
 * What somebody may use in vain: requests that are read, taken apart and refused. Half of what he has used is forgotten every ten
 * minutes.
 */
export function createAllowance(most: number) {
  const used = new Map<string, { amount: number; at: number }>();
  const usedBy = (name: string) => {
    const { amount = 0, at = 0 } = used.get(name) ?? {};
    return amount * 0.5 ** ((performance.now() - at) / HALF_FORGOTTEN_MS);
  };
  return {
    isUsedUp: (name: string) => usedBy(name) >= most,
    use(name: string, amount: number) {
      used.set(name, { amount: usedBy(name) + amount, at: performance.now() });
      for (const one of used.keys()) if (usedBy(one) < most / 1000) used.delete(one);
    },
  };
}

const HALF_FORGOTTEN_MS = 10 * 60_000;
