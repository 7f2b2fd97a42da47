import type { Database } from "../../../backend/schema";

type Functions = Database["public"]["Functions"];

/**
 * What a server function answers where it has something to say. For those that give menus, bills and payments,
 * `scripts/example-answers.ts` shows it.
 */
export type Answer<Name extends keyof Functions> = NonNullable<Functions[Name]["Returns"]>;

/** Every field that one of several answers may have. */
export type AnyOf<Answers> = {
  [Key in Answers extends unknown ? keyof Answers : never]?: Answers extends {
    [_ in Key]?: infer Value;
  }
    ? Value
    : never;
};
