import { useEffect, useEffectEvent, useRef } from "react";
import { decimalsOf } from "../money";
import { keyOfPad, pressKey } from "./number-pad";

type Props = {
  value: string;
  onChange: (value: string) => void;
  decimal?: boolean;
  /** Whose money it is: yen have no point. */
  currency?: string;
};

/** Takes the keyboard, too, while no field has it. */
export function NumberPad({ value, onChange, decimal = true, currency }: Props) {
  const hasPoint = decimal && (!currency || decimalsOf(currency) > 0);
  const keys = ["7", "8", "9", "4", "5", "6", "1", "2", "3", hasPoint ? "." : "C", "0", "⌫"];
  const ref = useRef<HTMLDivElement>(null);
  const press = (key: string) => onChange(pressKey(value, key, hasPoint));

  const onKey = useEffectEvent((event: KeyboardEvent) => {
    const key = keyOfPad(event);
    const { target } = event;
    const isTyping = target instanceof Element && target.closest("input, textarea, select");
    // What lies under a dialog doesn't hear it.
    const onTop = [...document.querySelectorAll("dialog:modal")].at(-1) ?? null;
    if (!key || isTyping || ref.current?.closest("dialog:modal") !== onTop) return;
    event.preventDefault();
    press(key);
  });
  useEffect(() => {
    const listen = (event: KeyboardEvent) => onKey(event);
    window.addEventListener("keydown", listen);
    return () => window.removeEventListener("keydown", listen);
  }, []);

  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend
    <div ref={ref} role="group" aria-label="Number pad" data-pad className="grid grid-cols-3 gap-2">
      {keys.map((key) => (
        <button
          key={key}
          type="button"
          // Whoever uses the keyboard types the digits; twelve stops more would lie before the button that pays.
          tabIndex={-1}
          className="btn min-h-14 font-bold text-2xl"
          // Enter must not repeat the last digit.
          onMouseDown={(event) => event.preventDefault()}
          onClick={() => press(key)}
        >
          {key}
        </button>
      ))}
    </div>
  );
}
