/*
 * Collects a support ticket in a dialog, with pictures and an optional diagnostic trace, and sends
 * it. Typed values and attachments share one draft state that sits outside the dialog's content,
 * so closing leaves it alone and a successful submit resets it. Pictures come from a capture
 * handed in by the parent, the viewport, a shared screen, chosen files or the clipboard; the last
 * four run through one helper that holds the busy flag and shows the toasts. The annotator swaps a
 * picture in the draft by its id. Submitting creates the ticket, invalidates the cached ticket
 * queries, resets the draft, tells the parent and closes, in that order.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useId, useRef, useState } from "react";
import { Field, SelectField } from "../../core/forms/Field";
import { useApp } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import { uploadSupportAttachment } from "./attachments";
import { canCaptureScreen, captureScreenShare, captureViewportScreenshot } from "./capture";
import {
  SUPPORT_CATEGORIES,
  SUPPORT_PRIORITIES,
  type SupportAttachment,
  type SupportTicket,
} from "./records";
import { ScreenshotAnnotator } from "./ScreenshotAnnotator";
import { createSupportTicket } from "./tickets";
import { buildSupportDiagnostics } from "./trail";

type Props = {
  open: boolean;
  onClose: () => void;
  /**
   * A picture taken before the dialog opened. It is put into the draft once per id, see the
   * placement during render below.
   */
  initialCapture?: SupportAttachment | null;
  /**
   * The page the report is about, if it was noted earlier. Null, undefined and an empty string
   * fall back to the current address.
   */
  initialRoute?: string | null;
  /**
   * Runs after the draft was reset and before onClose, so a parent may navigate here and still
   * gets the closing call.
   */
  onCreated?: (ticket: SupportTicket) => void;
};

/**
 * Start value and reset value of the draft. The object is shared by both uses, so updates must
 * copy it and its attachments array instead of changing them in place.
 */
const EMPTY = {
  subject: "",
  category: "bug" as SupportTicket["category"],
  priority: "normal" as SupportTicket["priority"],
  details: "",
  withTrace: true,
  attachments: [] as SupportAttachment[],
};

/** Where anybody reports a problem. What was typed stays until it was sent, however often the dialog is closed. */
export function NewSupportTicketModal(props: Props) {
  const { open, onClose, initialCapture, initialRoute, onCreated } = props;
  const app = useApp();
  const { session, profile, role, restaurant, workspace, appMode } = app;
  const user = session?.user;
  const cache = useQueryClient();
  // Ties the submit button to the form. The button is handed to the modal as its footer, outside
  // the form element, and would submit nothing without this id.
  const formId = useId();
  const files = useRef<HTMLInputElement>(null);
  const [draft, setDraft] = useState(EMPTY);
  const [isCapturing, setIsCapturing] = useState(false);
  const [isSubmitting, setIsSubmitting] = useState(false);
  // The attachment open in the annotator; null keeps the annotator closed.
  const [marked, setMarked] = useState<SupportAttachment | null>(null);

  // Id of the capture placed last. It is remembered apart from the attachments, so a capture the
  // user removed doesn't come back with the next render.
  const [placed, setPlaced] = useState<string>();
  // State is set during render here, which React allows as long as a condition ends it. With a
  // capture "a", the first pass finds placed undefined and stores "a"; the repeated pass finds
  // them equal and goes on. Without that comparison the component would render without end.
  if (open && initialCapture && initialCapture.id !== placed) {
    setPlaced(initialCapture.id);
    // Covers a capture that is handed in again after another one: with "a", then "b", then "a",
    // placed differs from "a", yet the draft may still hold it. A second copy would also repeat
    // the list key.
    const isThere = draft.attachments.some(({ id }) => id === initialCapture.id);
    if (!isThere) setDraft({ ...draft, attachments: [initialCapture, ...draft.attachments] });
  }

  const page = initialRoute || `${location.pathname}${location.search}`;
  // Built anew on each render and used twice: the preview below shows parts of the same object
  // that submit sends.
  const trace = buildSupportDiagnostics({
    route: page,
    workspace,
    role,
    appMode,
    timeZone: restaurant?.timezone,
  });

  // Takes the draft from the updater and not from the closure, because it runs after an upload was
  // awaited. Text typed during the upload would otherwise be overwritten with the older draft.
  const add = (added: SupportAttachment[]) =>
    setDraft((before) => ({ ...before, attachments: [...before.attachments, ...added] }));

  // The common way for new pictures: take does the work, its result goes to the end of the
  // attachments, and one toast reports the outcome. Errors end here, so callers needn't catch
  // them. While it runs, the capture buttons and the submit button are disabled, which keeps a
  // ticket from leaving without a picture still on its way.
  async function gather(take: () => Promise<SupportAttachment[]>, done: string, failure: string) {
    setIsCapturing(true);
    try {
      const taken = await take();
      add(taken);
      showToast(done, "ok");
    } catch (problem) {
      // A thrown value that isn't an Error gives an empty text, and the toast then falls back to
      // the caller's failure message.
      const text = problem instanceof Error ? problem.message : "";
      // Who answers the browser's question with "no" knows it.
      if (failure !== "Screen capture cancelled" || !/permission/i.test(text)) {
        showToast(text || failure, "err");
      }
    } finally {
      setIsCapturing(false);
    }
  }

  // Holds the gather of the latest render. The paste listener calls it through the ref, so the
  // effect needn't list gather, a new function on each render, and register the listener again
  // each time.
  const gatherRef = useRef(gather);
  gatherRef.current = gather;
  const userId = user?.id;
  // Listens on the window, so a paste counts wherever the focus is, but just while the dialog is
  // open. A changed user id registers the listener anew, since the upload path is built from it.
  useEffect(() => {
    if (!open) return;
    const paste = (event: ClipboardEvent) => {
      const items = [...(event.clipboardData?.items ?? [])];
      // The first image entry is taken, further ones are ignored. getAsFile may return null, which
      // ends in the same return as a clipboard without pictures.
      const picture = items.find(({ type }) => type.startsWith("image/"))?.getAsFile();
      if (!picture) return;
      // Comes after the check on purpose: pasted text has returned by now and still lands in the
      // focused field.
      event.preventDefault();
      const options = {
        name: `clipboard-${Date.now()}.png`,
        source: "clipboard",
        userId,
      } as const;
      gatherRef.current(
        async () => [await uploadSupportAttachment(picture, options)],
        "Screenshot pasted from clipboard",
        "Could not paste image",
      );
    };
    window.addEventListener("paste", paste);
    return () => window.removeEventListener("paste", paste);
  }, [open, userId]);

  // Takes an array and not the input's live FileList, because the input is emptied at the end. An
  // empty choice returns early, without a toast.
  async function attachFiles(chosen: File[]) {
    if (chosen.length === 0) return;
    // The limit holds for one choice, not for the ticket: eight chosen files give five attachments
    // and the toast "Attached 5 screenshots", and a further choice may add more.
    const taken = chosen.slice(0, 5);
    await gather(
      async () => {
        const stored: SupportAttachment[] = [];
        // Uploads one after the other, which keeps the order of the choice. The results enter the
        // draft together after the last one.
        for (const file of taken) {
          stored.push(await uploadSupportAttachment(file, { name: file.name, userId }));
        }
        return stored;
      },
      taken.length > 1 ? `Attached ${taken.length} screenshots` : "Attached 1 screenshot",
      "Failed to attach image",
    );
    // Browsers fire no change event when the same file is chosen again, so the value is emptied to
    // let a removed picture be picked once more.
    if (files.current) files.current.value = "";
  }

  // Checks the user and the subject itself, besides the button's disabled state. A refused or
  // failed submit leaves the draft as it is.
  async function submit() {
    const subject = draft.subject.trim();
    if (!user) return showToast("Please sign in to submit a support ticket", "err");
    // Measured after trimming, like the button's condition: " a " counts as one character and is
    // refused.
    if (subject.length < 2) {
      return showToast("Please enter a short subject describing the issue", "err");
    }
    setIsSubmitting(true);
    try {
      // The reporter's name is the first non-empty one of full name, username and the part of the
      // email before the "@". Empty details are replaced by the subject, so the description isn't
      // blank. With the trace switched off, the route is still sent, but nothing else of it.
      const ticket = await createSupportTicket({
        reporterId: user.id,
        reporterName:
          profile?.full_name || profile?.username || user.email?.split("@")[0] || "Dizodad User",
        reporterEmail: user.email ?? null,
        reporterRole: role ?? "user",
        restaurantId: restaurant?.id ?? null,
        restaurantName: restaurant?.name ?? null,
        category: draft.category,
        priority: draft.priority,
        subject,
        description: draft.details.trim() || subject,
        pageUrl: page,
        attachments: draft.attachments,
        trace: draft.withTrace ? trace : { route: trace.route },
      });
      // Not awaited: ticket lists under this key refetch in the background while the dialog
      // closes.
      cache.invalidateQueries({ queryKey: ["support_tickets"] });
      showToast(`Ticket ${ticket.ticket_number} submitted`, "ok");
      // Stands after the awaited creation, so a failure skips it and the user can send the same
      // text again.
      setDraft(EMPTY);
      onCreated?.(ticket);
      onClose();
    } catch (failure) {
      // The "||" also replaces an Error with an empty message by the general text.
      showToast((failure instanceof Error && failure.message) || "Could not submit ticket", "err");
    } finally {
      setIsSubmitting(false);
    }
  }

  const footer = (
    <div className="flex w-full flex-wrap items-center justify-end gap-2">
      <span className="mr-auto min-w-0 truncate text-muted text-xs">
        <span>Page:</span> <code translate="no">{page}</code>
      </span>
      <button type="button" className="btn" onClick={onClose}>
        Cancel
      </button>
      <button
        type="submit"
        form={formId}
        className="btn btn-primary"
        data-testid="submit-support-ticket-btn"
        disabled={isSubmitting || isCapturing || draft.subject.trim().length < 2}
      >
        <Icon name="check" /> {isSubmitting ? "Submitting…" : "Submit Ticket"}
      </button>
    </div>
  );

  // The summary counts the whole breadcrumb list, while the preview prints the last five: with
  // twelve steps it says 12 and shows steps 8 to 12.
  const { breadcrumbs, recent_errors: errors } = trace;
  // The wrapper carries the attribute that the viewport capture looks for, so elements inside it
  // stay out of the picture; "contents" gives it no box of its own in the layout. The annotator's
  // onSave uses an updater for the same reason as add: it runs after an upload.
  return (
    <div data-support-ignore-capture="true" className="contents">
      <Modal
        open={open}
        onClose={onClose}
        title="Report an issue or create support ticket"
        wide
        sheet
        footer={footer}
      >
        <form id={formId} className="grid gap-4" onSubmit={submits(submit)}>
          <Field
            label="What happened? (Subject) *"
            required
            maxLength={200}
            placeholder="e.g. Receipt printer not responding on Table 4 bill"
            value={draft.subject}
            onChange={(event) => setDraft({ ...draft, subject: event.target.value })}
          />
          <div className="grid gap-4 sm:grid-cols-2">
            <SelectField
              label="Area / Category"
              value={draft.category}
              onChange={(event) => setDraft({ ...draft, category: event.target.value })}
              options={SUPPORT_CATEGORIES}
            />
            <SelectField
              label="Priority"
              value={draft.priority}
              onChange={(event) => setDraft({ ...draft, priority: event.target.value })}
              options={SUPPORT_PRIORITIES}
            />
          </div>
          <label className="label">
            Details &amp; steps to reproduce
            <textarea
              className="input"
              rows={3}
              placeholder="Describe what you expected vs what happened…"
              value={draft.details}
              onChange={(event) => setDraft({ ...draft, details: event.target.value })}
            />
          </label>

          <section className="card grid gap-3 p-3">
            <h3 className="font-semibold">
              {`Screenshots & visual proof (${draft.attachments.length})`}
            </h3>
            <p className="text-muted text-sm">
              Capture the live screen right now, upload an image/photo, or paste with{" "}
              <kbd className="rounded border border-line px-1">Ctrl+V</kbd>.
            </p>
            <div className="flex flex-wrap gap-2">
              <button
                type="button"
                className="btn"
                data-testid="capture-viewport-screenshot-btn"
                disabled={isCapturing}
                onClick={() =>
                  gather(
                    async () => [await captureViewportScreenshot(userId)],
                    "Captured current app screen",
                    "Could not capture screen",
                  )
                }
              >
                <Icon name="camera" /> {isCapturing ? "Capturing…" : "Capture This Screen"}
              </button>
              <button
                type="button"
                className="btn"
                data-testid="upload-screenshot-btn"
                disabled={isCapturing}
                onClick={() => files.current?.click()}
              >
                <Icon name="image" /> Upload Screenshot / Photo
              </button>
              {canCaptureScreen() && (
                <button
                  type="button"
                  className="btn"
                  disabled={isCapturing}
                  onClick={() =>
                    gather(
                      async () => [await captureScreenShare(userId)],
                      "Captured browser window screenshot",
                      "Screen capture cancelled",
                    )
                  }
                >
                  <Icon name="device" /> Browser / Window Capture
                </button>
              )}
              <input
                ref={files}
                type="file"
                accept="image/*"
                multiple
                hidden
                aria-label="Upload screenshot file"
                onChange={(event) => attachFiles([...(event.target.files ?? [])])}
              />
            </div>
            {draft.attachments.length > 0 && (
              <ul className="grid grid-cols-2 gap-3 sm:grid-cols-3">
                {draft.attachments.map((one) => (
                  <li key={one.id} className="grid gap-1">
                    <img
                      src={one.data_url || one.url}
                      alt={one.name}
                      className="h-28 w-full rounded border border-line object-cover"
                    />
                    <span className="flex gap-1">
                      <button
                        type="button"
                        className="btn btn-sm flex-1"
                        onClick={() => setMarked(one)}
                      >
                        <Icon name="edit" /> Highlight
                      </button>
                      <button
                        type="button"
                        className="btn btn-sm btn-ghost"
                        aria-label={`Remove ${one.name}`}
                        onClick={() =>
                          setDraft({
                            ...draft,
                            attachments: draft.attachments.filter(({ id }) => id !== one.id),
                          })
                        }
                      >
                        <Icon name="close" />
                      </button>
                    </span>
                  </li>
                ))}
              </ul>
            )}
          </section>

          <section className="grid gap-2">
            <label className="flex items-center gap-2">
              <input
                type="checkbox"
                className="checkbox checkbox-primary"
                checked={draft.withTrace}
                onChange={(event) => setDraft({ ...draft, withTrace: event.target.checked })}
              />
              Attach automatic route &amp; system diagnostic trace (helps fix issues faster)
            </label>
            {draft.withTrace && (
              <details className="rounded border border-line bg-sunk p-2 text-sm">
                <summary>
                  {errors.length > 0
                    ? `Preview diagnostic trace (${breadcrumbs.length} breadcrumbs · ${errors.length} captured error(s))`
                    : `Preview diagnostic trace (${breadcrumbs.length} breadcrumbs)`}
                </summary>
                <div className="mt-2 grid gap-1 font-mono text-xs wrap-anywhere" translate="no">
                  <p>Route: {trace.route}</p>
                  <p>
                    Viewport: {trace.viewport} (DPR {trace.dpr}) · Mode: {trace.app_mode} · Role:{" "}
                    {trace.role ?? "user"}
                  </p>
                  {breadcrumbs.length > 0 && (
                    <p>
                      Recent steps:{" "}
                      {breadcrumbs
                        .slice(-5)
                        .map(({ summary }) => summary)
                        .join(" → ")}
                    </p>
                  )}
                </div>
              </details>
            )}
          </section>
        </form>
      </Modal>
      <ScreenshotAnnotator
        attachment={marked}
        open={Boolean(marked)}
        userId={userId}
        onClose={() => setMarked(null)}
        onSave={(changed) =>
          setDraft((before) => ({
            ...before,
            attachments: before.attachments.map((one) => (one.id === changed.id ? changed : one)),
          }))
        }
      />
    </div>
  );
}
