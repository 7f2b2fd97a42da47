/*
 * Lists the suppliers as expandable rows or as cards and opens the form for adding or editing one.
 * A single state value decides whether that form is closed, empty or filled. Both layouts share
 * the small components for the contact line and for the call and WhatsApp links, while the folded
 * details appear only in the list. Once the form reports success, it is closed and the stock data
 * refreshed.
 */
import { useState } from "react";
import { whatsappChatLink } from "../../core/guests/contact";
import { useRestaurant } from "../../core/session/app-context";
import { EmptyState } from "../../core/ui/EmptyState";
import { ErrorState } from "../../core/ui/ErrorState";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { Modal } from "../../core/ui/Modal";
import { useRowExpansion } from "../../core/ui/row-expansion";
import type { ViewMode } from "../../core/ui/view-mode";
import { useRefreshStock, useStockData } from "./queries";
import { SupplierForm } from "./SupplierForm";
import type { Supplier } from "./stock";

export function SuppliersTab({ viewMode }: { viewMode: ViewMode }) {
  const { id: restaurantId } = useRestaurant();
  const { suppliers } = useStockData();
  const refresh = useRefreshStock();
  const [edited, setEdited] = useState<Supplier | "new" | null>(null);
  const rows = useRowExpansion();

  // Both checks have to come before the markup, which reads suppliers.data without a fallback.
  // Past them the query has succeeded, so data is there, though possibly empty.
  if (suppliers.error) {
    return <ErrorState error={suppliers.error} onRetry={() => suppliers.refetch()} />;
  }
  if (suppliers.isPending) return <LoadingRows />;
  // Shown in one place at a time: in the header once there are suppliers, in the empty state
  // before that.
  const addButton = (
    <button type="button" className="btn btn-primary" onClick={() => setEdited("new")}>
      ＋ Add supplier
    </button>
  );
  return (
    <div className="flex flex-col gap-3">
      <header className="flex items-center justify-between gap-3">
        <h2 className="kv-section-title">Suppliers</h2>
        {suppliers.data.length > 0 && addButton}
      </header>
      {suppliers.data.length === 0 && (
        <EmptyState
          icon="🚚"
          title="No suppliers yet"
          hint="Add who you buy from. Then link stock items to them and reordering becomes one tap."
          action={addButton}
        />
      )}
      {viewMode === "list" ? (
        <div className="kv-list">
          {suppliers.data.map((supplier) => (
            <ExpandableListRow
              key={supplier.id}
              open={rows.isExpanded(supplier.id)}
              onToggle={() => rows.toggleRow(supplier.id)}
              toggleLabel={`Toggle details for ${supplier.name}`}
              summary={
                <>
                  <span className="block font-bold">{supplier.name}</span>
                  <span className="block text-muted text-sm">
                    <Contact supplier={supplier} whenEmpty="No contact details added yet" />
                  </span>
                </>
              }
              actions={
                <>
                  <ContactLinks supplier={supplier} />
                  <button type="button" className="btn btn-sm" onClick={() => setEdited(supplier)}>
                    Edit
                  </button>
                </>
              }
            >
              <SupplierDetails supplier={supplier} />
            </ExpandableListRow>
          ))}
        </div>
      ) : (
        <div className="grid grid-cols-[repeat(auto-fill,minmax(15rem,1fr))] gap-3">
          {suppliers.data.map((supplier) => (
            <div key={supplier.id} className="card flex items-center gap-2 p-3">
              <button
                type="button"
                className="min-w-0 flex-1 text-start"
                onClick={() => setEdited(supplier)}
              >
                <span className="block font-bold">{supplier.name}</span>
                <span className="block text-muted text-sm">
                  <Contact supplier={supplier} withTerms whenEmpty="tap to add details" />
                </span>
              </button>
              <ContactLinks supplier={supplier} />
            </div>
          ))}
        </div>
      )}
      {edited && (
        <Modal
          open
          onClose={() => setEdited(null)}
          title={edited === "new" ? "Add supplier" : "Edit supplier"}
        >
          <SupplierForm
            initial={edited === "new" ? undefined : edited}
            restaurantId={restaurantId}
            onDone={() => {
              // Runs after a successful save or removal; closing the dialog by hand skips the
              // refresh.
              setEdited(null);
              refresh();
            }}
          />
        </Modal>
      )}
    </div>
  );
}

/**
 * withTerms is set by the cards alone, because the list shows the payment terms in
 * SupplierDetails.
 */
type ContactProps = { supplier: Supplier; withTerms?: boolean; whenEmpty: string };

/**
 * Joins whatever contact data there is with dots. Each part checks whether something precedes it,
 * so no dot leads the line: a supplier with only the delivery days "Mon, Thu" reads "delivers Mon,
 * Thu", and with the phone 123 as well it reads "123 · delivers Mon, Thu".
 */
function Contact({ supplier, withTerms, whenEmpty }: ContactProps) {
  const { contact_name, phone, delivery_days, payment_terms } = supplier;
  const person = [contact_name, phone].filter(Boolean).join(" · ");
  // Falsy without withTerms, so in the list a supplier whose sole detail is its payment terms gets
  // the whenEmpty text.
  const terms = withTerms && payment_terms;
  if (!person && !delivery_days && !terms) return whenEmpty;
  return (
    <>
      {person && <span translate="no">{person}</span>}
      {delivery_days && (
        <span>
          {person && " · "}delivers {delivery_days}
        </span>
      )}
      {terms && (
        <span>
          {(person || delivery_days) && " · "}
          {terms}
        </span>
      )}
    </>
  );
}

/**
 * Renders nothing without a phone number, as both links are built from it. The hook stays above
 * the early return so that it runs on every render.
 */
function ContactLinks({ supplier: { name, phone } }: { supplier: Supplier }) {
  const restaurant = useRestaurant();
  if (!phone) return null;
  return (
    <>
      <a className="btn btn-sm" aria-label={`Call ${name}`} href={`tel:${phone}`}>
        📞
      </a>
      <a
        className="btn btn-sm"
        aria-label={`WhatsApp ${name}`}
        href={whatsappChatLink(phone, "", restaurant)}
        target="_blank"
        rel="noreferrer"
      >
        💬
      </a>
    </>
  );
}

/**
 * Shows what the list row's summary leaves out. Contact person, phone and delivery days are
 * already up there, so a supplier with just those gets the prompt to add more.
 */
function SupplierDetails({ supplier: { email, payment_terms, notes } }: { supplier: Supplier }) {
  if (!email && !payment_terms && !notes) {
    return <p className="text-muted text-sm">Tap Edit to add email, payment terms, or notes.</p>;
  }
  return (
    <div className="flex flex-wrap gap-2">
      {email && <span className="chip font-mono">{email}</span>}
      {payment_terms && <span className="chip">Terms: {payment_terms}</span>}
      {notes && (
        <span translate="no" className="chip h-auto whitespace-normal">
          {notes}
        </span>
      )}
    </div>
  );
}
