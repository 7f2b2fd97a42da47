import { isPlainObject } from "../../core/plain-object";
import { AiTaskInputError } from "./reading";

/** The JSON object in an AI's answer, however it wrapped it and wherever it was cut off. */
export function parseAiJson(answer: string | null | undefined): Record<string, unknown> {
  const text = (answer ?? "")
    .replace(/<think>[\s\S]*?<\/think>/gi, "")
    .trim()
    .replace(/^```(?:json)?/i, "")
    .replace(/```$/, "")
    .trim();
  const span = text.slice(text.indexOf("{"), text.lastIndexOf("}") + 1);
  for (const part of [text, salvageTruncatedAiJson(text), span]) {
    const parsed = part ? parseLenient(part) : undefined;
    if (parsed !== undefined) return isPlainObject(parsed) ? parsed : {};
  }
  throw new AiTaskInputError("The AI answer could not be read. Please try again.");
}

function parseLenient(text: string): unknown {
  for (const candidate of [text, text.replace(/,(?=\s*[}\]])/g, "")]) {
    try {
      return JSON.parse(candidate);
    } catch {
      // The next one may do.
    }
  }
  return undefined;
}

/**
 * An answer that was cut off inside its list still holds the items before the cut. Nothing when there is no
 * such item.
 */
export function salvageTruncatedAiJson(text: string): string | undefined {
  const start = text.indexOf("{");
  if (start < 0) return undefined;
  const open: string[] = [];
  let isString = false;
  let lastItemEnd = 0;
  for (let i = start; i < text.length; i++) {
    const character = text.charAt(i);
    if (isString) {
      if (character === "\\") i++;
      else if (character === '"') isString = false;
    } else if (character === '"') isString = true;
    else if (character === "{" || character === "[") open.push(character);
    else if (character === "}" || character === "]") {
      if (open.pop() !== (character === "}" ? "{" : "[")) return undefined;
      if (open.length === 0) return text.slice(start, i + 1);
      if (character === "}" && open.join("") === "{[") lastItemEnd = i + 1;
    }
  }
  return lastItemEnd ? `${text.slice(start, lastItemEnd)}]}` : undefined;
}
