/*
 * Loads what the staff editor opens with and writes back what was typed. Saving runs as a chain of
 * separate backend calls, from account and basics through password, activity and PIN to wages and
 * terms; the first call that fails ends the chain, and what earlier calls wrote stays written.
 * Besides the draft, several calls carry the values the form opened with, so that a field nobody
 * touched can be told from a typed one and a colleague's change made in the meantime survives. The
 * query hooks only feed the form and take no part in saving.
 */
import { useQuery } from "@tanstack/react-query";
import { supabase } from "../../../core/backend/supabase";
import { saveForm } from "../../../core/forms/row-form";
import { showOwnPassword } from "../../../core/session/own-password";
import { runWithToast, showToast } from "../../../core/toast";
import { salaryPositions } from "../../payroll/queries";
import type { StaffLoginDetails } from "../first-login";
import type { RoleTemplates } from "../permission-overrides";
import type { StaffMember } from "../queries";
import { payrollRows, type SalaryPosition, type StaffDraft, type StaffRecord } from "./draft";

export async function readStaffRecord(restaurantId: string, userId: string): Promise<StaffRecord> {
  const where = { restaurant_id: restaurantId, user_id: userId };
  // The reads run together, and one failure rejects the whole record. The membership must exist,
  // since `single` fails on no row; payroll profile and pay may be missing and then come back as
  // null.
  const [member, profile, pay] = await Promise.all([
    supabase.from("memberships").select("extra_perms").match(where).single().throwOnError(),
    supabase.from("staff_payroll_profiles").select("*").match(where).maybeSingle().throwOnError(),
    supabase.from("staff_pay").select("*").match(where).maybeSingle().throwOnError(),
  ]);
  return { extraPerms: member.data.extra_perms, profile: profile.data, pay: pay.data };
}

/** What is stored about a member, read anew at each opening. */
export function useStaffRecord(restaurantId: string, userId: string | undefined) {
  // With this stale time the record isn't refetched on its own while the form is open, so it stays
  // what was stored at opening. Dropping it from the cache on closing makes the next opening read
  // again.
  return useQuery({
    queryKey: ["staff_record", restaurantId, userId],
    enabled: userId !== undefined,
    gcTime: 0,
    staleTime: Number.POSITIVE_INFINITY,
    queryFn: () => readStaffRecord(restaurantId, userId ?? ""),
  });
}

export function useRoleTemplates(restaurantId: string): RoleTemplates {
  // Until the rows are there the map is empty, which `isInRole` reads as the defaults for each
  // role.
  const { data = {} } = useQuery({
    queryKey: ["restaurant_role_templates", restaurantId, "by role"],
    queryFn: async () => {
      const { data } = await supabase
        .from("restaurant_role_templates")
        .select("role, permissions")
        .eq("restaurant_id", restaurantId)
        .throwOnError();
      return Object.fromEntries(data.map(({ role, permissions }) => [role, permissions]));
    },
  });
  return data;
}

/**
 * One shared array, so that renders without data get the same reference and not a new list each
 * time.
 */
const NO_POSITIONS: SalaryPosition[] = [];

export function useSalaryPositions(restaurantId: string): SalaryPosition[] {
  const { data = NO_POSITIONS } = useQuery({
    queryKey: ["salary_positions_modal", restaurantId],
    queryFn: () => salaryPositions(restaurantId),
  });
  return data;
}

type Save = {
  restaurantId: string;
  /** Missing for somebody new. */
  member?: StaffMember;
  draft: StaffDraft;
  /** What the form showed before anybody touched it, and what was stored then. */
  opened?: StaffDraft;
  record?: StaffRecord;
  isAdmin: boolean;
  isSelf: boolean;
  /** Told as soon as the account is there, because a later step may fail. */
  onCreated: (userId: string) => void;
  /** Told as soon as a password holds: it is shown only once. */
  onPassword: (login: StaffLoginDetails) => void;
};

/** Writes everything, step by step, and answers whether all of it was saved. */
export async function saveStaff({ restaurantId, member, ...save }: Save): Promise<boolean> {
  const { draft, opened } = save;
  const name = draft.fullName.trim();
  const place = { p_restaurant: restaurantId };
  // Undefined for a new person until `create_staff` answers with the id; the later steps all need
  // it.
  let userId = member?.user_id;
  const refused = (message: string) => {
    showToast(message, "err");
    return false;
  };

  // The checks on name, PIN and password length come before the first call, so a refusal here
  // leaves nothing half written.
  if (!name) return refused("Please enter staff full name");
  if (draft.pin && draft.pin.length !== 4) return refused("A PIN has exactly 4 digits");
  // Null means the password wasn't touched. A field that was opened but left blank gives a length
  // of 0 and is refused.
  const password = draft.password?.trim() ?? null;
  if (password !== null && password.length < 8) {
    return refused("Username and minimum 8-character password required");
  }

  if (userId === undefined) {
    const username = draft.username.trim().toLowerCase();
    // As typed: what the card shows is what opens the account.
    const first = draft.password ?? "";
    if (!username) return refused("Username and minimum 8-character password required");
    const created = await runWithToast(
      () =>
        supabase.rpc("create_staff", {
          ...place,
          p_username: username,
          p_full_name: name,
          p_password: first,
          p_role: draft.role,
          p_category: draft.category,
        }),
      `${name} created`,
    );
    if (!created.ok || !created.data) return false;
    userId = created.data;
    save.onCreated(userId);
    save.onPassword({ name, username, password: first });
  }
  const person = { ...place, p_user: userId };

  // `create_staff` takes no phone, so a new person needs this second call only if one was typed.
  if (member || draft.phone.trim()) {
    const basics = {
      ...person,
      p_full_name: name,
      p_role: draft.role,
      p_category: draft.category,
      p_phone: draft.phone.trim() || null,
      p_shown: opened && basicsShown(opened),
    };
    if (!(await runWithToast(() => supabase.rpc("update_staff", basics))).ok) return false;
  }
  if (member && password !== null) {
    const args = { ...person, p_password: password };
    // For one's own account the present password is checked first; if that fails, the reset isn't
    // sent.
    if (save.isSelf && !(await runWithToast(() => showOwnPassword(draft.presentPassword))).ok) {
      return false;
    }
    if (!(await runWithToast(() => supabase.rpc("reset_staff_password", args))).ok) return false;
    save.onPassword({ name, username: member.username ?? draft.username, password });
  }
  // Compared with the state at opening: if a colleague has switched the member off since then, an
  // untouched switch here doesn't turn it back on.
  if (member && draft.active !== (save.opened ?? member).active) {
    const args = { ...person, p_active: draft.active };
    if (!(await runWithToast(() => supabase.rpc("set_staff_active", args))).ok) return false;
  }
  if (draft.pin) {
    const args = { p_restaurant_id: restaurantId, p_user_id: userId, p_pin: draft.pin };
    if (!(await runWithToast(() => supabase.rpc("set_staff_pin", args))).ok) return false;
  }

  if (!(await saveWages({ restaurant_id: restaurantId, user_id: userId }, save))) return false;
  // Without admin rights the extra permissions go out as null, and the stored ones stay. This call
  // comes last because its toast reports the whole profile as saved.
  const terms = {
    ...person,
    p_supervisor: draft.supervisorId,
    p_extra_perms: save.isAdmin ? draft.extraPerms : null,
    p_shown: opened && { supervisor_id: opened.supervisorId, extra_perms: opened.extraPerms },
  };
  return (
    await runWithToast(
      () => supabase.rpc("update_staff_terms", terms),
      `✓ Staff profile for ${name} saved`,
    )
  ).ok;
}

/**
 * Trims like the values that are sent, so " Bar " and "Bar" don't look like a change, and a blank
 * phone is null on both sides.
 */
const basicsShown = ({ fullName, role, category, phone }: StaffDraft) => ({
  ...{ full_name: fullName.trim(), role, category },
  phone: phone.trim() || null,
});

async function saveWages(
  key: { restaurant_id: string; user_id: string },
  { draft, opened, record }: Pick<Save, "draft" | "opened" | "record">,
): Promise<boolean> {
  const { pay, profile } = payrollRows(draft);
  const shown = opened && payrollRows(opened);
  // Compares as text, which works because both rows come from `payrollRows` with their keys in the
  // same order. Without an opened draft, a typed pay counts as new.
  const isNewPay = JSON.stringify(pay) !== JSON.stringify(shown?.pay);
  // Both records hold the pay. First the position: where the head office keeps pay to itself, it says what may be paid.
  const { custom_base_pay, ...unpaid } = shown?.profile ?? {};
  const form = {
    row: profile,
    shown: isNewPay ? unpaid : { ...unpaid, custom_base_pay },
    opened: record?.profile,
    adds: true,
  };
  if (!(await runWithToast(() => saveForm("staff_payroll_profiles", key, form))).ok) return false;

  // An untouched pay needs no second write if there is none or if its row existed at opening. A
  // pay known to the profile but without a `staff_pay` row goes on and gets one.
  if (!isNewPay && (!pay || record?.pay)) return true;
  const before = { shown: (!isNewPay && shown?.pay) || {}, opened: record?.pay };
  const wages = supabase.from("staff_pay");
  // No pay at this point means it was cleared in the form, because an untouched empty one has
  // returned above; so the row is deleted.
  const isPaid = await runWithToast(async () =>
    pay
      ? saveForm("staff_pay", key, { row: pay, ...before, adds: true })
      : wages.delete().match(key),
  );
  return isPaid.ok;
}

export function inviteStaff(
  restaurantId: string,
  username: string,
  role: string,
  category: string | null,
) {
  const args = {
    p_restaurant: restaurantId,
    p_username: username.trim(),
    p_role: role,
    p_category: category,
  };
  return runWithToast(
    () => supabase.rpc("invite_staff", args),
    `${username.trim()} is invited and joins with a tap at their next sign-in`,
  );
}
