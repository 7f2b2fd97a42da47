import type { ReactNode } from "react";
import type { Restaurant } from "../../core/session/app-context";
import { useQrImage } from "../../core/ui/qr-image";
import { TENDER_METHODS, type TenderMethod, upiLink, upiPayee } from "./tender";

type Props = {
  method: TenderMethod;
  restaurant: Restaurant;
  isDemo: boolean;
  orderNo: number;
  charge: number;
  money: (amount: number) => string;
};

/** How a payment of the chosen method goes. Cash needs no words. */
export function MethodPanel({ method, restaurant, isDemo, orderNo, charge, money }: Props) {
  const payee = upiPayee(restaurant, isDemo);
  const link = method === "upi" && payee.address ? upiLink(payee, charge, orderNo) : "";
  const image = useQrImage(link, { width: 160, margin: 1 });

  if (method === "upi") {
    return (
      <Panel
        title={`📱 Direct Bank VPA: ${payee.address || "Not configured"}`}
        chip="DIRECT BANK UPI"
      >
        {link && (
          <div className="flex items-center gap-3">
            {image && (
              <img src={image} alt="UPI Payment QR" className="size-28 rounded-lg bg-white" />
            )}
            <div>
              <p className="font-semibold">Click “Charge {money(charge)}” to Open Live QR Modal</p>
              <p className="text-muted">
                Opens customer QR with live status check. Manual UTR crosscheck is restricted to
                Managers.
              </p>
            </div>
          </div>
        )}
      </Panel>
    );
  }
  if (method === "card") {
    return (
      <Panel title="📟 Counter Card Machine (EDC Slip Verification)">
        Dip or tap the customer's card on your bank EDC terminal, then enter the printed Approval
        Code / RRN below ({isDemo ? "optional in Demo" : "required in Live"}).
      </Panel>
    );
  }
  if (method === "magicpin") {
    return (
      <Panel title="🪄 Magicpin In-Store Pay" chip="MAGICPIN">
        Ask customer to open Magicpin app &gt; Tap Magicpin Pay or scan outlet QR. Enter customer
        transaction reference ID / OTP below.
      </Panel>
    );
  }
  return null;
}

type PanelProps = { title: string; chip?: string; children: ReactNode };

function Panel({ title, chip, children }: PanelProps) {
  return (
    <section className="flex flex-col gap-2 rounded-xl border border-line p-3 text-sm">
      <h3 className="flex flex-wrap items-center justify-between gap-2 break-all font-bold">
        {title} {chip && <span className="chip tone-info">{chip}</span>}
      </h3>
      {children}
    </section>
  );
}

type TabsProps = { chosen: TenderMethod; onChoose: (method: TenderMethod) => void };

export const MethodTabs = ({ chosen, onChoose }: TabsProps) => (
  // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend
  <div role="group" aria-label="Payment method" className="grid grid-cols-4 gap-2">
    {TENDER_METHODS.map(({ id, label, icon }) => (
      <button
        key={id}
        type="button"
        className={`btn h-auto flex-col gap-0 px-1 py-2 ${id === chosen ? "btn-primary" : ""}`}
        aria-pressed={id === chosen}
        onClick={() => onChoose(id)}
      >
        <span className="text-2xl" aria-hidden="true">
          {icon}
        </span>
        {label}
      </button>
    ))}
  </div>
);
