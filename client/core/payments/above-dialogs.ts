const ignore = (event: Event) => event.stopImmediatePropagation();

/**
 * Gateways put their windows on the page itself, where an open dialog would cover them and take every tap. So dialogs step
 * aside until `show` has ended. Those that are done by then have nothing in them any more, and stay closed.
 */
export async function aboveDialogs<Result>(show: () => Promise<Result>): Promise<Result> {
  const dialogs = [...document.querySelectorAll<HTMLDialogElement>("dialog:modal")];
  for (const dialog of dialogs) {
    dialog.addEventListener("close", ignore, { capture: true, once: true });
    dialog.close();
  }
  try {
    return await show();
  } finally {
    for (const dialog of dialogs) {
      if (dialog.isConnected && dialog.hasChildNodes() && !dialog.open) dialog.showModal();
    }
  }
}
