/*
 * Lists the head office's bulletins for both sides: the head office publishes them and sees how
 * many outlets have read each, and an outlet acknowledges them. Attachments are uploaded as soon
 * as they are picked, and publishing then stores what the upload returned together with the text.
 * Both publishing and acknowledging go through the same write helper, which shares one busy flag
 * and is given the console's refresh callback. The read state isn't kept here but is worked out
 * from the read records on each render.
 */
import { useState } from "react";
import type { Json, Row } from "../../../backend/schema";
import { addRow, sayOnce } from "../../core/backend/write";
import { Field, SelectField } from "../../core/forms/Field";
import { formatShortDate } from "../../core/short-date";
import { notify } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { EmptyState } from "../../core/ui/EmptyState";
import { Modal } from "../../core/ui/Modal";
import { PlusSign } from "../../core/ui/PlusSign";
import { Attachments } from "../Attachments";
import type { HqInputs, OutletInputs } from "../console/inputs";
import { done, useWrite } from "../console/use-write";
import { FilePicker } from "../FilePicker";
import { type FranchiseAttachment, uploadAll } from "../media";

type Bulletin = HqInputs["bulletins"][number];
/**
 * The first of each pair is what is stored as the priority, the second only what the form shows.
 */
const PRIORITIES = [
  ["urgent", "🚨 Urgent (Shows Top Banner Until Read)"],
  ["important", "📌 Important Operational"],
  ["celebration", "🏆 Celebration / League Award"],
  ["info", "ℹ️ General Notice"],
] as const;
const DEPARTMENTS = [
  ["operations", "Store Operations"],
  ["supply_chain", "Supply Chain & Vendors"],
  ["menu_pricing", "Menu & Pricing"],
  ["marketing_lto", "Marketing & LTO"],
  ["compliance", "HACCP & Compliance"],
] as const;
/**
 * Priorities without an entry, such as "info", leave the card plain and give the chip the primary
 * tone.
 */
const TONES: Partial<Record<Row<"franchise_bulletins">["priority"], string>> = {
  urgent: "tone-danger",
  celebration: "tone-warning",
};

/** What the head office tells its outlets, and which of them have read it. */
export function HqBulletinsPanel(inputs: HqInputs | OutletInputs) {
  const { mode, franchisorId, outlets, bulletins, bulletinReads, staffName, staffRole } = inputs;
  // Null at the head office. Acknowledging depends on it, as a read is recorded for an outlet.
  const currentOutlet = inputs.mode === "outlet" ? inputs.outlet : null;
  const { isBusy, write } = useWrite(inputs.onRefresh);
  const [isOpen, setIsOpen] = useState(false);
  // Kept apart from isBusy because uploads don't go through write. Either flag disables the
  // confirm button, so a bulletin can't be published while its files are still on the way.
  const [isUploading, setIsUploading] = useState(false);
  // The casts widen the starting values: without them the empty files array and the literal
  // "urgent" would not get the types that later changes need.
  const [form, setForm] = useState({
    priority: "urgent" as Bulletin["priority"],
    category: "operations",
    title: "",
    body: "",
    isPinned: true,
    mustBeRead: true,
    files: [] as FranchiseAttachment[],
  });
  // Merges into the latest state, not into that of the render. Text typed while an upload runs is
  // therefore kept when the upload adds its files.
  const set = (part: Partial<typeof form>) => setForm((now) => ({ ...now, ...part }));

  // Adds to the files already attached, so picking twice collects both lots. If uploadAll fails,
  // none of that pick reaches the form, and earlier files stay.
  async function uploadBulletinAttachments(picked: File[]) {
    setIsUploading(true);
    try {
      const stored = await uploadAll(franchisorId, "bulletins", picked);
      setForm((now) => ({ ...now, files: [...now.files, ...stored] }));
      notify(`Attached ${stored.length} file(s)!`);
    } catch (failure) {
      notify((failure as Error).message || "Attachment upload failed", "err");
    } finally {
      // Runs after success and failure alike; otherwise a failed upload would leave the confirm
      // button disabled for good.
      setIsUploading(false);
    }
  }

  async function publishBulletin() {
    const title = form.title.trim();
    const body = form.body.trim();
    // Checked after trimming, so a headline of blanks counts as missing. Nothing is written and
    // the form stays open.
    if (!title || !body) return notify("Bulletin Title and Message are required", "err");
    // The number runs from 100 to 999, so it has three digits: a random 0.5 gives 100 + 450 = 550.
    // The code is made before the write because the success message names it too.
    const code = `HQB-${new Date().getFullYear()}-${100 + Math.floor(Math.random() * 900)}`;
    const isPublished = await write(async () => {
      await done(
        addRow("franchise_bulletins", {
          bulletin_code: code,
          franchisor_id: franchisorId,
          title,
          body,
          priority: form.priority,
          category: form.category,
          is_pinned: form.isPinned,
          requires_acknowledgment: form.mustBeRead,
          attachments: form.files as Json,
          published_by_name: staffName,
        }),
      );
      return `📢 Published HQ Broadcast Bulletin ${code} to all outlets!`;
    }, "Could not publish bulletin");
    // After a failed write the modal stays open with the text and files, ready for another try.
    if (!isPublished) return;
    setIsOpen(false);
    // Priority, department and both ticks stay as they were for the next bulletin. Cancelling
    // clears nothing, so a draft is there again on reopening.
    set({ title: "", body: "", files: [] });
  }

  // The receipt belongs to the outlet, not to the person: bulletin and outlet together are its
  // key, and the staff name and role only say who confirmed it.
  const acknowledgeBulletin = async ({ id, bulletin_code }: Bulletin) => {
    // The button that leads here is shown only outside the "hq" mode, where an outlet is present;
    // the check also narrows the type for the code below.
    if (!currentOutlet) return;
    await write(async () => {
      await done(
        sayOnce(
          "franchise_bulletin_reads",
          {
            bulletin_id: id,
            franchisor_id: franchisorId,
            outlet_id: currentOutlet.id,
            reader_name: staffName,
            reader_role: staffRole,
            read_at: new Date().toISOString(),
          },
          "bulletin_id,outlet_id",
        ),
      );
      return `✓ Marked ${bulletin_code} read & acknowledged!`;
    }, "Could not acknowledge bulletin");
  };

  // A plain function that returns an element, not a component. A component defined in here would
  // be a new type on each render, and React would remount the field and lose its focus.
  const choice = (
    key: "priority" | "category",
    label: string,
    options: readonly (readonly [string, string])[],
  ) => (
    <SelectField
      label={label}
      value={form[key]}
      onChange={(event) => set({ [key]: event.target.value })}
      options={options}
    />
  );
  const tick = (key: "isPinned" | "mustBeRead", label: string) => (
    <label className="flex items-center gap-2 py-1">
      <input
        type="checkbox"
        className="checkbox checkbox-primary"
        checked={form[key]}
        onChange={(event) => set({ [key]: event.target.checked })}
      />
      {label}
    </label>
  );

  // The modal is rendered in both modes, but only the head office gets the button that opens it.
  return (
    <section className="card grid gap-3 p-4">
      <div className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-72">
          <h2 className="font-bold">
            📢 HQ Operational Broadcast Bulletins &amp; Manager Read-Receipts
          </h2>
          <p className="hidden text-muted text-sm md:block">
            Pinned directives, festival prep guides, and contract updates with verified per-outlet
            manager read-receipts.
          </p>
        </div>
        {mode === "hq" && (
          <button type="button" className="btn btn-primary" onClick={() => setIsOpen(true)}>
            <PlusSign /> Broadcast HQ Bulletin
          </button>
        )}
      </div>
      {bulletins.length === 0 && (
        <EmptyState
          icon="📢"
          title="No HQ bulletins yet"
          hint="Broadcast announcements appear here."
        />
      )}
      {bulletins.map((bulletin) => {
        // The head office sees the number of these records against the number of outlets, for
        // instance 3 / 8.
        const reads = bulletinReads.filter(({ bulletin_id }) => bulletin_id === bulletin.id);
        // One record of the outlet is enough to replace the button with the reader's name, whoever
        // of the staff confirmed it. At the head office this finds no outlet to match, and the
        // result isn't used.
        const own = reads.find(({ outlet_id }) => outlet_id === currentOutlet?.id);
        return (
          <article
            key={bulletin.id}
            className={`card grid gap-2 p-3 ${TONES[bulletin.priority] ?? ""}`}
          >
            <p className="flex flex-wrap items-center gap-2 text-sm">
              <span className="badge" translate="no">
                {bulletin.bulletin_code}
              </span>
              <span className={`chip ${TONES[bulletin.priority] ?? "tone-primary"}`}>
                {bulletin.priority.toUpperCase()}
              </span>
              <span translate="no">
                {`${bulletin.published_by_name ?? "Brand HQ"} · ${formatShortDate(bulletin.created_at)}`}
              </span>
            </p>
            <strong translate="no">{bulletin.title}</strong>
            <p className="whitespace-pre-line" translate="no">
              {bulletin.body}
            </p>
            <Attachments files={bulletin.attachments} />
            {mode === "hq" ? (
              <p className="text-sm">{`👁️ Read by ${reads.length} / ${outlets.length} Outlets`}</p>
            ) : own ? (
              <p className="font-semibold text-sm">{`✓ Read by ${own.reader_name}`}</p>
            ) : (
              <button
                type="button"
                className="btn btn-sm justify-self-start"
                disabled={isBusy}
                onClick={() => acknowledgeBulletin(bulletin)}
              >
                ✓ Acknowledge &amp; Mark Read
              </button>
            )}
          </article>
        );
      })}
      <Modal
        open={isOpen}
        onClose={() => setIsOpen(false)}
        title="📢 Publish Chainwide HQ Operational Bulletin"
        footer={
          <CancelOrConfirm
            onCancel={() => setIsOpen(false)}
            onConfirm={publishBulletin}
            disabled={isBusy || isUploading}
          >
            {isBusy ? "Publishing…" : "📢 Broadcast to Outlets"}
          </CancelOrConfirm>
        }
      >
        <div className="grid gap-3">
          {choice("priority", "Priority", PRIORITIES)}
          {choice("category", "Department", DEPARTMENTS)}
          <Field
            label="Headline *"
            placeholder="e.g. Mandatory New Year Eve Stocking & Extended 1 AM Hours"
            value={form.title}
            onChange={(event) => set({ title: event.target.value })}
          />
          <label className="label">
            Directive / Message *
            <textarea
              className="input"
              rows={3}
              value={form.body}
              onChange={(event) => set({ body: event.target.value })}
            />
          </label>
          {tick("isPinned", "Pin to Outlet Dashboard")}
          {tick("mustBeRead", "Require Manager Read-Receipt")}
          <p className="flex flex-wrap items-center gap-2 text-sm">
            <FilePicker
              label="📎 Attach PDF Guide / Flyer (Optional)"
              busyLabel="Uploading…"
              isBusy={isUploading}
              accept=".pdf,.png,.jpg,.jpeg"
              onPick={uploadBulletinAttachments}
            />
            {`${form.files.length} file(s)`}
          </p>
        </div>
      </Modal>
    </section>
  );
}
