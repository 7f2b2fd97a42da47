/**
 * How the tabs of one browser talk to the one worker that runs the demo's back end. The tabs share it, so an
 * order placed in one of them rings in another.
 */
export const channels = {
  /** From the tabs to the worker. */
  questions: "dizodad.demo.questions",
  /** From the worker to all tabs. */
  news: "dizodad.demo.news",
  /** From the worker to one tab. */
  answers: (tab: string) => `dizodad.demo.answers.${tab}`,
};

export type Question = {
  tab: string;
  id: number;
  url: string;
  method: string;
  headers: [string, string][];
  body: ArrayBuffer | null;
};
export type Answer = { id: number } & (
  | { status: number; headers: [string, string][]; body: ArrayBuffer | null }
  | { error: string }
);
/** What passes through a connection for realtime news, in either direction; the first message opens it. */
export type SocketMessage = { tab: string; socket: number } & (
  | { address: string }
  | { text: string }
  | { closed: true }
);
/** A tab that has just opened asks who is there. */
export type Hello = { hello: string };
/** A picture that somebody has uploaded: its bucket and name, and an address that holds the picture itself. */
export type StoredFile = { file: string; address: string };
export type News = { worker: string } | { endedBy: string } | StoredFile;
