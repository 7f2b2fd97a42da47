/*
 * Listens for key presses on the window and turns them into calls on the studio. Each press is
 * first looked up as a command, which is a function or undefined, and run afterwards. Without a
 * command the browser keeps the key for itself.
 */
import { useEffect, useEffectEvent } from "react";
import type { Studio } from "./use-studio";

const ARROWS: Record<string, [number, number]> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};

/**
 * A target that is no HTML element, such as the window itself, counts as not typing.
 */
export const isTyping = (target: EventTarget | null) =>
  target instanceof HTMLElement &&
  (target.isContentEditable || target.matches("input, textarea, select"));

/** The drawing board's commands by keyboard, wherever the focus is, except while somebody types. */
export function useStudioKeys(studio: Studio, snapStep: number) {
  // The effect event reads the latest studio and snapStep, so the listener is added once and still
  // never acts on an old selection.
  const handleDesignerKeys = useEffectEvent((event: KeyboardEvent) => {
    if (isTyping(event.target)) return;
    const command = commandFor(event, studio, snapStep);
    if (!command) return;
    // Compared by identity, so commandFor must return clearSelection itself and not a wrapper.
    // Escape then keeps its default effect as well.
    if (command !== studio.clearSelection) event.preventDefault();
    command();
  });
  useEffect(() => {
    const listener = (event: KeyboardEvent) => handleDesignerKeys(event);
    window.addEventListener("keydown", listener);
    return () => window.removeEventListener("keydown", listener);
  }, []);
}

function commandFor(event: KeyboardEvent, studio: Studio, snapStep: number) {
  const { shiftKey } = event;
  const isCtrl = event.ctrlKey || event.metaKey;
  const key = event.key.toLowerCase();
  // With nothing selected there is no command, so Ctrl+C still copies marked text.
  const ifSelected = (command: () => unknown) => (studio.count > 0 ? command : undefined);
  if (isCtrl) {
    if (key === "c") return ifSelected(studio.copySelection);
    if (key === "x") return ifSelected(studio.cutSelection);
    if (key === "v") return studio.hasClipboard ? studio.pasteClipboard : undefined;
    if (key === "d") return ifSelected(studio.duplicateSelection);
    if (key === "z") return shiftKey ? studio.redoLayout : studio.undoLayout;
    if (key === "y") return studio.redoLayout;
    if (key === "a") return studio.selectAll;
  }
  if (key === "escape") return studio.clearSelection;
  if (key === "delete" || key === "backspace") return ifSelected(studio.deleteSelection);
  // Ctrl+R finds no command here and goes on reloading the page.
  if (key === "r" && !isCtrl) return ifSelected(() => studio.rotateSelection(shiftKey ? -45 : 45));
  const arrow = ARROWS[event.key];
  if (!arrow) return;
  // Shift moves by 1. Otherwise the snap step counts, but at least 2: a step of 0 moves by 2, one
  // of 10 by 10.
  const step = shiftKey ? 1 : Math.max(2, snapStep);
  return ifSelected(() => studio.moveSelection(arrow[0] * step, arrow[1] * step));
}
