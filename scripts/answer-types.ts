/** The type of a text, by the field that holds it and the one that this one's record stands in; undefined for any text. */
type TypeOfText = (field: string, holder: string) => string | undefined;

/**
 * The type of all these answers of one function. What some of them lack may be missing, what is null in some may be null.
 * What none of them fills is `null`: a screen that reads it is then a type error until an example shows it.
 */
export function typeOfAnswers(
  answers: readonly unknown[],
  typeOfText: TypeOfText = () => undefined,
  field = "",
  holder = "",
): string {
  const lists = answers.filter((one) => Array.isArray(one));
  const records = answers.filter(isRecord);
  const types = new Set(
    answers.filter((one) => one !== null && typeof one !== "object").map((one) => typeof one),
  );
  const parts: string[] = [...types]
    .sort()
    .map((type) => (type === "string" && typeOfText(field, holder)) || type);
  if (records.length > 0) parts.push(typeOfRecords(records, typeOfText, field));
  if (lists.length > 0) {
    const item = lists.some((list) => list.length > 0)
      ? typeOfAnswers(lists.flat(), typeOfText, field, holder)
      : "Json";
    parts.push(/ \| [^}]*$/.test(item) ? `(${item})[]` : `${item}[]`);
  }
  if (answers.includes(null)) parts.push("null");
  return parts.join(" | ");
}

function typeOfRecords(
  records: readonly Record<string, unknown>[],
  typeOfText: TypeOfText,
  holder: string,
): string {
  const keys = [...new Set(records.flatMap((one) => Object.keys(one)))].sort();
  // What a restaurant or a dish may keep there is nobody's to say.
  if (keys.length === 0) return "{ [key: string]: Json | undefined }";
  const fields = keys.map((key) => {
    const filled = records.filter((one) => key in one);
    const mark = filled.length < records.length ? "?" : "";
    const found = filled.map((one) => one[key]);
    return `${key}${mark}: ${typeOfAnswers(found, typeOfText, key, holder)}`;
  });
  return `{ ${fields.join("; ")} }`;
}

const isRecord = (one: unknown): one is Record<string, unknown> =>
  typeof one === "object" && one !== null && !Array.isArray(one);
