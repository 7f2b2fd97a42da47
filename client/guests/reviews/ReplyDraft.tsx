/*
 * Takes the reply to one review from draft through approval and copying to a confirmation that it
 * was posted, storing each step through writes.change. The text and its source live here while
 * being edited, whereas approval and posting are read from the review. An approval therefore
 * counts just as long as the text matches the stored one: editing an approved reply locks copying
 * and posting until it is approved again. An AI draft merely fills the text field and is stored by
 * saving or approving it.
 */
import { useState } from "react";
import { AiSetupNotice, runAiTask, useAiAvailability } from "../../ai";
import { copyText, NOT_COPIED } from "../../core/device/copy-text";
import { useRestaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import type { ReviewWrites } from "./queries";
import { type Review, replyReleaseState } from "./recovery";

/**
 * `as const` keeps the values literal, so the tone state accepts these three and no other string.
 */
const TONES = [
  { value: "warm", label: "Warm" },
  { value: "formal", label: "Formal" },
  { value: "brief", label: "Brief" },
] as const;

type Props = { review: Review; writes: ReviewWrites };

/** The reply to the guest: written, approved, copied, posted by hand where the guest wrote, and then confirmed. */
export function ReplyDraft({ review, writes }: Props) {
  const restaurant = useRestaurant();
  const ai = useAiAvailability(restaurant);
  // Draft and source are taken from the review on mount alone. To show another review, the caller
  // has to mount this component anew, for instance with a key.
  const [draft, setDraft] = useState(review.response_draft ?? "");
  // Typing does not alter the source: an AI draft edited by hand is still stored as "ai".
  const [source, setSource] = useState(review.response_draft_source ?? "manual");
  const [tone, setTone] = useState<(typeof TONES)[number]["value"]>("warm");
  // Kept apart from isBusy, so waiting for the AI does not block the buttons that store the reply.
  const [isDrafting, setIsDrafting] = useState(false);
  const [isBusy, setIsBusy] = useState(false);
  const [isConfirming, setIsConfirming] = useState(false);
  const [isPostedOutside, setIsPostedOutside] = useState(false);

  const text = draft.trim();
  // Both sides are trimmed, so a space typed at the end does not undo an approval. A missing draft
  // equals an empty field, which is why isApproved also asks for some text.
  const isStored = text === (review.response_draft ?? "").trim();
  const isApproved = Boolean(review.response_approved_at) && text !== "" && isStored;
  // Either time counts as posted, but not without a valid approval: once the text of a posted
  // reply is edited, it shows as an unapproved draft again.
  const isPosted = isApproved && Boolean(review.response_posted_at || review.response_sent_at);
  // An approved reply gets its label from replyReleaseState. Other text is marked unapproved,
  // whether it has been saved or not, and an empty field shows no chip.
  const state = isApproved
    ? replyReleaseState(review)
    : text
      ? {
          label: source === "ai" ? "AI draft · unapproved" : "Draft · unapproved",
          tone: "tone-warning",
        }
      : null;

  // Every stored step runs through here, so isBusy blocks a second one meanwhile. The confirmation
  // closes on success alone; after a failure it stays open with its tick, ready for another try.
  async function change(columns: Parameters<ReviewWrites["change"]>[1], success: string) {
    setIsBusy(true);
    const ok = await writes.change(review.id, columns, success);
    setIsBusy(false);
    if (ok) closeConfirmation();
  }
  // A function, so that the time is that of the click and not of the last render.
  const now = () => new Date().toISOString();
  const reply = { response_draft: text, response_draft_source: source };
  // Saving clears the approval even if the text is unchanged, so a saved reply has to be approved
  // again.
  const save = () =>
    change({ ...reply, response_approved_at: null }, "Reply draft saved (awaiting approval)");
  // Text and approval go in one write, so what is approved is what stands in the field, and no
  // save is needed first.
  const approve = () =>
    change({ ...reply, response_approved_at: now() }, "Reply approved by manager");
  // The time of copying is stored after the clipboard has taken the text; if that fails, nothing
  // is written. The columns leave the approval untouched.
  async function copy() {
    if (!(await copyText(text))) return showToast(NOT_COPIED, "err");
    await change(
      { response_copied_at: now() },
      "Reply copied to clipboard — post it externally, then click Mark as posted",
    );
  }
  const confirmPosted = () =>
    change({ response_posted_at: now() }, "Posted externally — manually confirmed");
  // The tick is removed as well, so the panel asks for it afresh the next time it opens.
  function closeConfirmation() {
    setIsConfirming(false);
    setIsPostedOutside(false);
  }
  // The answer replaces whatever stands in the field, while a failure returns earlier and leaves
  // typed text alone. Nothing is stored here: a text that differs from the stored one makes the
  // reply unapproved until someone approves it.
  async function draftWithAi() {
    setIsDrafting(true);
    const answer = await runAiTask({
      restaurantId: restaurant.id,
      task: "review_reply_draft",
      input: {
        restaurantName: restaurant.name,
        rating: review.rating,
        comment: review.comment,
        tone,
      },
    });
    setIsDrafting(false);
    if (!answer.ok) return showToast(answer.message, "err");
    setDraft(answer.output.reply);
    setSource("ai");
    showToast("AI draft generated — review and click Approve reply when ready");
  }

  // Saving is allowed with an empty field, which is how a stored draft is emptied, while approving
  // needs text. The confirmation panel also asks for isApproved, so it disappears when the text is
  // edited while it is open. Its ref is a new function on each render, so React calls it with null
  // in between, hence the `?.`; "nearest" scrolls just as far as needed to bring the panel into
  // view.
  return (
    <section className="grid grid-cols-1 gap-3" data-testid="reply-draft-section">
      <div className="flex flex-wrap items-center gap-2">
        <h3 className="kv-section-title flex-1">Guest Reply Draft (Manual External Release)</h3>
        {state && (
          <span className={`chip ${state.tone}`} data-testid="reply-audit-status">
            {state.label}
          </span>
        )}
      </div>
      <p className="text-muted text-sm">
        Dizodad does not post to external review sites automatically. Approve the reply, copy it,
        post it externally, and then confirm it as posted.
      </p>
      {ai.available ? (
        <div className="flex flex-wrap items-center gap-2">
          <span className="text-sm">Tone:</span>
          <SegmentedButtons label="Tone" options={TONES} value={tone} onChange={setTone} />
          <button
            type="button"
            className="btn btn-sm"
            data-testid="draft-reply-ai-btn"
            disabled={isDrafting}
            onClick={draftWithAi}
          >
            {isDrafting ? "Drafting…" : "Draft reply with AI"}
          </button>
        </div>
      ) : (
        <AiSetupNotice availability={ai} label="AI reply drafting is unavailable" />
      )}
      <textarea
        className="input"
        rows={4}
        maxLength={5000}
        aria-label="Guest reply draft"
        data-testid="reply-draft-textarea"
        placeholder="Write a calm, polite response to the guest…"
        value={draft}
        onChange={(event) => setDraft(event.target.value)}
      />
      <div className="flex flex-wrap gap-2">
        <button
          type="button"
          className="btn"
          data-testid="save-reply-draft-btn"
          disabled={isBusy}
          onClick={save}
        >
          Save draft
        </button>
        <button
          type="button"
          className="btn btn-primary"
          data-testid="approve-reply-btn"
          disabled={isBusy || !text || isApproved}
          onClick={approve}
        >
          {isApproved ? "Reply approved" : "Approve reply"}
        </button>
        <button
          type="button"
          className="btn"
          data-testid="copy-reply-btn"
          disabled={isBusy || !isApproved}
          onClick={copy}
        >
          Copy reply
        </button>
        <button
          type="button"
          className="btn"
          data-testid="mark-reply-posted-btn"
          disabled={isBusy || !isApproved || isPosted}
          onClick={() => setIsConfirming(true)}
        >
          {isPosted ? "Posted externally" : "Mark as posted"}
        </button>
      </div>
      {isConfirming && isApproved && !isPosted && (
        <div
          ref={(panel) => void panel?.scrollIntoView({ block: "nearest" })}
          className="grid gap-3 rounded-xl bg-sunk p-4"
          data-testid="confirm-external-post-panel"
        >
          <label className="flex items-start gap-3">
            <input
              type="checkbox"
              className="checkbox checkbox-primary mt-0.5"
              data-testid="confirm-external-post-checkbox"
              checked={isPostedOutside}
              onChange={(event) => setIsPostedOutside(event.target.checked)}
            />
            <span>
              <strong>Confirm external post:</strong>{" "}
              <span>
                I have actually posted this approved reply on the external review platform (or
                shared it directly with the guest). I understand Dizodad did not dispatch it
                automatically.
              </span>
            </span>
          </label>
          <div className="flex flex-wrap gap-2">
            <button
              type="button"
              className="btn btn-ghost"
              data-testid="cancel-mark-posted-btn"
              disabled={isBusy}
              onClick={closeConfirmation}
            >
              Cancel
            </button>
            <button
              type="button"
              className="btn btn-success"
              data-testid="confirm-mark-posted-btn"
              disabled={isBusy || !isPostedOutside}
              onClick={confirmPosted}
            >
              {isBusy ? "Recording…" : "Confirm posted externally"}
            </button>
          </div>
        </div>
      )}
    </section>
  );
}
