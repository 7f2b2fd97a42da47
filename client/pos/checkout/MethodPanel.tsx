/*
 * Explains to the cashier how a payment of the chosen method will go, and draws the tabs for
 * choosing one. MethodPanel works out the gateways and the payee from the restaurant's settings,
 * then returns the first panel that fits. Nothing is charged here: the texts point to the Charge
 * button or to a reference field elsewhere. The chosen method and the choice between online card
 * and counter machine belong to the parent, which learns of clicks through callbacks.
 */
import type { ReactNode } from "react";
import type { Restaurant } from "../../core/session/app-context";
import { useQrImage } from "../../core/ui/qr-image";
import { GATEWAYS } from "./live-collection";
import { collectingGateways, type Tender, type TenderMethod, upiLink, upiPayee } from "./tender";

type Props = {
  method: TenderMethod;
  restaurant: Restaurant;
  isDemo: boolean;
  orderNo: number;
  /**
   * The amount named in the texts and written into the UPI link, so both agree.
   */
  charge: number;
  money: (amount: number) => string;
  /** Whether the card is taken on the gateway's page or by the machine on the counter. */
  isCardOnline: boolean;
  onCardOnline: (isOnline: boolean) => void;
};

/** How a payment of the chosen method goes. Cash needs no words. */
export function MethodPanel(props: Props) {
  const { method, restaurant, isDemo, orderNo, charge, money, isCardOnline, onCardOnline } = props;
  const { upiGateway, cardGateway } = collectingGateways(restaurant.settings);
  const payee = upiPayee(restaurant, isDemo);
  // A demo counts as having no UPI gateway even if one is configured, and so gets the direct bank
  // panel.
  const hasGateway = upiGateway !== null && !isDemo;
  // A link exists only for UPI paid straight to a configured address. With a gateway the code is
  // created after "Charge", so a preview here would show the wrong payee.
  const link =
    method === "upi" && payee.address && !hasGateway ? upiLink(payee, charge, orderNo) : "";
  // Called for every method, ahead of the returns below, because React hooks may not be skipped
  // between renders. The image may still be missing while the link is there, hence the separate
  // test in the markup.
  const image = useQrImage(link, { width: 160, margin: 1 });

  if (method === "upi" && hasGateway) {
    const name = GATEWAYS[upiGateway];
    return (
      <Panel title={`${name} Dynamic UPI QR (Live API)`} chip={`${name?.toUpperCase()} API`}>
        <p className="font-semibold">
          Click “Charge {money(charge)}” to Generate Live {name} QR
        </p>
        <p className="text-muted">The bill settles automatically as soon as the guest has paid.</p>
      </Panel>
    );
  }
  // Reached only without a usable gateway. If no address is configured either, the title says so
  // and the body stays empty.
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
  // Demo mode plays no part here: a configured card gateway brings up the choice in a demo too.
  if (method === "card" && cardGateway) {
    // The lookup can come back undefined, so the upper-casing is guarded.
    const name = GATEWAYS[cardGateway]?.toUpperCase();
    return (
      <Panel title="💳 Card">
        <div className="grid grid-cols-2 gap-2">
          {[true, false].map((isOnline) => (
            <button
              key={String(isOnline)}
              type="button"
              aria-pressed={isCardOnline === isOnline}
              className={`btn h-auto whitespace-normal ${isCardOnline === isOnline ? "btn-primary" : ""}`}
              onClick={() => onCardOnline(isOnline)}
            >
              {isOnline ? `🌐 ${name} Live Gateway` : "📟 Physical EDC Slip"}
            </button>
          ))}
        </div>
        <p className="text-muted">
          {isCardOnline
            ? `Clicking Charge ${money(charge)} creates a live ${name} card checkout session and settles automatically once the bank authorizes the card.`
            : "Process the card on your physical counter EDC machine first, then enter the printed Approval Code / RRN below."}
        </p>
      </Panel>
    );
  }
  // Without a card gateway there is nothing to choose, and the counter machine is the only way
  // described.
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
  // Cash ends here, as does any method that has no panel above.
  return null;
}

type PanelProps = { title: string; chip?: string; children: ReactNode };

/**
 * The common frame of all the panels. Titles may break anywhere, as a bank address can be one long
 * word without spaces.
 */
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

/**
 * The parent decides which methods are offered and which is chosen; the tabs keep no state.
 */
type TabsProps = {
  offered: readonly Tender[];
  chosen: TenderMethod;
  onChoose: (method: TenderMethod) => void;
};

/**
 * The tabs share the width equally, however many are offered. The chosen one is marked by
 * aria-pressed as well as by colour, so that screen readers learn of it too.
 */
export const MethodTabs = ({ offered, chosen, onChoose }: TabsProps) => (
  // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend
  <div role="group" aria-label="Payment method" className="grid auto-cols-fr grid-flow-col gap-2">
    {offered.map(({ id, label, icon }) => (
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
