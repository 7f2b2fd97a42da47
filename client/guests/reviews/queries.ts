/*
 * Reads a restaurant's reviews, notes and staff from Supabase, and writes the changes made to a
 * case. The reads are cached by restaurant id, so each restaurant has its own entries. Writes go
 * through one helper that shows the outcome as a toast and, on success, reports a change to
 * "feedback". Live events from other sessions report the same name, so both kinds of change take
 * the same way back to the screen.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import type { Database } from "../../../backend/schema";
import { followTables } from "../../core/backend/follow-tables";
import { allRows } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import { addRow, changeRow } from "../../core/backend/write";
import { saveForm } from "../../core/forms/row-form";
import { recordsChanged, useRecordsChanged } from "../../core/records/changes";
import { runWithToast } from "../../core/toast";
import type { Review } from "./recovery";

type Tables = Database["public"]["Tables"];
export type ReviewNote = Tables["feedback_notes"]["Row"];
export type StaffOption = { userId: string; role: string; name: string };

/** Low ratings that nobody has settled yet. */
export function useOpenReviewCount(restaurantId: string, enabled: boolean) {
  // The database counterpart of `needsRecovery`: a rating of 3 or less whose stage isn't resolved,
  // with the older `status` deciding where no stage is set. A change to either rule needs the same
  // change in the other, or this count and the board will disagree.
  return useQuery({
    queryKey: ["reviews", "open", restaurantId],
    enabled,
    queryFn: async () => {
      // `head` asks for the count without any rows. `throwOnError` makes a failed request an error
      // of the query; otherwise it would pass for a count of 0.
      const { count } = await supabase
        .from("feedback")
        .select("id", { count: "exact", head: true })
        .eq("restaurant_id", restaurantId)
        .lte("rating", 3)
        .or(
          "recovery_status.in.(new,assigned,contacted),and(recovery_status.is.null,status.eq.new)",
        )
        .throwOnError();
      return count ?? 0;
    },
  });
}

/**
 * Newest first, with the id settling ties so that reviews made at the same moment keep a steady
 * order.
 */
export function useAllReviews(restaurantId: string) {
  return useQuery({
    queryKey: ["reviews", "all", restaurantId],
    queryFn: () =>
      allRows(
        supabase
          .from("feedback")
          .select("*")
          .eq("restaurant_id", restaurantId)
          .order("created_at", { ascending: false })
          .order("id"),
      ),
  });
}

/** The team's notes by review, oldest first. */
export function useReviewNotes(restaurantId: string) {
  return useQuery({
    queryKey: ["reviews", "notes", restaurantId],
    queryFn: async () => {
      const notes = await allRows(
        supabase
          .from("feedback_notes")
          .select("*")
          .eq("restaurant_id", restaurantId)
          .order("created_at")
          .order("id"),
      );
      // Groups the notes in one pass and keeps their order, so each review's list is oldest first
      // too. Notes for A, B and A again give A its first and third and B the second. A review
      // without notes has no entry, so callers must handle undefined.
      const byReview = new Map<string, ReviewNote[]>();
      for (const note of notes) {
        const others = byReview.get(note.feedback_id);
        if (others) others.push(note);
        else byReview.set(note.feedback_id, [note]);
      }
      return byReview;
    },
  });
}

export function useStaffOptions(restaurantId: string) {
  return useQuery({
    queryKey: ["memberships", "names", restaurantId],
    queryFn: async (): Promise<StaffOption[]> => {
      // Ordered by user id for the fetch; the order people see is set by the sort on name below.
      const members = await allRows(
        supabase
          .from("memberships")
          .select("user_id, role, profiles(full_name, username)")
          .eq("restaurant_id", restaurantId)
          .order("user_id"),
      );
      // The name falls back from full name to username to role, so a member without a profile can
      // still be picked. Sorting works on the new array made by `map`.
      return members
        .map(({ user_id, role, profiles: person }) => ({
          userId: user_id,
          role,
          name: person?.full_name || person?.username || role,
        }))
        .sort((a, b) => a.name.localeCompare(b.name));
    },
  });
}

/** Ratings that arrive and what colleagues do with them show at once. */
export function useLiveReviews(restaurantId: string) {
  const cache = useQueryClient();
  // The effect returns what `followTables` returns, which React uses as the cleanup when the
  // restaurant changes or the component goes away. A new note is reported as a change to
  // "feedback" as well, since notes are shown with their reviews.
  useEffect(
    () =>
      followTables(
        `reviews_recovery_${restaurantId}`,
        ["feedback", "feedback_notes"],
        `restaurant_id=eq.${restaurantId}`,
        () => recordsChanged(cache, "feedback"),
      ),
    [cache, restaurantId],
  );
}

type Columns = Tables["feedback"]["Update"];
/**
 * The groups of review columns that `change` accepts. Tags are not among them because they are
 * saved through `saveForm`.
 */
type Change =
  | Pick<Columns, "assigned_to">
  | Pick<Columns, "recovery_status" | "status">
  | Pick<Columns, "response_draft" | "response_draft_source" | "response_approved_at">
  | Pick<Columns, "response_copied_at" | "response_posted_at">;

/** The server adds who took a step and when, and moves the stage along. */
export function useReviewWrites() {
  const changed = useRecordsChanged();
  const refreshReviews = () => changed("feedback");
  // Shared by all the writes below. The refresh is awaited before the result is returned, so a
  // caller that waits also waits for it; a failed write skips the refresh and gives false.
  async function run(call: Parameters<typeof runWithToast>[0], success: string) {
    const { ok } = await runWithToast(call, success);
    if (ok) await refreshReviews();
    return ok;
  }
  const change = (id: string, columns: Change, success: string) =>
    run(() => changeRow("feedback", id, columns), success);

  return {
    change,
    // An empty user id is stored as null, which is how a review without an owner is kept.
    assignReview: (review: Review, userId: string) =>
      change(
        review.id,
        { assigned_to: userId || null },
        userId ? "Review assigned to staff member" : "Assignment cleared",
      ),
    // Writes the older `status` along with the stage so that the two agree: "contacted" goes with
    // "new", and "resolved" with "handled".
    setRecoveryStatus: (review: Review, recovery_status: Review["recovery_status"]) =>
      change(
        review.id,
        // Marketing may have ticked off a case that is still open: its stage is then written again.
        { recovery_status, status: recovery_status === "resolved" ? "handled" : "new" },
        `Recovery status set to ${recovery_status}`,
      ),
    // The restaurant id is copied from the review because notes are both read and followed by it.
    addNote: ({ id: feedback_id, restaurant_id }: Review, body: string) =>
      run(
        () => addRow("feedback_notes", { feedback_id, restaurant_id, body }),
        "Internal note added",
      ),
    // Works from the tags as last loaded. With "Packaging" set, toggling "Slow service" saves
    // both, and toggling "Packaging" saves an empty list. A new array is built each time, so the
    // cached review isn't altered.
    toggleTag: ({ id, tags }: Review, tag: string) => {
      const isOn = tags.includes(tag);
      const row = { tags: isOn ? tags.filter((known) => known !== tag) : [...tags, tag] };
      // `saveForm` receives the new tags together with the loaded ones they were worked out from.
      const form = { row, shown: { tags }, opened: { tags } };
      return run(() => saveForm("feedback", { id }, form), "Tags updated");
    },
  };
}

/**
 * Derived from the hook, so components that take `writes` as a prop follow any change to it.
 */
export type ReviewWrites = ReturnType<typeof useReviewWrites>;
