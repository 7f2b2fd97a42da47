/*
 * Lists the latest shift handovers of the current restaurant and opens a form in a modal to write
 * another. The query result decides what is drawn: an error, loading rows, an invitation to write
 * the first note, or the cards. The cards are drawn apart from that choice, so when a later read
 * fails, the notes already loaded stay visible under the error. Closing the form marks the query
 * as stale, and that is how a new note reaches the list.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { useRestaurant } from "../../core/session/app-context";
import { EmptyState } from "../../core/ui/EmptyState";
import { ErrorState } from "../../core/ui/ErrorState";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { Modal } from "../../core/ui/Modal";
import { formatVenueDateTime } from "../../core/venue-time";
import { StaffAd } from "../../markets";
import { ShiftHandoverForm } from "./ShiftHandoverForm";

/**
 * The newest are kept and older ones aren't reachable from this list. The number in the heading
 * counts the loaded notes, so it stops at 60 too.
 */
const NOTES_SHOWN = 60;

export function ShiftHandoverNotes() {
  const restaurant = useRestaurant();
  const cache = useQueryClient();
  // Used for reading and for invalidating below, so the two can't drift apart. The restaurant's id
  // in it keeps the notes of different restaurants separate in the cache.
  const queryKey = ["shift_handovers", restaurant.id] as const;
  const [isWriting, setIsWriting] = useState(false);
  const {
    data: notes,
    error,
    refetch,
  } = useQuery({
    queryKey,
    queryFn: async () => {
      // Supabase normally returns a failure as a value. `throwOnError` makes it reject instead,
      // which is what fills `error` in `useQuery`; without it, a failed read would hand on null
      // data as if it had succeeded.
      const { data } = await supabase
        .from("shift_handovers")
        .select("*")
        .eq("restaurant_id", restaurant.id)
        .order("created_at", { ascending: false })
        .limit(NOTES_SHOWN)
        .throwOnError();
      return data;
    },
  });
  // Shared by the header and the empty state, with different labels. The header leaves it out when
  // the list is known to be empty, so the two don't appear together; while notes are loading, the
  // header does show it.
  const writeButton = (label: string) => (
    <button type="button" className="btn btn-primary" onClick={() => setIsWriting(true)}>
      {label}
    </button>
  );

  return (
    <section className="grid gap-4">
      <header className="kv-page-header">
        <div className="min-w-0">
          <h2 className="kv-section-title">
            {notes ? `Shift Handover Notes (${notes.length})` : "Shift Handover Notes"}
          </h2>
          <p className="text-muted text-sm">
            Structured communication between outgoing and incoming shift teams.
          </p>
        </div>
        {notes?.length !== 0 && writeButton("New handover note")}
      </header>
      <StaffAd placement="staff_announcements" />
      {error ? (
        <ErrorState error={error} onRetry={refetch} />
      ) : !notes ? (
        <LoadingRows />
      ) : (
        notes.length === 0 && (
          <EmptyState
            icon="🤝"
            title="No shift handovers yet"
            action={writeButton("Write first handover note")}
          />
        )
      )}
      {notes?.map((note) => (
        <article key={note.id} className="card grid gap-3">
          <header className="flex flex-wrap items-center gap-2">
            <strong translate="no">{note.author_name}</strong>
            <span className="chip tone-info">Shift Lead</span>
            <time className="ms-auto text-muted text-sm" dateTime={note.created_at}>
              {formatVenueDateTime(note.created_at, restaurant.timezone, "EEE d MMM · HH:mm")}
            </time>
          </header>
          <p translate="no" className="whitespace-pre-line [overflow-wrap:anywhere]">
            {note.summary}
          </p>
          <div className="grid gap-2 md:grid-cols-3">
            <Box
              title="Cash & Drawer"
              text={note.cash_notes}
              none="All balanced"
              tone="tone-success"
            />
            <Box
              title="Stock & Prep"
              text={note.stock_notes}
              none="Ample prep"
              tone="tone-warning"
            />
            <Box title="Open Issues" text={note.open_issues} none="None" tone="tone-danger" />
          </div>
        </article>
      ))}
      <Modal open={isWriting} onClose={() => setIsWriting(false)} title="Write Shift Handover Note">
        <ShiftHandoverForm
          restaurantId={restaurant.id}
          onDone={() => {
            // Runs after Cancel as well as after a save, since the form reports both in the same
            // way. After Cancel, the extra read just brings the same list up to date.
            setIsWriting(false);
            cache.invalidateQueries({ queryKey });
          }}
        />
      </Modal>
    </section>
  );
}

/**
 * `none` is the wording for a box without text, and `tone` applies when there is text.
 */
type BoxProps = { title: string; text: string | null; none: string; tone: string };

/**
 * Null and an empty string are treated alike: the box shows `none` in the neutral tone. A note
 * without cash remarks therefore reads "All balanced" in neutral, while one with remarks shows
 * them in the success tone.
 */
function Box({ title, text, none, tone }: BoxProps) {
  return (
    <div className={`rounded-xl p-3 ${text ? tone : "tone-neutral"}`}>
      <h3 className="font-bold text-sm">{title}</h3>
      <p className="[overflow-wrap:anywhere]">{text || none}</p>
    </div>
  );
}
