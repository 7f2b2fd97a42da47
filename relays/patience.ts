/** How long the others wait for one who doesn't answer. He goes on by himself. */
const PATIENCE_MS = 5_000;

/** Answers with what has come when all are done, or when patience is over. The host's log tells what failed. */
export async function doneSoon<T>(what: string, work: Promise<T>[]): Promise<T[]> {
  const done: T[] = [];
  const all = work.map((one) =>
    one.then(
      (result) => done.push(result),
      (error) => console.error(`${what}:`, error.message),
    ),
  );
  let timer: ReturnType<typeof setTimeout> | undefined;
  const patience = new Promise((resolve) => {
    timer = setTimeout(resolve, PATIENCE_MS);
  });
  await Promise.race([Promise.all(all), patience]);
  clearTimeout(timer);
  return [...done];
}
