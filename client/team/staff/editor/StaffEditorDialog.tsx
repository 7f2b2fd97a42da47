/*
 * Runs the staff dialog, for somebody new or an existing member, with one draft shared by the
 * three form tabs. The draft comes from `newStaffDraft` or, once the stored record has loaded,
 * from `draftOfMember`; edits go through `change`, and `save` hands the result to `saveStaff`.
 * Saving may take several steps, so its callbacks note what is already done and a second attempt
 * continues from there. The breakage and disciplinary tabs lie outside the draft and need a person
 * who exists.
 */
import { useState } from "react";
import type { Restaurant } from "../../../core/session/app-context";
import { EmptyState } from "../../../core/ui/EmptyState";
import { ErrorState } from "../../../core/ui/ErrorState";
import { LoadingRows } from "../../../core/ui/LoadingRows";
import { Modal } from "../../../core/ui/Modal";
import { BreakageLedger } from "../../conduct/BreakageLedger";
import { DisciplinaryActionsLog } from "../../conduct/DisciplinaryActionsLog";
import type { StaffLoginDetails } from "../first-login";
import { type StaffMember, useStaff } from "../queries";
import { BasicTab } from "./BasicTab";
import { ContactTab } from "./ContactTab";
import { draftOfMember, newStaffDraft, type StaffDraft } from "./draft";
import { saveStaff, useRoleTemplates, useSalaryPositions, useStaffRecord } from "./queries";
import { SalaryTab } from "./SalaryTab";

type Props = {
  onClose: () => void;
  /** After a save, with the login when a password was set. */
  onDone: (login?: StaffLoginDetails) => void;
  /** Missing for somebody new. */
  staffMember?: StaffMember;
  restaurant: Restaurant;
  /** Whether the signed-in person holds `settings`. */
  isAdmin: boolean;
  isSelf: boolean;
};

/**
 * The order matters: `isForm` counts on the three draft tabs coming first, and Back and Next walk
 * through this list.
 */
const TABS = [
  { id: "basic", label: "1. Basic & Credentials" },
  { id: "contact", label: "2. Contact & Bank Details" },
  { id: "salary", label: "3. Salary & Employment" },
  { id: "breakages", label: "4. Breakages & Losses" },
  { id: "disciplinary", label: "5. Disciplinary & Development" },
] as const;
type Tab = (typeof TABS)[number]["id"];

/** Everything a restaurant keeps about one person. Each opening starts afresh. */
export function StaffEditorDialog({ open, ...props }: Props & { open: boolean }) {
  // Unmounting the editor while closed is what throws away its draft, tab and login.
  if (!open) return null;
  // Another person or restaurant gives another key, and so a new `Editor` with fresh state even if
  // the dialog stays open. For somebody new the second half is "undefined".
  return <Editor key={`${props.restaurant.id} ${props.staffMember?.user_id}`} {...props} />;
}

function Editor({ onClose, onDone, staffMember, restaurant, isAdmin, isSelf }: Props) {
  const [tab, setTab] = useState<Tab>("basic");
  // Where a step after the creation is refused, the rest goes on with the person who exists by then.
  const [created, setCreated] = useState<StaffMember>();
  // Kept in state so that the login can still be handed over if a later step is refused and the
  // dialog is then closed.
  const [login, setLogin] = useState<StaffLoginDetails>();
  // Null for an existing person until the first edit. The initializer runs on mount only, so the
  // generated password of a new person does not change between renders.
  const [typed, setTyped] = useState<StaffDraft | null>(() =>
    staffMember ? null : newStaffDraft(restaurant),
  );
  // What the form said when somebody began to type.
  const [opened, setOpened] = useState<StaffDraft>();
  const [hasOwnUsername, setHasOwnUsername] = useState(false);
  const [isSaving, setIsSaving] = useState(false);

  const record = useStaffRecord(restaurant.id, staffMember?.user_id);
  const staff = useStaff(restaurant.id);
  const templates = useRoleTemplates(restaurant.id);
  const positions = useSalaryPositions(restaurant.id);
  // After a creation this switches from undefined to the new person, which turns the title, the
  // button and the next `saveStaff` call from creating to editing.
  const member = staffMember ?? created;
  // What was typed wins. Before that the draft follows the stored record, and it is null while
  // that loads, which shows the loading rows and makes `change` and `save` do nothing.
  const draft =
    typed ?? (staffMember && record.data ? draftOfMember(staffMember, record.data) : null);
  // Each call builds on the draft of the current render, so values that change together belong in
  // one `part`; a second call in the same event would overwrite the first.
  function change(part: Partial<StaffDraft>) {
    if (!draft) return;
    // Only the first edit gets here, since `typed` is set from then on. A new person's draft
    // counts as typed from the start and needs no such snapshot.
    if (!typed) setOpened(draft);
    setTyped({ ...draft, ...part });
  }

  const tabs = TABS.filter(({ id }) => id !== "disciplinary" || isAdmin);
  const place = tabs.findIndex(({ id }) => id === tab);
  // Places 0 to 2 edit the draft and offer the save button; the others have Close only.
  const isForm = place < 3;
  // Closing after a partly refused save still counts as done if a login was set or a person
  // created; otherwise that login or new person would go unreported.
  const close = () => (login ? onDone(login) : created ? onDone() : onClose());

  async function save() {
    if (!draft) return;
    setIsSaving(true);
    // `setLogin` shows only in the next render, so this run carries the login in a variable for
    // `onDone`. It starts from a login set in an earlier attempt.
    let newLogin = login;
    // What has been written must not be written again when a later step is refused and the person tries again.
    let rest = draft;
    try {
      // `opened` is passed for existing people only. With nothing typed it is the draft itself, so
      // the two do not differ.
      const isSaved = await saveStaff({
        restaurantId: restaurant.id,
        member,
        draft,
        opened: staffMember && (opened ?? draft),
        record: record.data,
        isAdmin,
        isSelf,
        onCreated: (user_id) =>
          setCreated({
            user_id,
            full_name: draft.fullName.trim(),
            username: draft.username.trim().toLowerCase(),
            role: draft.role,
            category: draft.category,
            active: true,
            phone: null,
            avatar_url: null,
            supervisor_id: null,
            supervisor_name: null,
            last_sign_in_at: null,
            invited: false,
            is_invitation_over: false,
          }),
        onPassword: (details) => {
          newLogin = details;
          setLogin(details);
          // Null means that the password stays as it is, so a further attempt does not set it
          // again. The other typed values are kept.
          rest = { ...rest, password: null };
          setTyped(rest);
        },
      });
      // Without a saved result the dialog stays open with its draft.
      if (isSaved) onDone(newLogin);
    } finally {
      // Runs after a failure too, since otherwise the save and cancel buttons would stay disabled.
      setIsSaving(false);
    }
  }

  const name = draft?.fullName.trim();
  // A name of blanks counts as missing. The username is required only for a creation.
  const canSave = Boolean(draft && name && (member || draft.username.trim()));
  // Shared by the two record tabs, which are rendered only when `member` exists, so they never get
  // the fallback `userId`. Somebody without `isAdmin` may manage others here but not themselves.
  const facts = {
    restaurant,
    userId: member?.user_id ?? "",
    staffName: name || "Staff",
    canManage: isAdmin || !isSelf,
  };

  return (
    <Modal
      open
      wide
      onClose={close}
      title={member ? `Staff Profile: ${name || "Edit Employee"}` : "Add New Staff Member"}
      footer={
        <div className="flex flex-wrap justify-end gap-2">
          <button type="button" className="btn btn-ghost" disabled={isSaving} onClick={close}>
            {isForm ? "Cancel" : "Close"}
          </button>
          {place > 0 && (
            <button
              type="button"
              className="btn max-sm:hidden"
              onClick={() => setTab(tabs[place - 1]?.id ?? "basic")}
            >
              ← Back
            </button>
          )}
          {place < tabs.length - 1 && (
            <button
              type="button"
              className="btn max-sm:hidden"
              onClick={() => setTab(tabs[place + 1]?.id ?? "basic")}
            >
              Next →
            </button>
          )}
          {isForm && (
            <button
              type="button"
              className="btn btn-primary"
              disabled={!canSave || isSaving}
              onClick={save}
            >
              {isSaving ? "Saving..." : member ? "Save Changes" : "Create Staff Member"}
            </button>
          )}
        </div>
      }
    >
      <nav aria-label="Staff profile sections" className="kv-pill-rail mb-4">
        {tabs.map(({ id, label }) => (
          <button
            key={id}
            type="button"
            aria-current={id === tab ? "page" : undefined}
            className={`btn btn-sm ${id === tab ? "btn-primary" : "btn-ghost"}`}
            onClick={() => setTab(id)}
          >
            {label}
          </button>
        ))}
      </nav>
      {record.isError && <ErrorState error={record.error} onRetry={record.refetch} />}
      {!draft && !record.isError && <LoadingRows />}
      {draft && tab === "basic" && (
        <BasicTab
          {...{ draft, member, templates, isAdmin, isSelf, hasOwnUsername }}
          onChange={change}
          colleagues={staff.data ?? []}
          onOwnUsername={() => setHasOwnUsername(true)}
        />
      )}
      {draft && tab === "contact" && <ContactTab draft={draft} onChange={change} />}
      {draft && tab === "salary" && (
        <SalaryTab
          draft={draft}
          onChange={change}
          positions={positions}
          currency={restaurant.currency}
        />
      )}
      {draft &&
        tab === "breakages" &&
        (member ? (
          <BreakageLedger {...facts} />
        ) : (
          <SaveFirst hint="Create and save this staff member before recording breakage charges." />
        ))}
      {draft &&
        tab === "disciplinary" &&
        (member ? (
          <DisciplinaryActionsLog {...facts} />
        ) : (
          <SaveFirst hint="Create and save this staff member before issuing formal disciplinary notices or PIPs." />
        ))}
    </Modal>
  );
}

function SaveFirst({ hint }: { hint: string }) {
  return <EmptyState icon="💾" title="Save Staff Member First" hint={hint} />;
}
