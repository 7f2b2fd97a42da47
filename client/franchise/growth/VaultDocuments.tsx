/*
 * Lists the agreements and licences of a franchise with their expiry state, and adds new ones
 * through a dialog. Picked files are uploaded at once and what the upload returns is kept in the
 * form; saving then writes a single vault row that carries those attachments. Two flags guard the
 * confirm button, one for the upload and one for the write, so a row can't be saved while its
 * files are still on their way. Head office and outlets share the component, and mode decides
 * whether an outlet can be chosen and whether the row is marked as verified.
 */
import { useState } from "react";
import type { Json } from "../../../backend/schema";
import { addRow } from "../../core/backend/write";
import { Field, NumberField, SelectField } from "../../core/forms/Field";
import { formatMoney } from "../../core/money";
import { formatShortDate } from "../../core/short-date";
import { notify } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { EmptyState } from "../../core/ui/EmptyState";
import { Modal } from "../../core/ui/Modal";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { Attachments } from "../Attachments";
import { utcDay } from "../billing/fees";
import { ConsoleRecord, ConsoleRecords } from "../console/ConsoleRecord";
import { FormerPartnerChip } from "../console/FormerPartnerChip";
import type { HqInputs, OutletInputs } from "../console/inputs";
import { done, useWrite } from "../console/use-write";
import { FilePicker } from "../FilePicker";
import { type FranchiseAttachment, uploadAll } from "../media";
import { outletChoice } from "../outlets/terms";
import { FRANCHISE_VAULT_DOC_TYPES, vaultExpiryState } from "./growth";

/** Agreements and licences, and which of them run out. */
export function VaultDocuments(inputs: HqInputs | OutletInputs) {
  const { mode, franchisorId, currency, outlets, vaultDocs, viewMode, onRefresh } = inputs;
  const { isBusy, write } = useWrite(onRefresh);
  // Expansion is kept by document id, not by position, so an open record stays open when a refresh
  // reorders the list.
  const rows = useRowExpansion();
  const [isOpen, setIsOpen] = useState(false);
  const [isUploading, setIsUploading] = useState(false);
  // The cast on type widens the literal to the whole set of document types; without it the form
  // would accept fssai_license alone. deposit is text because it backs an input, and is turned
  // into a number on saving.
  const [form, setForm] = useState({
    outletId: "",
    type: "fssai_license" as HqInputs["vaultDocs"][number]["doc_type"],
    number: "",
    title: "",
    expiry: utcDay(365),
    deposit: "0",
    files: [] as FranchiseAttachment[],
  });
  // Builds on the latest state rather than the form of this render, since an upload can finish
  // after the user has typed more, and spreading an old copy would wipe that typing.
  const set = (part: Partial<typeof form>) => setForm((now) => ({ ...now, ...part }));
  // Falls back to the first outlet until one is picked. In outlet mode the picker isn't drawn, so
  // the fallback is what decides there. It is undefined when there are no outlets, and saving is
  // then refused.
  const outletId = form.outletId || outlets[0]?.id;

  // Uploads a batch and adds it to the files already attached, so picking twice, with two files
  // and then one, leaves three. A failed batch adds nothing and keeps the earlier ones.
  async function attachVaultFiles(picked: File[]) {
    setIsUploading(true);
    try {
      const stored = await uploadAll(franchisorId, "agreements-vault", picked);
      // Appends inside the updater because the form seen when the upload began may be out of date
      // by now.
      setForm((now) => ({ ...now, files: [...now.files, ...stored] }));
      notify(`Uploaded ${stored.length} document(s)!`);
    } catch (failure) {
      notify((failure as Error).message || "Upload failed", "err");
    } finally {
      // Runs after failure as well as success; otherwise one failed upload would leave the save
      // button disabled.
      setIsUploading(false);
    }
  }

  // Stores the document with whatever files are attached at that moment. Attachments are optional,
  // while an outlet, a number and a title are required.
  async function saveVaultDocument() {
    const number = form.number.trim();
    const title = form.title.trim();
    // The trimmed values are tested, so a number or title of spaces alone is refused.
    if (!outletId || !number || !title) {
      return notify("Document Number and Title are required", "err");
    }
    // A blank deposit is saved as 0 and a cleared expiry date as null. verified_by_hq comes from
    // the mode of the console, so a document saved by an outlet starts as unverified.
    const isSaved = await write(async () => {
      await done(
        addRow("franchise_agreements_vault", {
          franchisor_id: franchisorId,
          outlet_id: outletId,
          doc_type: form.type,
          doc_number: number,
          title,
          security_deposit: Number(form.deposit) || 0,
          expiry_date: form.expiry || null,
          attachments: form.files as Json,
          verified_by_hq: mode === "hq",
        }),
      );
      return "Saved document to Agreement & License Vault!";
    }, "Could not save document");
    // After a failed save the dialog stays open with its fields and files, so the user can try
    // again without a second upload.
    if (!isSaved) return;
    setIsOpen(false);
    // Files must be cleared here, or the next document would carry this one's attachments. Outlet,
    // type, expiry and deposit are kept for the next entry. Cancelling clears nothing, because the
    // form lives in this component and not in the dialog.
    set({ number: "", title: "", files: [] });
  }

  return (
    <>
      <button
        type="button"
        className="btn btn-primary justify-self-start"
        onClick={() => setIsOpen(true)}
      >
        📎 Upload Agreement / License
      </button>
      {vaultDocs.length === 0 && (
        <EmptyState
          icon="📜"
          title="No agreements or statutory licenses uploaded"
          hint="Store Master Franchise Agreements, FSSAI licenses, Fire NOCs, and Lease Deeds with automatic 60-day renewal alerts."
        />
      )}
      <ConsoleRecords viewMode={viewMode}>
        {vaultDocs.map((doc) => {
          // The accent colours the record in any case, but the badge is drawn only when the
          // document has an expiry date, as its day count means nothing without one.
          const state = vaultExpiryState(doc);
          // Finds the label by the first item of each pair. An unknown type gives undefined, which
          // React draws as nothing.
          const type = FRANCHISE_VAULT_DOC_TYPES.find(([id]) => id === doc.doc_type)?.[1];
          // The outlet may not be in the list passed in, and the generic word keeps the summary
          // line readable then.
          const outlet = outlets.find(({ id }) => id === doc.outlet_id)?.name ?? "Outlet";
          return (
            <ConsoleRecord
              key={doc.id}
              viewMode={viewMode}
              accent={state.accent}
              toggleLabel={`Toggle document details for ${doc.title}`}
              open={rows.isExpanded(doc.id)}
              onToggle={() => rows.toggleRow(doc.id)}
              summary={
                <>
                  <span className="flex flex-wrap items-center gap-2">
                    <span>{type}</span>
                    <strong translate="no">{doc.title}</strong>
                    {doc.expiry_date && <span className={`chip ${state.tone}`}>{state.badge}</span>}
                    <FormerPartnerChip
                      partners={inputs.formerPartners}
                      accountId={doc.account_id}
                    />
                  </span>
                  <span className="block text-muted text-sm">
                    {`🏪 ${outlet} · Expires ${formatShortDate(doc.expiry_date)}`}
                  </span>
                </>
              }
            >
              <p className="flex flex-wrap gap-x-4 text-sm">
                <span translate="no">{`Doc #: ${doc.doc_number}`}</span>
                {doc.security_deposit > 0 && (
                  <span>{`Security Deposit: ${formatMoney(doc.security_deposit, currency)}`}</span>
                )}
                {doc.effective_date && (
                  <span>{`Effective ${formatShortDate(doc.effective_date)}`}</span>
                )}
              </p>
              {doc.notes && <p translate="no">{doc.notes}</p>}
              <Attachments files={doc.attachments} />
            </ConsoleRecord>
          );
        })}
      </ConsoleRecords>
      <Modal
        open={isOpen}
        onClose={() => setIsOpen(false)}
        title="📜 Upload Franchise Agreement / Statutory License"
        footer={
          <CancelOrConfirm
            onCancel={() => setIsOpen(false)}
            onConfirm={saveVaultDocument}
            disabled={isBusy || isUploading}
          >
            {isBusy ? "Saving…" : "📜 Save to Vault"}
          </CancelOrConfirm>
        }
      >
        <div className="grid gap-3">
          {mode === "hq" && (
            <SelectField
              label="Outlet *"
              value={outletId ?? ""}
              onChange={(event) => set({ outletId: event.target.value })}
              options={outlets.map(outletChoice)}
            />
          )}
          <SelectField
            label="Document Type"
            value={form.type}
            onChange={(event) => set({ type: event.target.value })}
            options={FRANCHISE_VAULT_DOC_TYPES}
          />
          <Field
            label="License / Agreement # *"
            placeholder="FSSAI-1122..."
            value={form.number}
            onChange={(event) => set({ number: event.target.value })}
          />
          <Field
            label="Document Title *"
            placeholder="e.g. Renewed Municipal Fire NOC 2026–2027"
            value={form.title}
            onChange={(event) => set({ title: event.target.value })}
          />
          <Field
            label="Expiry Date *"
            type="date"
            value={form.expiry}
            onChange={(event) => set({ expiry: event.target.value })}
          />
          <NumberField
            label={`Security Deposit (${currency})`}
            min={0}
            value={form.deposit}
            onChange={(deposit) => set({ deposit })}
          />
          <p className="flex flex-wrap items-center gap-2 text-sm">
            <FilePicker
              label="📎 Attach Signed PDF / Certificate Scan"
              busyLabel="Uploading PDF…"
              isBusy={isUploading}
              accept=".pdf,.png,.jpg,.jpeg,.doc,.docx"
              onPick={attachVaultFiles}
            />
            {`${form.files.length} attached`}
          </p>
        </div>
      </Modal>
    </>
  );
}
