/*
 * Asks a guest once, at a good moment, how his visit was, and shows the feedback form. The parent
 * holds whether the form is open; this component decides when to ask for it and remembers the
 * request being answered.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { lazyScreen } from "../../core/ui/lazy-screen";
import { Modal } from "../../core/ui/Modal";
import { ScreenBoundary } from "../../core/ui/ScreenBoundary";
import type { FeedbackRequest } from "./queries";

const GuestFeedbackForm = lazyScreen(() => import("./GuestFeedbackForm"), "GuestFeedbackForm");

type Props = {
  token: string;
  feedback: FeedbackRequest | null;
  /** Whether nothing else is on the guest's mind: then he is asked once. */
  isGoodMoment: boolean;
  isOpen: boolean;
  onOpen: () => void;
  onClose: () => void;
  onDone: () => void;
};

export function RateVisit({ token, feedback, isGoodMoment, isOpen, ...on }: Props) {
  // The table may be cleaned for the next party while somebody still writes.
  const [rated, setRated] = useState(feedback);
  // A request for another order replaces the remembered one, and null does not. The form is keyed
  // by the order id, so a new order starts with an empty form.
  if (feedback && feedback.order_id !== rated?.order_id) setRated(feedback);

  // A ref, since it must outlast renders without causing one. Closing the form does not reset it,
  // so the guest is not asked again until this is mounted anew.
  const hasAsked = useRef(false);
  const ask = useEffectEvent(on.onOpen);
  const asks = isGoodMoment && feedback !== null;
  // Depends on the one combined condition: the question comes when it turns true, or at once if it
  // is true from the start.
  useEffect(() => {
    if (!asks || hasAsked.current) return;
    hasAsked.current = true;
    ask();
  }, [asks]);

  return (
    <Modal open={isOpen && rated !== null} onClose={on.onClose} title="How was your visit?">
      {rated && (
        <ScreenBoundary>
          <GuestFeedbackForm
            key={rated.order_id}
            token={token}
            feedback={rated}
            onDone={on.onDone}
          />
        </ScreenBoundary>
      )}
    </Modal>
  );
}
