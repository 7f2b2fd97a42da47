import { readFileSync } from "node:fs";
import { type ESTree, parseSync } from "vite";
import { severalOf } from "../client/core/counted";

// Reads from the source which English texts a screen can show.

/** Stands for a value that only the running page knows: a number, a name or another text. */
export const PLACE = "¤";
const MOST_FORMS = 24;

export type ShownText = { text: string; file: string; line: number };
type Node = ESTree.Node & Record<string, unknown>;

/** What these attributes hold is never read by anybody. */
const UNREAD_ATTRIBUTES =
  /^(class|className|style|id|key|type|name|role|href|src|to|rel|target|as|lang|method|accept|pattern|scope|form|translate|autoComplete|inputMode|enterKeyHint|htmlFor|viewBox|d|fill|stroke.*|transform|points|data-.*|aria-(?!label$|roledescription$|valuetext$|description$|placeholder$).*|.*Class|.*ClassName)$/;
/** Elements whose content the page leaves as it is. */
const NOT_TRANSLATED =
  /^<(code|pre|svg|style|script)\b|^<\w+[^>]* (translate="no"|data-no-dom-translate="true")/;
/** A column, an event or a word that people search by. */
const UNREAD_PROPERTIES = /^(keywords|synonyms|className|style|queryKey|format|select)$/;
const UNREAD_ARGUMENTS =
  /^(console|localStorage|sessionStorage|store)\.|\.(rpc|from|select|eq|neq|in|is|or|order|[gl]te?|like|ilike|channel|on|querySelector(All)?|closest|matches|getItem|setItem|(add|remove)EventListener|[gs]etAttribute|startsWith|endsWith|includes|indexOf|split|join|replace(All)?|getContext|get|set|has|delete|append|test|match(All)?|exec|setProperty)$|^(RegExp|Set|matchMedia|formatVenue\w*|require)$/;

export function shownTexts(file: string): ShownText[] {
  const source = readFileSync(file, "utf8");
  const { program, errors } = parseSync(file, source);
  if (errors.length > 0) throw new Error(`${file}: ${errors[0]?.message}`);
  const found: (ShownText & { partOf?: string })[] = [];
  const constants = readConstants(program);
  const formsOf = (node: unknown) => textForms(node, constants);
  let constant: string | undefined;
  const add = (forms: string[], { start }: Node) => {
    const line = source.slice(0, start).split("\n").length;
    for (const form of forms) {
      const text = form.replace(/\s+/g, " ").trim();
      if (isProse(text)) found.push({ text, file, line, partOf: constant });
    }
  };

  const textOf = ({ start, end }: Node) => source.slice(start, end);

  function visit(node: unknown): unknown {
    if (Array.isArray(node)) return node.forEach(visit);
    if (!isNode(node)) return;
    if (node.type.startsWith("TS") && !("expression" in node)) return;
    switch (node.type) {
      case "ImportDeclaration":
      case "ExportAllDeclaration":
      case "ImportExpression":
      case "TaggedTemplateExpression":
        return;
      case "ExportNamedDeclaration":
        return visit(node.declaration);
      case "JSXElement":
      case "JSXFragment":
        return visitElement(node);
      case "JSXOpeningElement":
        return visitAttributes(node);
      case "Literal":
      case "TemplateLiteral":
        add(formsOf(node), node);
        // Texts within it are part of its forms.
        return visit(((node.expressions ?? []) as Node[]).filter(isValue));
      case "BinaryExpression":
        // What something is compared with is no text.
        if (node.operator === "+") add(formsOf(node), node);
        return [node.left, node.right].forEach(visitUnlessText);
      case "VariableDeclarator": {
        const { name } = node.id as { name?: string };
        if (!name || !constants.has(name)) return visit(node.init);
        constant = name;
        visit(node.init);
        constant = undefined;
        return;
      }
      case "SwitchCase":
        return visit(node.consequent);
      case "MemberExpression":
        return visit(node.object);
      case "Property": {
        return UNREAD_PROPERTIES.test(textOf(node.key as Node)) ? undefined : visit(node.value);
      }
      case "CallExpression":
      case "NewExpression": {
        const callee = node.callee as Node;
        const isUnread = UNREAD_ARGUMENTS.test(textOf(callee));
        visit(callee);
        return (node.arguments as unknown[]).forEach(isUnread ? visitUnlessText : visit);
      }
      default:
        return visitParts(node);
    }
  }
  const visitParts = (node: Node) => {
    for (const part of Object.values(node)) if (typeof part === "object") visit(part);
  };
  const isValue = (node: Node) => formsOf(node).every((form) => form === PLACE);
  const visitUnlessText = (node: unknown) => {
    if (isNode(node) && !/^(Literal|TemplateLiteral)$/.test(node.type)) visit(node);
  };

  /** Texts and values between two elements make one sentence. */
  function visitElement(element: Node) {
    const opening = element.openingElement && textOf(element.openingElement as Node);
    visit(element.openingElement);
    if (typeof opening === "string" && NOT_TRANSLATED.test(opening)) return;
    let run: Node[] = [];
    const endRun = () => {
      const first = run[0];
      if (first && run.some(({ type }) => type === "JSXText"))
        add(combine(run.map(formsOf)), first);
      else run.forEach(visit);
      run = [];
    };
    for (const child of element.children as Node[]) {
      const value = child.type === "JSXExpressionContainer" ? (child.expression as Node) : child;
      if (value.type === "JSXEmptyExpression") continue;
      if (holdsElements(value)) {
        endRun();
        visit(value);
      } else {
        run.push(value);
      }
    }
    endRun();
  }
  function visitAttributes({ attributes }: Node) {
    for (const attribute of attributes as Node[]) {
      if (attribute.type === "JSXSpreadAttribute") {
        visit(attribute.argument);
        continue;
      }
      const key = textOf(attribute.name as Node);
      if (!UNREAD_ATTRIBUTES.test(key)) visit(attribute.value);
    }
  }

  visit(program);
  // What only completes other sentences is no text by itself.
  return found.filter(({ partOf }) => !partOf || !constants.get(partOf)?.isPart);
}

type Constants = Map<string, { value: Node; isPart: boolean }>;
const TEXTS =
  /^(Literal|TemplateLiteral|ConditionalExpression|LogicalExpression|BinaryExpression)$/;

function readConstants(node: unknown, constants: Constants = new Map()): Constants {
  if (Array.isArray(node)) for (const part of node) readConstants(part, constants);
  else if (isNode(node)) {
    const { name } = (node.type === "VariableDeclarator" ? node.id : {}) as { name?: string };
    if (name && isNode(node.init) && TEXTS.test(node.init.type)) {
      constants.set(name, { value: node.init, isPart: false });
    }
    for (const part of Object.values(node))
      if (typeof part === "object") readConstants(part, constants);
  }
  return constants;
}

/** Sentences that the database can answer with, and the function that they stand in. */
export function refusalsIn(file: string): (ShownText & { raisedBy: string })[] {
  const source = readFileSync(file, "utf8").replace(/--.*$/gm, "");
  const found: (ShownText & { raisedBy: string })[] = [];
  let raisedBy = "";
  let line = 1;
  let last = 0;
  for (const match of source.matchAll(/create or replace function (\w+)|'((?:[^']|'')*)'/gi)) {
    line += source.slice(last, match.index).split("\n").length - 1;
    last = match.index;
    if (match[1]) raisedBy = match[1];
    const before = source.slice(Math.max(0, last - 40), last);
    const isRaised = /raise exception\s+$/i.test(before);
    const plain = (match[2] ?? "").replaceAll("''", "'");
    const filled =
      isRaised || /format\(\s*$/i.test(before) ? plain.replace(/%(\d\$)?s?/g, PLACE) : plain;
    // What ends in a space goes on with a value.
    const text = filled.replace(/\s$/, ` ${PLACE}`);
    if (isRaised || SENTENCE.test(text)) found.push({ text, file, line, raisedBy });
  }
  return found;
}
const SENTENCE = /^[\p{Lu}¤“"][^\n]*[a-z]{2} [a-z][^\n]*$/u;

const isNode = (value: unknown): value is Node =>
  typeof value === "object" && value !== null && typeof (value as Node).type === "string";

const holdsElements = (node: unknown): boolean =>
  Array.isArray(node)
    ? node.some(holdsElements)
    : isNode(node) &&
      (/^JSX(Element|Fragment)$/.test(node.type) || Object.values(node).some(holdsElements));

/** Every form that an expression can take: "1 dish" and "2 dishes" are written in one. */
function textForms(node: unknown, constants: Constants): string[] {
  const formsOf = (part: unknown) => textForms(part, constants);
  if (!isNode(node)) return [PLACE];
  switch (node.type) {
    case "Literal":
      return [typeof node.value === "string" ? node.value : node.value === null ? "" : PLACE];
    case "JSXText":
      return [asShown(String(node.value))];
    case "JSXElement":
    case "JSXFragment":
      return [""];
    case "TemplateLiteral": {
      const texts = (node.quasis as { value: { cooked: string } }[]).map(({ value }) => [
        value.cooked,
      ]);
      const values = (node.expressions as Node[]).map(formsOf);
      return combine(texts.flatMap((text, index) => [text, values[index] ?? [""]]));
    }
    case "ConditionalExpression":
      return [...formsOf(node.consequent), ...formsOf(node.alternate)];
    case "LogicalExpression":
      return node.operator === "&&"
        ? ["", ...formsOf(node.right)]
        : [...formsOf(node.left), ...formsOf(node.right)];
    case "BinaryExpression":
      return node.operator === "+"
        ? sumOrText(combine([formsOf(node.left), formsOf(node.right)]))
        : [PLACE];
    case "Identifier": {
      const constant = constants.get(node.name as string);
      if (!constant) return [PLACE];
      const forms = textForms(constant.value, new Map());
      if (forms.every((form) => /^[¤\s]*$/.test(form))) return [PLACE];
      constant.isPart = true;
      return forms;
    }
    case "CallExpression":
      return countsOf(node, formsOf);
    case "ParenthesizedExpression":
    case "TSAsExpression":
    case "TSNonNullExpression":
      return formsOf(node.expression);
    default:
      return [PLACE];
  }
}

/** `place + 1` is one number. */
const sumOrText = (forms: string[]) => (forms.every((form) => /^¤+$/.test(form)) ? [PLACE] : forms);

/** `plural(3, "dish")` and `counted(3, "dish")`. */
function countsOf({ callee, arguments: parts }: Node, formsOf: (node: unknown) => string[]) {
  const { name } = callee as { name?: string };
  const [, one, many] = (parts as Node[]).map(formsOf);
  if (name === "when" && one) return ["", ...one];
  if (!one || (name !== "plural" && name !== "counted")) return [PLACE];
  const nouns = [...one, ...(many ?? one.map(severalOf))];
  return name === "plural" ? nouns : nouns.map((noun) => `${PLACE} ${noun}`);
}

function combine(parts: string[][]): string[] {
  return parts.reduce(
    (sentences, forms) => {
      const some = sentences.length * forms.length > MOST_FORMS ? forms.slice(0, 1) : forms;
      return [...new Set(sentences.flatMap((begun) => some.map((form) => begun + form)))];
    },
    [""],
  );
}

/** A break in the source is a space on the page, except at the edge of a line. */
function asShown(source: string) {
  const lines = source.split("\n");
  return lines
    .map((line, index) => (index > 0 ? line.trimStart() : line))
    .map((line, index) => (index < lines.length - 1 ? line.trimEnd() : line))
    .filter(Boolean)
    .join(" ")
    .replaceAll("&nbsp;", "\u00a0")
    .replaceAll("&amp;", "&")
    .replaceAll("&lt;", "<")
    .replaceAll("&gt;", ">");
}

const DATE_FORMAT = /^[EdMyHhmsa' ,·:./T-]+$/;
const ONE_WORD = /^[^\p{L}]*\p{Lu}\p{Ll}+[^\p{L}]*$/u;
/** Names of classes, columns, files and colours; and `calc(…)`. */
const CODE = /^[a-z¤][\w¤\-:/.[\]%&>*!()#,=']*( +[\w¤\-:/.[\]%&>*!()#,=']+)*$/;

function isProse(text: string): boolean {
  if (text.split(/[ /]+/).every((word) => /_|^[^\p{L}]*$/u.test(word))) return false;
  const words = text.replaceAll(PLACE, " ").trim();
  if (!/\p{L}{2}/u.test(words) || DATE_FORMAT.test(text)) return false;
  if (!text.includes(" ")) return ONE_WORD.test(text);
  if (CODE.test(text) && !/[A-Z]/.test(text)) {
    // "at the pass" is a text, "flex items-center" is not.
    return /^[a-z¤', ]+$/.test(text) && !/\b(flex|grid|px|table|card|btn|select)\b/.test(text);
  }
  return true;
}
