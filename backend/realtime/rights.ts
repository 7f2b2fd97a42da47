import type { Caller, Database, Row } from "../database";
import type { Change } from "./changes";

/** Somebody on whose behalf a channel hears. Sessions of one account are the same person. */
export type Person = { name: string; caller: Caller };

/** People in one statement; a restaurant with more devices is asked about by several connections at once. */
const PEOPLE_AT_ONCE = 50;
const MOST_ANSWERS = 200_000;
/** Some rules look at the clock. */
const LONGEST_MS = 60_000;

type Question = { key: string; relation: string; row: Row };

/**
 * Who may read which rows. The row rules are asked once for each person and what the rules look at, such as the
 * restaurant: its orders, lines and tables share the answer until rights change.
 */
export function createRights(database: Database) {
  let answers = new Map<string, boolean>();
  let since = performance.now();

  function forget() {
    answers = new Map();
    since = performance.now();
  }

  /** Whether a person may read a row; to be asked for first. */
  const mayRead = (person: Person, question: Question) =>
    answers.get(`${person.name} ${question.key}`);

  /** Finds out what isn't known yet. Who can't be answered for is left out. */
  async function ask(wanted: Iterable<[Person, Question]>) {
    if (answers.size > MOST_ANSWERS || performance.now() - since > LONGEST_MS) forget();
    const open = new Map<string, { person: Person; questions: Map<string, Question> }>();
    for (const [person, question] of wanted) {
      if (mayRead(person, question) !== undefined) continue;
      const entry = open.get(person.name) ?? { person, questions: new Map() };
      open.set(person.name, entry);
      entry.questions.set(question.key, question);
    }
    const people = [...open.values()].map(({ person, questions }) => ({
      person,
      questions: [...questions.values()],
    }));
    const groups = Array.from({ length: Math.ceil(people.length / PEOPLE_AT_ONCE) }, (_, n) =>
      people.slice(n * PEOPLE_AT_ONCE, (n + 1) * PEOPLE_AT_ONCE),
    );
    await Promise.all(groups.map((group) => askAbout(group)));
  }

  async function askAbout(group: { person: Person; questions: Question[] }[]): Promise<void> {
    const people = group.map(({ person: { caller }, questions }) => ({
      ...caller,
      questions: questions.map(({ relation, row }) => ({ relation, rows: [row] })),
    }));
    const target = answers;
    try {
      const { rows } = await database.transaction((query) =>
        query("select realtime.readable_to_each($1) as answers", [JSON.stringify(people)]),
      );
      const found = rows[0]?.answers as number[][][];
      group.forEach(({ person, questions }, n) => {
        questions.forEach(({ key }, place) => {
          target.set(`${person.name} ${key}`, Boolean(found[n]?.[place]?.length));
        });
      });
    } catch (error) {
      // One person's trouble is not the others'.
      if (group.length > 1) await Promise.all(group.map((one) => askAbout([one])));
      else console.error("Realtime:", error);
    }
  }

  return { forget, ask, mayRead };
}

/** What the rules of a change's table want to know of one of its rows. */
export function questionAbout({ relation, rule, columns }: Change, row: Row): Question {
  const looked = columns ? Object.fromEntries(columns.map((name) => [name, row[name]])) : row;
  return { key: `${rule} ${JSON.stringify(looked)}`, relation, row: looked };
}
