/*
 * Collects a star rating, optional thumbs for the dishes of one order and a comment, then sends
 * them together. A rating is the only thing required: the submit button stays disabled without
 * one. Sending runs through useAttempt, which supplies the busy flag and the error text shown
 * above the button. onDone is called only after sendFeedback has succeeded, so a failed try leaves
 * the form and its entries in place.
 */
import { useState } from "react";
import { submits } from "../../core/ui/submits";
import { useAttempt } from "../account/use-attempt";
import { type FeedbackRequest, sendFeedback } from "./queries";

/**
 * Ordered from worst to best, and its length sets the number of stars. The star at index 3 sets
 * the rating to 4, colours the first four stars and shows "Very good".
 */
const WORDS = ["Poor", "Fair", "Good", "Very good", "Excellent!"];
/** More would be work. */
const MOST_DISHES = 8;

type Props = { token: string; feedback: FeedbackRequest; onDone: () => void };

export function GuestFeedbackForm({ token, feedback, onDone }: Props) {
  // Zero means not rated yet. WORDS[-1] is then undefined, so the output stays blank.
  const [rating, setRating] = useState(0);
  // Keyed by dish name: true is thumbs up, false thumbs down, and a missing key means no vote. A
  // second tap on the same thumb keeps the vote.
  const [votes, setVotes] = useState<Readonly<Record<string, boolean>>>({});
  const [comment, setComment] = useState("");
  const { isBusy, problem, attempt } = useAttempt("Your feedback could not be sent");
  const dishes = feedback.items.slice(0, MOST_DISHES);

  const send = () =>
    attempt(async () => {
      // Tested by key and not by value, since a thumbs down is stored as false and would be lost
      // otherwise. With votes for two of five dishes, two items are sent.
      const items = dishes
        .filter((name) => name in votes)
        .map((name) => ({ name, up: votes[name] === true }));
      // Must be awaited inside attempt: a rejection then skips onDone and reaches the hook.
      await sendFeedback(token, feedback.order_id, { rating, comment, items });
      onDone();
    });

  // Buttons inside the form are marked type="button" except the last, so tapping a star or a thumb
  // does not submit it.
  return (
    <form className="grid gap-4 pb-2" onSubmit={submits(send)}>
      <fieldset className="grid justify-items-center gap-1">
        <legend className="sr-only">Rating</legend>
        <div className="flex">
          {WORDS.map((word, place) => (
            <button
              key={word}
              type="button"
              className={`grid size-14 place-items-center text-5xl ${place < rating ? "text-amber-500" : "text-muted opacity-40"}`}
              aria-label={place === 0 ? "1 star" : `${place + 1} stars`}
              aria-pressed={place + 1 === rating}
              onClick={() => setRating(place + 1)}
            >
              ★
            </button>
          ))}
        </div>
        <output className="min-h-7 font-bold text-lg">{WORDS[rating - 1]}</output>
      </fieldset>
      {dishes.length > 0 && (
        <section className="grid gap-1">
          <h3 className="font-semibold">What did you think of your dishes? (optional)</h3>
          <ul>
            {dishes.map((name) => (
              <li key={name} className="flex items-center gap-2 border-line border-b py-1">
                <span translate="no" className="min-w-0 flex-1 [overflow-wrap:anywhere]">
                  {name}
                </span>
                {[true, false].map((up) => (
                  <button
                    key={String(up)}
                    type="button"
                    className={`btn min-w-12 text-lg ${votes[name] === up ? (up ? "tone-success" : "tone-danger") : "btn-ghost"}`}
                    aria-label={up ? `Liked ${name}` : `Disliked ${name}`}
                    aria-pressed={votes[name] === up}
                    onClick={() => setVotes({ ...votes, [name]: up })}
                  >
                    {up ? "👍" : "👎"}
                  </button>
                ))}
              </li>
            ))}
          </ul>
        </section>
      )}
      <label className="label">
        Anything to add? (optional)
        <textarea
          className="input"
          rows={3}
          maxLength={1000}
          placeholder={
            rating === 1 || rating === 2
              ? "Sorry to hear that — what went wrong?"
              : "Tell us what you loved"
          }
          value={comment}
          onChange={({ target }) => setComment(target.value)}
        />
      </label>
      {problem && (
        <p role="alert" className="tone-danger rounded-xl p-3 text-sm">
          {problem}
        </p>
      )}
      <button type="submit" className="btn btn-primary btn-op" disabled={rating === 0 || isBusy}>
        {isBusy ? "Sending…" : "Send feedback"}
      </button>
    </form>
  );
}
