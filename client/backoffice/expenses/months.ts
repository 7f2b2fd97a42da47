/** A month is named by its first day, as text: no zone can move it. */
export const monthStart = (date: string) => `${date.slice(0, 8)}01`;

const otherMonth = (month: string, step: number) => {
  const [year = 0, number = 0] = month.split("-").map(Number);
  return new Date(Date.UTC(year, number - 1 + step, 1)).toISOString().slice(0, 10);
};
export const nextMonthStart = (month: string) => otherMonth(month, 1);
export const previousMonthStart = (month: string) => otherMonth(month, -1);
