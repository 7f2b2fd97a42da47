/*
 * Edits the platform's manual UPI option: whether it is on, the UPI ID, the payee's name and a
 * note for the buyer. The outer component waits for the settings, and the inner one copies them
 * into local state once, then checks and sends them through a database function. After a save, the
 * cached payments and market settings are both refreshed.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { Field } from "../../core/forms/Field";
import { useFunctionForm } from "../../core/forms/row-form";
import { describeRpcError, showToast } from "../../core/toast";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { Switch } from "../../core/ui/Switch";
import { submits } from "../../core/ui/submits";
import type { ManualUpiSettings } from "./incoming-payments";

const PAYEE = "Dizodad";
const SAMPLE = "yourbusiness@bank";
/**
 * One "@" with at least one letter, digit, dot, underscore or hyphen on each side. "my.shop@bank"
 * passes; "my.shop@" and anything with a space inside don't. It checks the form only, not whether
 * the ID exists.
 */
const UPI_ID = /^[A-Za-z0-9._-]+@[A-Za-z0-9._-]+$/;

/** To whom the markets' buyers pay when they scan the platform's code. */
export function ManualUpiSettingsForm({ manualUpi }: { manualUpi?: ManualUpiSettings }) {
  // What is tapped before the settings are there would be written over by them.
  return manualUpi ? <PayeeForm stored={manualUpi} /> : <LoadingRows />;
}

function PayeeForm({ stored }: { stored: ManualUpiSettings }) {
  const cache = useQueryClient();
  const [isEnabled, setIsEnabled] = useState(Boolean(stored.enabled));
  const [vpa, setVpa] = useState(stored.vpa ?? "");
  // "||" replaces an empty stored name as well as a missing one, and the same default is used
  // again when the field is blank on saving.
  const [payee, setPayee] = useState(stored.merchant_name || PAYEE);
  const [note, setNote] = useState(stored.instructions ?? "");
  const [isSaving, setIsSaving] = useState(false);
  const typed = vpa.trim();
  const send = useFunctionForm({
    p_enabled: isEnabled,
    p_vpa: typed,
    p_merchant_name: payee.trim() || PAYEE,
    p_instructions: note.trim() || null,
  });

  async function save() {
    // The ID is checked only while the option is on, so it can be switched off with the field
    // blank or unfinished.
    if (isEnabled && !UPI_ID.test(typed)) {
      showToast(`Please enter a valid UPI ID (e.g. ${SAMPLE})`, "err");
      return;
    }
    setIsSaving(true);
    const { error } = await send((changes) =>
      supabase.rpc("platform_save_manual_upi_settings", changes),
    );
    if (error) showToast(describeRpcError(error), "err");
    else {
      showToast(
        isEnabled ? `Manual UPI enabled (${typed.toLowerCase()})` : "Manual UPI settings saved",
      );
      // The payments answer carries these settings too, hence two caches to refresh. Both are
      // awaited before the button is released, so it stays disabled until the refresh is done.
      await cache.invalidateQueries({ queryKey: ["platform_incoming_payments"] });
      await cache.invalidateQueries({ queryKey: ["marketplace_settings"] });
    }
    setIsSaving(false);
  }

  return (
    <form className="grid min-w-0 gap-4" onSubmit={submits(save)}>
      <div className="flex items-center justify-between gap-3">
        <h3 className="font-semibold">Additional Option: Manual UPI ID</h3>
        <Switch checked={isEnabled} onChange={setIsEnabled} label="Enable Manual UPI Option" />
      </div>
      <div className="grid gap-4 lg:grid-cols-3">
        <Field
          label="Your UPI ID (VPA) *"
          placeholder={SAMPLE}
          autoCapitalize="none"
          autoComplete="off"
          spellCheck={false}
          value={vpa}
          onChange={({ target }) => setVpa(target.value)}
        />
        <Field
          label="Payee / Merchant Name"
          placeholder={PAYEE}
          value={payee}
          onChange={({ target }) => setPayee(target.value)}
        />
        <Field
          label="Optional Note Shown Under QR Code"
          placeholder="Scan with any UPI app, then enter the 12-digit UTR"
          value={note}
          onChange={({ target }) => setNote(target.value)}
        />
      </div>
      <button type="submit" className="btn btn-primary justify-self-start" disabled={isSaving}>
        {isSaving ? "Saving…" : "Save Manual UPI Option"}
      </button>
    </form>
  );
}
