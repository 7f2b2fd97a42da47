/*
 * Gives the setup steps their common frame: a form with the fields on top and a row of buttons
 * below, plus the save button, next button and status line that the panels put into it. Nothing
 * here knows about the draft; behaviour comes in through callbacks and flags.
 */
import type { ReactNode } from "react";
import { Icon } from "../../../core/ui/Icon";
import type { IconName } from "../../../core/ui/icon-paths";
import { submits } from "../../../core/ui/submits";

/**
 * `onSubmit` may return anything, a promise included.
 */
type Props = { onSubmit: () => unknown; buttons: ReactNode; children: ReactNode };

/** One step's fields, with its links and buttons below. What is typed is judged by the save, in words. */
export function StepForm({ onSubmit, buttons, children }: Props) {
  // `noValidate` keeps the browser from blocking a submit over limits such as `min` and `max`, so
  // the save actions must check the values themselves.
  return (
    <form noValidate className="grid gap-4" onSubmit={submits(onSubmit)}>
      {children}
      <div className="flex flex-col gap-2 border-line border-t pt-4 sm:flex-row sm:flex-wrap sm:justify-end">
        {buttons}
      </div>
    </form>
  );
}

type SaveProps = { isBusy: boolean; busyText: string; children: ReactNode };

/**
 * It has no click handler and relies on the form around it, so it works only inside one such as
 * `StepForm`.
 */
export function SaveButton({ isBusy, busyText, children }: SaveProps) {
  return (
    <button type="submit" className="btn btn-primary" disabled={isBusy}>
      {isBusy ? busyText : children} <Icon name="arrow-right" size={18} />
    </button>
  );
}

/**
 * Type "button" keeps the click from submitting the form, so moving on doesn't add or save
 * anything.
 */
export function NextButton({ title, onClick }: { title: string; onClick: () => void }) {
  return (
    <button type="button" className="btn btn-primary" onClick={onClick}>
      Next: {title} <Icon name="arrow-right" size={18} />
    </button>
  );
}

type StatusProps = { icon: IconName; isDone: boolean; title: string; children: ReactNode };

/** What the restaurant already has of this step. */
export function LiveStatus({ icon, isDone, title, children }: StatusProps) {
  return (
    <p
      className={`flex items-center gap-2 rounded-xl p-3 ${isDone ? "tone-success" : "tone-warning"}`}
    >
      <Icon name={icon} className="shrink-0" />
      <span>
        <strong>{title}</strong> {children}
      </span>
    </p>
  );
}
