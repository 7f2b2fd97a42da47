/**
 * The type of all these answers of one function. What some of them lack may be missing, what is null in some may be null.
 * What none of them fills is `null`: a screen that reads it is then a type error until an example shows it.
 */
export function typeOfAnswers(answers: readonly unknown[]): string {
  const lists = answers.filter((one) => Array.isArray(one));
  const records = answers.filter(isRecord);
  const types = new Set(
    answers.filter((one) => one !== null && typeof one !== "object").map((one) => typeof one),
  );
  const parts: string[] = [...types].sort();
  if (records.length > 0) parts.push(typeOfRecords(records));
  if (lists.length > 0) {
    const item = lists.some((list) => list.length > 0) ? typeOfAnswers(lists.flat()) : "Json";
    parts.push(/ \| [^}]*$/.test(item) ? `(${item})[]` : `${item}[]`);
  }
  if (answers.includes(null)) parts.push("null");
  return parts.join(" | ");
}

function typeOfRecords(records: readonly Record<string, unknown>[]): string {
  const keys = [...new Set(records.flatMap((one) => Object.keys(one)))].sort();
  // What a restaurant or a dish may keep there is nobody's to say.
  if (keys.length === 0) return "{ [key: string]: Json | undefined }";
  const fields = keys.map((key) => {
    const filled = records.filter((one) => key in one);
    const mark = filled.length < records.length ? "?" : "";
    return `${key}${mark}: ${typeOfAnswers(filled.map((one) => one[key]))}`;
  });
  return `{ ${fields.join("; ")} }`;
}

const isRecord = (one: unknown): one is Record<string, unknown> =>
  typeof one === "object" && one !== null && !Array.isArray(one);
