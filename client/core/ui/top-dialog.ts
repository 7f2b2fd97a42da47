/** The dialog that makes the rest of the page deaf, where one is open. */
export function topDialog() {
  const focused = document.activeElement?.closest<HTMLDialogElement>("dialog:modal");
  return focused ?? [...document.querySelectorAll<HTMLDialogElement>("dialog:modal")].at(-1);
}
