/*
 * Holds what the checkout shows and asks for with each way to pay. A table keyed by way gives an
 * optional slip reference and an optional panel, and is merged with the shared data of the ways
 * into one list that callers filter and search by id. The reference check turns typed text into a
 * message, or into an empty string when nothing is wrong. The card and UPI panels choose their
 * wording by whether the way's collector is a known gateway, and the choices made in a panel go
 * back up through its props.
 */
import type { ComponentType, ReactNode } from "react";
import { upiLink } from "../../core/payments/upi-link";
import { GATEWAYS, PAYMENT_WAYS, type PaymentWay } from "../../core/payments/ways";
import { keysOf } from "../../core/plain-object";
import { useQrImage } from "../../core/ui/qr-image";
import type { WayToPay } from "./queries";

type PanelProps = {
  /** The server's word on this way; unknown for the first moment. */
  way: WayToPay | undefined;
  isDemo: boolean;
  orderNo: number;
  charge: number;
  money: (amount: number) => string;
  /** Whether the card is taken on the gateway's page or by the machine on the counter. */
  isCardOnline: boolean;
  /**
   * Reports the choice upward; useCheckout holds it, because it also decides which path a charge
   * takes.
   */
  onCardOnline: (isOnline: boolean) => void;
};

/**
 * Describes a way to pay, unlike the type of the same name in queries.ts, which is one payment on
 * its way to the server.
 */
export type Tender = {
  id: PaymentWay;
  label: string;
  icon: string;
  /** What a payment that was taken outside this system needs, to be found again: a code from its slip. */
  reference?: { hint: string; hintInDemo: string; missing: string };
  /** How such a payment goes. Cash needs no words. */
  Panel?: ComponentType<PanelProps>;
};

/** All that the checkout knows of the single ways to pay. */
const TENDERS: Record<PaymentWay, Pick<Tender, "reference" | "Panel">> = {
  cash: {},
  card: {
    reference: {
      hint: "EDC Slip Approval Code / RRN (required) *",
      hintInDemo: "Card approval code (optional in Demo)",
      missing:
        "Live Counter Card payment requires the 4+ character Approval Code / RRN from your physical card machine slip.",
    },
    Panel: CardPanel,
  },
  upi: { Panel: UpiPanel },
  magicpin: {
    reference: {
      hint: "Magicpin Txn ID / Approval Ref *",
      hintInDemo: "Magicpin Txn ID / Approval Ref *",
      missing:
        "Enter the customer Magicpin Transaction ID / Approval Ref before completing payment.",
    },
    Panel: MagicpinPanel,
  },
};
/**
 * TENDERS is a Record over PaymentWay, so a new way doesn't compile until it has an entry there.
 * It is spread last, so its fields win over any of the same name in PAYMENT_WAYS.
 */
export const TENDER_METHODS: readonly Tender[] = keysOf(TENDERS).map((id) => ({
  id,
  ...PAYMENT_WAYS[id],
  ...TENDERS[id],
}));

/** What is wrong with the typed reference, if anything. */
export function referenceProblem({ reference }: Tender, typed: string, isDemo: boolean): string {
  // Spaces around the code don't count: " 123 " has three characters and is refused, while "1234"
  // passes. Cash and UPI have no reference, so they come out as "" whatever was typed.
  if (!reference || isDemo || typed.trim().length >= 4) return "";
  return reference.missing;
}

function CardPanel({ way, isDemo, charge, money, isCardOnline, onCardOnline }: PanelProps) {
  // Undefined both while the server's word is still awaited and when GATEWAYS doesn't list the
  // collector; either way the counter machine is described. useCheckout makes the same lookup
  // before it treats a card as online, so a leftover isCardOnline has no effect without a gateway.
  const gateway = way && GATEWAYS[way.collector]?.toUpperCase();
  if (!gateway) {
    return (
      <Panel title="📟 Counter Card Machine (EDC Slip Verification)">
        Dip or tap the customer's card on your bank EDC terminal, then enter the printed Approval
        Code / RRN below ({isDemo ? "optional in Demo" : "required in Live"}).
      </Panel>
    );
  }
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
            {isOnline ? `🌐 ${gateway} Live Gateway` : "📟 Physical EDC Slip"}
          </button>
        ))}
      </div>
      <p className="text-muted">
        {isCardOnline
          ? `Clicking Charge ${money(charge)} creates a live ${gateway} card checkout session and settles automatically once the bank authorizes the card.`
          : "Process the card on your physical counter EDC machine first, then enter the printed Approval Code / RRN below."}
      </p>
    </Panel>
  );
}

function UpiPanel({ way, orderNo, charge, money }: PanelProps) {
  const gateway = way && GATEWAYS[way.collector];
  // Falsy when a gateway collects, when something has still to be set up, or before the way is
  // known. Each of these keeps the QR block below from showing.
  const address = gateway || way?.missing ? "" : way?.upi_vpa;
  const pn = way?.upi_merchant_name ?? "";
  // A hook has to run on every render, so it stands before the gateway's early return and gets an
  // empty text where there is no address to encode.
  const image = useQrImage(
    address ? upiLink({ pa: address, pn, am: charge, cu: "INR", tn: `Bill ${orderNo}` }) : "",
    { width: 160, margin: 1 },
  );
  if (gateway) {
    return (
      <Panel title={`${gateway} Dynamic UPI QR (Live API)`} chip={`${gateway.toUpperCase()} API`}>
        <p className="font-semibold">
          Click “Charge {money(charge)}” to Generate Live {gateway} QR
        </p>
        <p className="text-muted">The bill settles automatically as soon as the guest has paid.</p>
      </Panel>
    );
  }
  // The title tells a way that is still loading ("…") from one that has no address ("Not
  // configured").
  return (
    <Panel
      title={`📱 Direct Bank VPA: ${way?.upi_vpa || (way ? "Not configured" : "…")}`}
      chip="DIRECT BANK UPI"
    >
      {address && (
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

function MagicpinPanel() {
  return (
    <Panel title="🪄 Magicpin In-Store Pay" chip="MAGICPIN">
      Ask customer to open Magicpin app &gt; Tap Magicpin Pay or scan outlet QR. Enter customer
      transaction reference ID / OTP below.
    </Panel>
  );
}

/**
 * As a const this exists only once the module has run to here, which is enough because the panels
 * read it while rendering. TENDERS names those panels at load time and so relies on their being
 * hoisted function declarations.
 */
const Panel = ({
  title,
  chip,
  children,
}: {
  title: string;
  chip?: string;
  children: ReactNode;
}) => (
  <section className="flex flex-col gap-2 rounded-xl border border-line p-3 text-sm">
    <h3 className="flex flex-wrap items-center justify-between gap-2 break-all font-bold">
      {title} {chip && <span className="chip tone-info">{chip}</span>}
    </h3>
    {children}
  </section>
);
