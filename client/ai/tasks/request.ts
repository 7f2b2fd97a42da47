import { ONLY_JSON } from "../../../relays/ai/providers";
import type { AiAttachment } from "./reading";

export type AiTaskRequest = {
  system: string;
  prompt: string;
  json: true;
  files?: AiAttachment[];
  maxTokens?: number;
  webSearch?: boolean;
};

/** How a task asks, and how it reads what comes back. `ask` refuses bad input before anything is sent. */
export type AiTaskForm<Input, Output> = {
  ask: (input: Input) => AiTaskRequest;
  read: (answer: Record<string, unknown>, input: Input) => Output;
};

/** Reading tasks look at a picture, where a guess would look like a find. */
export const AI_NO_INVENTION_RULE =
  "Never invent a value: anything that is not clearly visible or not in the given data is null or an empty list.";

export function aiRequest(
  system: string,
  lines: readonly string[],
  more: Omit<AiTaskRequest, "system" | "prompt" | "json"> = {},
): AiTaskRequest {
  return { system: `${system} ${ONLY_JSON}`, prompt: lines.join("\n"), json: true, ...more };
}

/** Leaves out what the caller didn't give. */
export const filled = (...lines: (string | false | null | undefined)[]): string[] =>
  lines.filter((line): line is string => Boolean(line));
