type Target = {
  tab?: string | null;
  runId?: string | null;
  userId?: string | null;
  newRun?: boolean;
  from?: string | null;
  to?: string | null;
};

/** Where the payroll hub opens with a run, a person or a new run's period. */
export function payrollHubLink({ tab, runId, userId, newRun, from, to }: Target = {}): string {
  const wanted = { tab, run: runId, user: userId, newRun: newRun && "1", from, to };
  const query = new URLSearchParams(
    Object.entries(wanted).filter((entry): entry is [string, string] => Boolean(entry[1])),
  ).toString();
  return query ? `/payroll?${query}` : "/payroll";
}
