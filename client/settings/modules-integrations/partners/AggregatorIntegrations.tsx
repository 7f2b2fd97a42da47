/*
 * Lays out the settings page for outside order and booking channels and hands one shared state to
 * its parts. usePartners is called once here and its result goes down to the studio, the cards and
 * the log, so an edit in a card and the count in the unsaved-changes bar come from the same
 * source. isDemo decides whether the simulation studio or the live panel stands above the cards.
 * PARTNERS sets the order of the cards, with the hub's own body for "urbanpiper" and the common
 * body for the others.
 */
import type { ReactNode } from "react";
import { UnsavedChangesBar } from "../../../core/forms/UnsavedChangesBar";
import type { AreaProps } from "../../areas/area";
import { SettingSwitch } from "../../kit/SettingSwitch";
import { AggregatorSimulationStudio } from "./AggregatorSimulationStudio";
import { DirectPartnerBody } from "./DirectPartnerBody";
import { PartnerLogCard } from "./PartnerLogCard";
import { PARTNERS, type Partner } from "./partner-form";
import { HEADS } from "./partner-texts";
import { ResultLinks } from "./ResultLinks";
import { UrbanPiperBody } from "./UrbanPiperBody";
import { type PartnersState, usePartners } from "./use-partners";

/**
 * onUpdated is handed to usePartners as onSaved, so the parent hears of saves through the hook and
 * not from a button here.
 */
type Props = Pick<AreaProps, "restaurant"> & { onUpdated: () => void };

/** Through whom orders and table bookings come from outside. */
export function AggregatorIntegrations({ restaurant, onUpdated }: Props) {
  // Call this only once for the page. A second call in a card would be a separate hook instance,
  // whose state the save button and the bar here don't read.
  const partners = usePartners({ restaurant, onSaved: onUpdated });
  // The header button and the bar share save. React passes the click event to a handler given
  // directly, so an optional parameter added to save would receive that event from the header
  // button.
  const { isDemo, busy, save, dirtyCount, savedAt } = partners;
  // busy can name several running tasks, so the save is looked up by its own name. A menu push,
  // listed as "menu", leaves the save button enabled.
  const isSaving = busy.includes("save");

  return (
    <div className="grid min-w-0 grid-cols-1 gap-5">
      <header className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-72">
          <h4 className="font-bold">🛵 Online Delivery Aggregators & Table Bookings</h4>
          <p className="text-muted text-sm">
            Connect live Swiggy, Zomato, Magicpin & Uber Eats orders, rider tracking, menu sync, and
            table reservations (Dineout / Zomato Dining).
          </p>
        </div>
        <button type="button" className="btn btn-primary" disabled={isSaving} onClick={save}>
          {isSaving ? "Verifying & Saving…" : "💾 Save Integrations"}
        </button>
      </header>
      {isDemo ? <AggregatorSimulationStudio partners={partners} /> : <LiveModePanel />}
      {PARTNERS.map((partner) => (
        <PartnerCard key={partner} partners={partners} partner={partner}>
          {partner === "urbanpiper" ? (
            <UrbanPiperBody partners={partners} />
          ) : (
            <DirectPartnerBody partners={partners} partner={partner} />
          )}
        </PartnerCard>
      ))}
      <PartnerLogCard log={partners.log} />
      <UnsavedChangesBar
        dirtyCount={dirtyCount}
        hasErrors={false}
        saving={isSaving}
        error={null}
        savedAt={savedAt}
        onSave={save}
        onCancel={partners.reset}
      />
    </div>
  );
}

/**
 * Takes the studio's place when isDemo is false, so a live restaurant gets no buttons that send
 * simulated orders. ResultLinks is in both panels, which keeps the way to the kitchen display and
 * POS the same in either mode.
 */
function LiveModePanel() {
  return (
    <section className="tone-success grid gap-3 rounded-2xl p-4 text-sm">
      <h4 className="flex items-center gap-2 font-bold">
        <span className="size-2.5 shrink-0 rounded-full bg-emerald-500 motion-safe:animate-pulse" />
        <span>Live Aggregator Webhook & Partner API Mode Active</span>
      </h4>
      <p>
        All credentials are verified live against UrbanPiper / partner servers. Signed webhooks
        route real customer orders, rider telemetry, and table reservations directly into POS & KDS
        (synthetic simulators are disabled).
      </p>
      <ResultLinks />
    </section>
  );
}

/**
 * children is the partner's body. The caller creates that element in any case, but React mounts it
 * only while the card's switch is on.
 */
type CardProps = { partners: PartnersState; partner: Partner; children: ReactNode };

/** Switched off, a partner keeps what was entered for it. */
function PartnerCard({ partners, partner, children }: CardProps) {
  const { icon, title, chip, about } = HEADS[partner];
  // Read from the shared form, as are the body's fields. Switching off unmounts the body and loses
  // only state local to its components, while entries kept in partners are there again when it is
  // switched on.
  const isOn = partners.isOn(partner, "enabled");
  return (
    <article className="@container grid min-w-0 grid-cols-1 gap-4 border-line border-t pt-4 sm:rounded-2xl sm:border sm:p-4">
      <header className="flex items-start gap-3">
        <div className="min-w-0 flex-1">
          <div className="flex flex-wrap items-center gap-2">
            <h4 className="font-bold">
              {icon} <span>{title}</span>
            </h4>
            {chip && <span className="chip tone-info">{chip}</span>}
          </div>
          <p className="text-muted text-sm">{about}</p>
        </div>
        <div className="grid shrink-0 justify-items-center gap-1 text-sm">
          <SettingSwitch
            label={`${title}: ${isOn ? "Active" : "Disabled"}`}
            checked={isOn}
            onChange={(enabled) => partners.set(partner, "enabled", enabled)}
          />
          <span aria-hidden="true">{isOn ? "Active" : "Disabled"}</span>
        </div>
      </header>
      {isOn && children}
    </article>
  );
}
