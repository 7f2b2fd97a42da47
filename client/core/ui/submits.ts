import type { FormEvent } from "react";

/**
 * For a form that waits for the server: `<form onSubmit={submits(save)}>`. What an `action` changes is held back
 * until it has ended, so its button would stay open for a second tap.
 */
export const submits = (save: () => unknown) => (event: FormEvent) => {
  event.preventDefault();
  save();
};
