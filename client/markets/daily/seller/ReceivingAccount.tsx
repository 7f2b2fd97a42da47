/*
 * Shows where a seller is paid and lets him change it in a dialog. `ReceivingAccount` puts the
 * current account in words and mounts `AccountDialog` only while it is being changed. The dialog
 * edits a draft, saves it to the seller's row and has the seller read anew, which is how the new
 * account gets back to the card.
 */
import { useState } from "react";
import { useRowForm } from "../../../core/forms/row-form";
import { runWithToast } from "../../../core/toast";
import { CancelOrConfirm } from "../../../core/ui/CancelOrConfirm";
import { Modal } from "../../../core/ui/Modal";
import { submits } from "../../../core/ui/submits";
import type { SellerWithAccount } from "../goods";
import { useReread } from "../queries";
import { type PayoutAccount, PayoutAccountFields } from "./PayoutAccountFields";

/** Where the platform pays a seller. Who left it open when he applied is paid only after he names one here. */
export function ReceivingAccount({ seller, note }: { seller: SellerWithAccount; note: string }) {
  // Closing unmounts the dialog and drops its draft, so the next opening starts from the seller's
  // stored values.
  const [isChanging, setIsChanging] = useState(false);
  return (
    <div className="card min-w-0">
      <div className="flex items-center justify-between gap-2">
        <h3 className="font-bold text-muted text-xs uppercase tracking-wide">Receiving Account</h3>
        <button type="button" className="btn btn-xs" onClick={() => setIsChanging(true)}>
          Change
        </button>
      </div>
      <p className="font-bold text-lg wrap-anywhere">{inWords(seller)}</p>
      <p className="text-muted text-sm">{note}</p>
      {isChanging && <AccountDialog seller={seller} onClose={() => setIsChanging(false)} />}
    </div>
  );
}

function inWords(seller: SellerWithAccount) {
  // A UPI ID hides the bank account when both are there. An account number without a bank's name
  // still reads "Not configured yet".
  if (seller.payout_upi_id) return `UPI: ${seller.payout_upi_id}`;
  if (!seller.payout_bank_name) return "Not configured yet";
  return `Bank: ${seller.payout_bank_name} - ${seller.payout_account_no ?? ""}`;
}

function AccountDialog({ seller, onClose }: { seller: SellerWithAccount; onClose: () => void }) {
  const reread = useReread();
  const [isSaving, setIsSaving] = useState(false);
  // Missing values become empty texts, as the inputs are controlled and need a string.
  const [account, setAccount] = useState<PayoutAccount>({
    upiId: seller.payout_upi_id ?? "",
    bank: seller.payout_bank_name ?? "",
    account: seller.payout_account_no ?? "",
  });

  // An empty text removes what was there, where nothing would leave it.
  const row = {
    payout_upi_id: account.upiId.trim(),
    payout_bank_name: account.bank.trim(),
    payout_account_no: account.account.trim(),
  };
  // Half of a new account and half of an old one would be nobody's.
  const saveRow = useRowForm("grocery_sellers", seller, row, [
    ["payout_bank_name", "payout_account_no"],
  ]);

  async function save() {
    setIsSaving(true);
    // The outcome comes back as `ok`. Unless it is true, the dialog stays open and keeps what was
    // typed.
    const { ok } = await runWithToast(() => saveRow(), "Payout account saved");
    setIsSaving(false);
    if (!ok) return;
    // The first element of the key that `useMySeller` reads under.
    reread("my_grocery_seller");
    onClose();
  }

  return (
    <Modal
      open
      onClose={onClose}
      title="Payout Account"
      footer={
        <CancelOrConfirm onCancel={onClose} form="payout-account" disabled={isSaving}>
          {isSaving ? "Saving…" : "Save"}
        </CancelOrConfirm>
      }
    >
      <form id="payout-account" className="grid gap-3" onSubmit={submits(save)}>
        <PayoutAccountFields value={account} onChange={setAccount} />
      </form>
    </Modal>
  );
}
