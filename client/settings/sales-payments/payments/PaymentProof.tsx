/*
 * Sets whether a photo of a paid phone screen may be uploaded, and whether a vision model reads
 * it. The two switches depend on each other: the second is locked while the first is off, and the
 * key section appears only when both are on. The key can be a dedicated one, typed or stored, or
 * one that aiKeyOwner finds in the general AI settings. Changes go into the shared payment form.
 */
import { Field, SelectField } from "../../../core/forms/Field";
import { SwitchRow } from "../../kit/SwitchRow";
import { aiKeyOwner, storedSecret } from "./payment-form";
import type { PaymentFormState } from "./use-payment-form";

/**
 * The id is what the form keeps as vision_provider. keyForm is the last choice for the key field's
 * placeholder, after the stored key's hint and the note about an inherited key; an id missing from
 * this list leaves no placeholder at that point.
 */
const VISION_PROVIDERS = [
  { id: "gemini", label: "Google Gemini Flash (Recommended)", keyForm: "AIza…" },
  { id: "openai", label: "OpenAI GPT-4o-mini Vision", keyForm: "sk-…" },
  { id: "grok", label: "xAI Grok Vision", keyForm: "xai-…" },
  { id: "openrouter", label: "OpenRouter Vision", keyForm: "sk-or-…" },
];

/** Where no gateway tells of a payment, a picture of the guest's phone can. */
export function PaymentProof({ payments }: { payments: PaymentFormState }) {
  const { form, venue, set, setSecret } = payments;
  const { allow_screenshot_upload, auto_verify_screenshot, vision_provider } = form.upi;
  const stored = storedSecret(venue, "vision");
  // Trimming keeps a field of mere spaces from counting as a key. A dedicated key takes precedence
  // over the inherited one in the status chip.
  const hasKey = Boolean(form.secrets.vision.trim()) || stored.isStored;
  const owner = aiKeyOwner(venue);
  // Both flags are needed, so an auto_verify_screenshot left on without uploads still shows as
  // off. Switching uploads off also writes false to the second flag: with both on, false && true
  // gives false. Switching them on again doesn't bring it back; isOn && false stays false.
  const readsPhotos = allow_screenshot_upload && auto_verify_screenshot;

  return (
    <div className="card grid min-w-0 grid-cols-1 gap-4 p-4">
      <header>
        <h6 className="font-bold">📸 Manual UPI Payment Picture Upload & AI Vision Verification</h6>
        <p className="text-muted text-sm">
          Configure whether staff/guests can upload a photo of the paid UPI phone screen and whether
          Vision AI automatically verifies the Amount, Receiver & UTR.
        </p>
      </header>
      <SwitchRow
        title="1. Upload Picture After UPI Payment"
        note="Allows snapping or uploading a photo of the customer's paid phone screen to complete manual UPI transactions."
        checked={allow_screenshot_upload}
        onChange={(isOn) =>
          set("upi", {
            allow_screenshot_upload: isOn,
            auto_verify_screenshot: isOn && auto_verify_screenshot,
          })
        }
      />
      <fieldset disabled={!allow_screenshot_upload} className="disabled:opacity-50">
        <SwitchRow
          title="2. Auto-Verify Uploaded Picture (AI Vision)"
          note="Vision AI reads the paid screen of any UPI app, compares the paid amount, the receiver and the 12-digit UTR, blocks replayed screenshots and closes the bill by itself."
          checked={readsPhotos}
          onChange={(isOn) => set("upi", { auto_verify_screenshot: isOn })}
        />
      </fieldset>
      {readsPhotos && (
        <section className="grid gap-3 rounded-xl bg-sunk p-3">
          <div className="flex flex-wrap items-center gap-2">
            <h6 className="font-bold">🤖 Vision AI Engine for Screenshot Verification</h6>
            <span className={`chip ${hasKey || owner ? "tone-success" : "tone-warning"}`}>
              {hasKey
                ? `✓ Dedicated ${vision_provider.toUpperCase()} Key Set`
                : owner
                  ? `✓ Using ${owner.toUpperCase()} Key from AI Settings`
                  : "⚠️ Add Vision AI Key Below (or in Settings → AI)"}
            </span>
          </div>
          <div className="grid grid-cols-1 gap-4 md:grid-cols-2">
            <SelectField
              label="Vision Provider"
              className="content-start"
              value={vision_provider}
              onChange={({ target }) => set("upi", { vision_provider: target.value })}
              options={VISION_PROVIDERS}
            />
            <Field
              label={
                owner
                  ? "Vision API Key (Optional — leave blank to use AI Settings)"
                  : "Vision API Key *"
              }
              type="password"
              autoComplete="new-password"
              placeholder={
                stored.hint ||
                (owner && `Inherited from Settings → AI (${owner})`) ||
                VISION_PROVIDERS.find(({ id }) => id === vision_provider)?.keyForm
              }
              value={form.secrets.vision}
              onChange={({ target }) => setSecret("vision", target.value)}
            />
          </div>
        </section>
      )}
    </div>
  );
}
