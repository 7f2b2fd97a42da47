/*
 * Reads and writes staff leaves through Supabase and keeps the cached lists in step. A person's
 * own leaves come straight from the staff_leaves table, while the reviewer's list and the roster
 * come from database functions. Writes go through useLeaveWrites, which wraps each call in say for
 * the toast, the true or false answer and the refresh. The refresh finds the lists by the first
 * part of their query keys, so a key renamed here has to be renamed in say as well.
 */
import { queryOptions, useQuery, useQueryClient } from "@tanstack/react-query";
import type { Row } from "../../../backend/schema";
import { allRows } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import { FROM_OTHERS } from "../../core/records/from-others";
import { showToast } from "../../core/toast";
import { uploadStaffDocument } from "../documents/staff-documents";

type Leave = {
  id: string;
  leave_type: Row<"staff_leaves">["leave_type"];
  start_date: string;
  end_date: string;
  days: number;
};
export type OwnLeave = Leave & {
  reason: string;
  status: Row<"staff_leaves">["status"];
  reviewer_notes: string | null;
  created_at: string;
  /**
   * Null while no reviewer is recorded on the request.
   */
  reviewer: { full_name: string | null } | null;
};
export type TeamLeave = Leave & {
  full_name: string | null;
  username: string | null;
  avatar_url: string | null;
  role: string | null;
  reason: string;
  emergency_contact: string | null;
  document_url: string | null;
  status: Row<"staff_leaves">["status"];
  reviewer_name: string | null;
  reviewed_at: string | null;
  reviewer_notes: string | null;
  created_at: string;
};
/** Why somebody is away is for themselves and for who decides about it. */
export type AwayLeave = Leave & {
  user_id: string;
  full_name: string | null;
  reason: string | null;
};

/**
 * Limits the decided requests; the pending ones are read without this limit, so that none waits
 * unseen because of it.
 */
const HISTORY_SHOWN = 10;

/**
 * The select names the foreign key, so that the joined profile is the reviewer's and not that of
 * the person who asked. Newest requests come first, and a failed read throws, which useQuery turns
 * into its error.
 */
export async function fetchMyLeaves(restaurantId: string, userId: string): Promise<OwnLeave[]> {
  const { data } = await supabase
    .from("staff_leaves")
    .select("*, reviewer:profiles!staff_leaves_reviewed_by_fkey(full_name)")
    .eq("restaurant_id", restaurantId)
    .eq("user_id", userId)
    .order("created_at", { ascending: false })
    .throwOnError();
  return data;
}

/** What the signed-in person decides about, and what was decided lately. */
export async function fetchTeamLeaves(
  restaurantId: string,
): Promise<{ pending: TeamLeave[]; reviewed: TeamLeave[] }> {
  const read = (p_is_pending: boolean) =>
    supabase.rpc("team_leaves", { p_restaurant: restaurantId, p_is_pending });
  // Both reads run side by side, and if either fails the whole fetch fails, so a reviewer never
  // gets one half as if it were everything.
  const [pending, reviewed] = await Promise.all([
    read(true).throwOnError(),
    read(false).limit(HISTORY_SHOWN).throwOnError(),
  ]);
  // The casts are not checked against the database function, so a column renamed there has to be
  // renamed in TeamLeave by hand.
  return { pending: pending.data as TeamLeave[], reviewed: reviewed.data as TeamLeave[] };
}

/**
 * An empty userId keeps the query from running.
 */
export const useMyLeaves = (restaurantId: string, userId: string) =>
  useQuery({
    queryKey: ["my_leaves", restaurantId, userId],
    ...FROM_OTHERS,
    enabled: userId !== "",
    queryFn: () => fetchMyLeaves(restaurantId, userId),
  });

/**
 * For somebody who reviews nothing the query stays off and sends no request.
 */
export const useTeamLeaves = (restaurantId: string, isReviewer: boolean) =>
  useQuery({
    queryKey: ["team_leaves", restaurantId],
    ...FROM_OTHERS,
    enabled: isReviewer,
    queryFn: () => fetchTeamLeaves(restaurantId),
  });

/**
 * Kept apart from the hook below, so that the same key and fetcher can also serve code that does
 * not call the hook.
 */
export const approvedLeaves = (restaurantId: string) =>
  queryOptions({
    queryKey: ["roster_leaves", restaurantId],
    ...FROM_OTHERS,
    queryFn: (): Promise<AwayLeave[]> =>
      // The oldest come first: a long list would end before today.
      allRows(supabase.rpc("approved_leaves", { p_restaurant: restaurantId })) as Promise<
        AwayLeave[]
      >,
  });
export const useApprovedLeaves = (restaurantId: string) => useQuery(approvedLeaves(restaurantId));

export type LeaveRequest = {
  leaveType: string;
  start: string;
  end: string;
  reason: string;
  emergencyContact: string;
  document: File | null;
};
export type Decision = "approved" | "rejected";

/**
 * The paper is uploaded first because the request carries its address. If the upload throws, no
 * request is filed, and the rejection reaches the catch in say. Without a paper p_document is
 * undefined and drops out of the JSON that is sent.
 */
async function submitLeaveRequest(restaurantId: string, userId: string, wish: LeaveRequest) {
  const paper = wish.document && (await uploadStaffDocument(restaurantId, userId, wish.document));
  return supabase.rpc("request_leave", {
    p_restaurant: restaurantId,
    p_leave_type: wish.leaveType,
    p_start: wish.start,
    p_end: wish.end,
    p_reason: wish.reason,
    p_emergency_contact: wish.emergencyContact,
    p_document: paper?.url,
  });
}

/**
 * Supabase sends a call when it is awaited, so this one goes out inside say.
 */
const reviewLeaveRequest = (leaveId: string, decision: Decision, notes: string) =>
  supabase.rpc("review_leave", { p_leave: leaveId, p_decision: decision, p_notes: notes });

const cancelLeaveRequest = (leaveId: string) => supabase.rpc("cancel_leave", { p_leave: leaveId });

/** Each answers whether it worked, and has told the person. */
export function useLeaveWrites(restaurantId: string) {
  const cache = useQueryClient();

  // A failure can arrive as an error in the answer or as a throw, for example from the upload.
  // Both end in the same toast and in false, so callers need no try of their own.
  async function say(
    call: PromiseLike<{ error: { message: string } | null }>,
    done: string,
    failed: string,
  ) {
    try {
      const { error } = await call;
      if (error) throw error;
      showToast(done);
      return true;
    } catch (error) {
      showToast(`${failed}: ${(error as Error).message}`, "err");
      return false;
    } finally {
      // After a refusal too: somebody else may have been quicker, and what is on screen is old.
      const keys = ["my_leaves", "team_leaves", "roster_leaves", "today"] as const;
      // A key of one part matches every query that begins with it, whichever restaurant or user
      // follows. The await holds back the answer until the active lists are read again, so a
      // dialog that closes on true closes over fresh data.
      await Promise.all(keys.map((key) => cache.invalidateQueries({ queryKey: [key] })));
    }
  }

  return {
    submit: (userId: string, wish: LeaveRequest) =>
      say(
        submitLeaveRequest(restaurantId, userId, wish),
        "✓ Leave request submitted to your supervisor for approval",
        "Failed to submit leave request",
      ),
    review: (leaveId: string, decision: Decision, notes: string) =>
      say(
        reviewLeaveRequest(leaveId, decision, notes),
        `Leave request ${decision}`,
        "Failed to update leave request",
      ),
    cancel: (leaveId: string) =>
      say(cancelLeaveRequest(leaveId), "Leave request cancelled", "Failed to cancel"),
  };
}
