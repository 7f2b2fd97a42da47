/*
 * Offers the signed-in person the first open invitation to a restaurant's team and sends the
 * answer. Declining goes straight to the server. Accepting with a synthetic login address may
 * first lead through a dialog for a password of one's own, after which the same mutation runs
 * again. Once an answer is settled, the restaurants and the invitations are read anew, which
 * brings up the next invitation or removes the strip.
 */
import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { isSyntheticLoginEmail } from "../../core/backend/environments";
import { supabase } from "../../core/backend/supabase";
import { useApp } from "../../core/session/app-context";
import { askIsOpenToPassword, OwnPasswordForm } from "../../core/session/own-password";
import { ROLE_CATALOGUE } from "../../core/session/roles";
import { runWithToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";

/** Another restaurant would like to have the signed-in person on its team. */
export function InvitationNotice() {
  const { session, switchedUser, refreshRestaurants } = useApp();
  const cache = useQueryClient();
  // The user's id is part of the key, so another account signing in on this device doesn't get the
  // invitations cached for the one before.
  const queryKey = ["invitations", session?.user.id] as const;
  const { data } = useQuery({
    queryKey,
    enabled: Boolean(session),
    staleTime: 300_000,
    queryFn: async () => (await supabase.rpc("own_invitations").throwOnError()).data,
  });
  // While a colleague is switched in, the strip stays away: the query belongs to the signed-in
  // account, not to the person at the screen. Further invitations wait until the first is
  // answered.
  const invitation = switchedUser ? undefined : data?.[0];

  const [isChoosing, setIsChoosing] = useState(false);

  const answer = useMutation({
    mutationFn: async ({ id, name, accepts }: { id: string; name: string; accepts: boolean }) => {
      // Whoever reads mails chooses it by one; the server's refusal tells him so.
      if (accepts && isSyntheticLoginEmail(session?.user.email)) {
        const isOpen = await runWithToast(() => askIsOpenToPassword(id));
        // A failed question ends the attempt without an answer being sent; the invitation stays
        // open for another press.
        if (!isOpen.ok) return;
        // The mutation ends here, unanswered, and the dialog takes over. Its form starts the
        // acceptance again once a password is chosen.
        if (!isOpen.data) return setIsChoosing(true);
      }
      await runWithToast(
        () => supabase.rpc("answer_invitation", { p_restaurant: id, p_accepts: accepts }),
        accepts ? `You are on the team of ${name}` : "Invitation declined",
      );
    },
    // Runs after success, failure and the early returns alike. Returning the promise keeps the
    // mutation pending until the invitations are read again, so both buttons stay disabled and the
    // old invitation can't be answered twice meanwhile.
    onSettled: () => {
      refreshRestaurants();
      return cache.invalidateQueries({ queryKey });
    },
  });

  if (!invitation) return null;
  const { restaurant_id: id, restaurant_name: name, role } = invitation;
  // A role that the catalogue lacks is shown by its raw name.
  const roleLabel = ROLE_CATALOGUE.find((one) => one.role === role)?.label ?? role;
  return (
    <section
      aria-label="Invitation"
      className="tone-info flex flex-wrap items-center gap-x-3 gap-y-2 px-3 py-2 text-sm print:hidden"
    >
      <p className="min-w-0 flex-1 basis-72">
        <strong>{name}</strong> invites you to its team as {roleLabel}.
      </p>
      <div className="flex gap-3">
        <button
          type="button"
          className="btn"
          disabled={answer.isPending}
          onClick={() => answer.mutate({ id, name, accepts: false })}
        >
          Decline
        </button>
        <button
          type="button"
          className="btn btn-primary"
          disabled={answer.isPending}
          onClick={() => answer.mutate({ id, name, accepts: true })}
        >
          Join the team
        </button>
      </div>
      <Modal
        open={isChoosing}
        onClose={() => setIsChoosing(false)}
        title="Choose a password of your own"
      >
        <OwnPasswordForm
          onChosen={() => {
            setIsChoosing(false);
            // This goes through the mutation from the top, so askIsOpenToPassword is asked once
            // more before the answer is sent.
            return answer.mutateAsync({ id, name, accepts: true });
          }}
        />
      </Modal>
    </section>
  );
}
