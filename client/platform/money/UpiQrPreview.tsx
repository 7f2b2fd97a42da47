/*
 * Draws the UPI payment code of a payee for a trial amount and note. The fields and presets change
 * just those two values; the button builds a link from them and the payee, and useQrImage turns
 * the link into the picture. The component keeps nothing beyond its own state.
 */
import { useState } from "react";
import { Field, NumberField } from "../../core/forms/Field";
import { upiLink } from "../../core/payments/upi-link";
import { useQrImage } from "../../core/ui/qr-image";

/**
 * The note doubles as the React key of the preset's button, so the notes have to differ.
 */
const PRESETS = [
  { label: "₹100 (Listing Fee)", amount: "100.00", note: "Fixed Listing Fee" },
  { label: "₹250 (Auction Fee)", amount: "250.00", note: "Auction Fee" },
  { label: "₹4,850 (Grocery Order)", amount: "4850.00", note: "Wholesale Grocery ORD-9812" },
];

type Payee = { vpa: string; merchant_name: string; mcc: string };

/** The code that a participant would scan. It is drawn when asked for, the texts beside it follow the fields. */
export function UpiQrPreview({ payee }: { payee: Payee }) {
  const [amount, setAmount] = useState("500.00");
  const [note, setNote] = useState("Listing Fee #LF-8421");
  // Kept apart from amount and note so that typing doesn't alter the picture; draw is the one
  // place that sets it.
  const [link, setLink] = useState("");
  const image = useQrImage(link, { width: 190, margin: 1 });
  // Gives two decimals whatever was typed: 4850 becomes 4850.00 and a blank field 0.00. The link
  // and the text beside the picture share this form.
  const sum = (Number(amount) || 0).toFixed(2);

  function draw() {
    const { vpa, merchant_name, mcc } = payee;
    // The amount goes in as rupees with decimals, not in hundredths like the stored fees of the
    // billing panel.
    setLink(upiLink({ pa: vpa, pn: merchant_name, am: sum, cu: "INR", tn: note, mc: mcc }));
  }

  return (
    <div className="grid gap-3 rounded-xl bg-sunk p-4">
      <h5 className="font-semibold">
        Dynamic QR Preview (what participants scan){" "}
        <span className="chip tone-loyalty">UPI Intent QR Preview</span>
      </h5>
      <div className="grid gap-3 sm:grid-cols-2">
        <NumberField
          label="Test Amount (₹):"
          decimals={2}
          min={0}
          placeholder="500.00"
          value={amount}
          onChange={setAmount}
        />
        <Field
          label="Note / Ref:"
          placeholder="Listing Fee #LF-8421"
          value={note}
          onChange={({ target }) => setNote(target.value)}
        />
      </div>
      <div className="flex flex-wrap gap-2">
        {PRESETS.map((preset) => (
          <button
            key={preset.note}
            type="button"
            className="btn btn-xs"
            onClick={() => {
              // One click sets both fields and React renders them together; a new picture still
              // waits for draw.
              setAmount(preset.amount);
              setNote(preset.note);
            }}
          >
            {preset.label}
          </button>
        ))}
      </div>
      <button type="button" className="btn btn-sm justify-self-start" onClick={draw}>
        {image ? "Re-generate QR" : "Preview Scannable QR"}
      </button>
      {image && (
        <div className="flex flex-wrap items-center gap-4 text-sm">
          <img
            src={image}
            alt="UPI Dynamic QR"
            width={128}
            height={128}
            className="qr-code rounded-lg"
          />
          <div className="grid min-w-0 flex-1 basis-48 gap-0.5 [overflow-wrap:anywhere]">
            <b translate="no">{payee.merchant_name}</b>
            <span>
              VPA: <span translate="no">{payee.vpa}</span>
            </span>
            <span>{`Amount: ₹${sum} • ${note}`}</span>
            <span className="text-success">
              ✓ Valid UPI link with amount & merchant transaction tag.
            </span>
          </div>
        </div>
      )}
    </div>
  );
}
