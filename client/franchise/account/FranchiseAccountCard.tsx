/*
 * Shows one of three cards for a restaurant: a notice for an outlet, a way back for a head office,
 * or a way to become one for a standalone restaurant. The two changeable kinds share one set of
 * dialog state, one submit function and the small render helpers, with isHq choosing the
 * direction. begin() clears the dialog and opens it, the inputs fill the state, and change() sends
 * it to the server. After success the cached restaurant data is refreshed before the user is taken
 * to the start page of the new kind. After a failure the dialog stays open with its input, so the
 * user can try again.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { useNavigate } from "react-router";
import { type Restaurant, useApp } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { isFranchiseOutlet, isHeadOffice } from "../console/data";
import {
  convertToHeadOffice,
  revertToRestaurant,
  useOpenOrderCount,
  useOutletCount,
} from "./queries";

type Props = { restaurant: Restaurant; onConverted?: () => void };

/**
 * Suggests a brand code. A stored code wins, trimmed and in capitals; otherwise the first six
 * Latin letters or digits of the name are used. "Joe's Diner 24" becomes "JoesDiner24", then
 * "HQ-JOESDI". A name written wholly in another script leaves nothing after the filter and gives
 * "HQ-BRAND".
 */
const brandCodeOf = ({ franchise_code, name }: Restaurant) =>
  franchise_code?.trim().toUpperCase() ||
  `HQ-${
    name
      .replace(/[^a-z0-9]/gi, "")
      .slice(0, 6)
      .toUpperCase() || "BRAND"
  }`;
/**
 * Case and outer spaces are forgiven, inner spaces and punctuation are not. This guards against a
 * slip of the hand; the typed text itself also goes to the server with the request.
 */
const isSameName = (typed: string, name: string) =>
  typed.trim().toLowerCase() === name.trim().toLowerCase();

/** What kind of account a restaurant is, and the way to another kind. */
export function FranchiseAccountCard({ restaurant, onConverted }: Props) {
  const { hasRole, refreshRestaurants } = useApp();
  const cache = useQueryClient();
  const navigate = useNavigate();
  const isOutlet = isFranchiseOutlet(restaurant);
  // Being an outlet takes precedence, so a restaurant that passes both tests gets the outlet
  // notice and is never offered a revert.
  const isHq = !isOutlet && isHeadOffice(restaurant);
  // Decides whether the button that opens a dialog is drawn. On the standalone card a chip
  // explains its absence, on the head office card the button is simply left out.
  const mayManage = hasRole(["restaurant_admin", "franchise_admin"]);
  const [isOpen, setIsOpen] = useState(false);
  const [typed, setTyped] = useState("");
  const [isUnderstood, setIsUnderstood] = useState(false);
  // The suggestion is worked out once, on mount, through the lazy initializer. begin() leaves it
  // alone, so a code the user has edited survives cancelling and reopening the dialog.
  const [code, setCode] = useState(() => brandCodeOf(restaurant));
  const [isBusy, setIsBusy] = useState(false);
  const [problem, setProblem] = useState("");
  // Asked for when the conversion dialog opens, since the count matters nowhere else on the card.
  // On the way back to a restaurant it is not queried.
  const openOrders = useOpenOrderCount(restaurant.id, isOpen && !isHq);
  // Needed as soon as the head office card appears, because it locks the revert button before a
  // dialog is opened.
  const outlets = useOutletCount(restaurant.id, isHq);
  const { name } = restaurant;

  // Clears what an earlier attempt left behind, so the name must be typed and the box ticked
  // afresh each time the dialog opens.
  function begin() {
    setTyped("");
    setIsUnderstood(false);
    setProblem("");
    setIsOpen(true);
  }

  async function change() {
    // Repeats the readiness test of the confirm button. Converting needs the matching name and the
    // ticked box; reverting has no box and needs the name alone.
    if (!isSameName(typed, name) || (!isHq && !isUnderstood)) return;
    setIsBusy(true);
    setProblem("");
    try {
      // Both calls throw when the server refuses, so everything after them in this block runs on a
      // completed change.
      if (isHq) await revertToRestaurant(restaurant.id, typed);
      else await convertToHeadOffice(restaurant.id, typed, code);
      // Keys match by prefix, so one entry covers longer keys that start with it. Awaiting them
      // lets the queries in use refetch before the card closes and the page changes; otherwise the
      // next page could start from the old account kind.
      const keys = ["restaurants", "memberships", "franchise_console_v2"] as const;
      await Promise.all(keys.map((key) => cache.invalidateQueries({ queryKey: [key] })));
      refreshRestaurants();
      // isHq still holds the value from the render in which the button was clicked, even though
      // the refetch may have changed the restaurant by now. The message and the redirect below
      // therefore describe the direction that was asked for.
      showToast(
        isHq
          ? `Reverted "${name}" back to a standalone restaurant`
          : `Converted "${name}" to Corporate Franchise HQ`,
        "ok",
      );
      setIsOpen(false);
      // Runs before the redirect, while the page holding this card has not yet been left.
      onConverted?.();
      navigate(isHq ? "/today" : "/franchise?tab=health");
    } catch (failure) {
      // An error without a message falls back to a sentence that fits the direction.
      const text =
        (failure as Error).message ||
        (isHq ? "Could not revert Franchise HQ" : "Could not convert restaurant to Franchise HQ");
      // The text goes into the dialog as well as the toast, so it remains readable after the toast
      // has gone.
      setProblem(text);
      showToast(text, "err");
    } finally {
      // Runs on both outcomes. Without it a failed attempt would leave the buttons disabled and
      // the dialog impossible to close.
      setIsBusy(false);
    }
  }

  // This return must stay below the hooks: React needs the same hooks in the same order on each
  // render, even if a restaurant turns into an outlet meanwhile.
  if (isOutlet) {
    return (
      <section className="card grid gap-2 p-4">
        <h2 className="font-bold text-lg">{`Franchise Outlet Account (${name})`}</h2>
        <p>
          {`Linked to your parent Franchise HQ (${restaurant.franchise_code || "Outlet"}). Child outlets cannot be converted into a separate Franchise HQ.`}
        </p>
      </section>
    );
  }

  // Called as a function and not used as a component. A component defined inside the render would
  // be a new type each time, so React would remount the input and the focus would be lost after
  // each keystroke.
  const confirmName = (label: string, hint?: string) => (
    <label className="label">
      {label}
      <input
        className="input"
        placeholder={name}
        autoComplete="off"
        value={typed}
        onChange={(event) => setTyped(event.target.value)}
      />
      {hint && <span className="font-normal text-muted text-sm">{hint}</span>}
    </label>
  );
  // Yields nothing to show while there is no problem. Both dialogs place the same element, and
  // since their cards exclude each other it appears once.
  const alert = problem && (
    <p role="alert" className="rounded-xl p-3 tone-danger">
      {problem}
    </p>
  );
  // Cancel and confirm are both locked while a request runs, so it cannot be sent twice from here.
  // isReady carries the direction's own condition: the name alone for a revert, the name and the
  // ticked box for a conversion.
  const footer = (label: string, busyLabel: string, tone: string, isReady: boolean) => (
    <>
      <button type="button" className="btn" disabled={isBusy} onClick={() => setIsOpen(false)}>
        Cancel
      </button>
      <button
        type="button"
        className={`btn ${tone}`}
        disabled={isBusy || !isReady}
        onClick={change}
      >
        {isBusy ? busyLabel : label}
      </button>
    </>
  );
  // While the server is at it, the dialog stays.
  const close = () => !isBusy && setIsOpen(false);

  if (isHq) {
    // One count drives the sentence, the lock and the tooltip. With 3 outlets the button is
    // disabled and its title asks to unlink 3 of them; with 0 it opens the dialog.
    return (
      <section className="card grid gap-3 p-4">
        <h2 className="flex flex-wrap items-center gap-2 font-bold text-lg">
          {`Corporate Franchise HQ (${name})`}
          <span className="badge" translate="no">
            {restaurant.franchise_code || "HQ"}
          </span>
        </h2>
        <p>
          This account operates as a chain headquarters governing child outlets, master menus,
          commissary BOMs, SOPs and royalties.
        </p>
        <p className="rounded-xl bg-sunk p-3 text-sm">
          <b>Recovery rule:</b>{" "}
          <span>
            {outlets > 0
              ? `${outlets} franchise outlet(s) are currently linked under this HQ. Reverting to a standalone restaurant is locked while child outlets exist.`
              : "Zero child outlets are linked right now — you may safely revert this account back to a standalone restaurant if converted by mistake."}
          </span>
        </p>
        {mayManage && (
          <button
            type="button"
            className="btn justify-self-start"
            disabled={outlets > 0}
            title={
              outlets > 0
                ? `Unlink ${outlets} child outlet(s) before reverting to standalone`
                : "Revert back to standalone restaurant"
            }
            onClick={begin}
          >
            Revert to standalone…
          </button>
        )}
        <Modal
          open={isOpen}
          onClose={close}
          title="Revert Franchise HQ to Standalone Restaurant"
          footer={footer(
            "Confirm revert to standalone",
            "Reverting…",
            "btn-danger",
            isSameName(typed, name),
          )}
        >
          <div className="grid gap-3">
            <p>
              {`Reverting restores store-floor navigation (Tables, POS Orders, Kitchen, Cash) on ${name} and records an audit entry in Settings → Change history.`}
            </p>
            {confirmName(`Type “${name}” to confirm`)}
            {alert}
          </div>
        </Modal>
      </section>
    );
  }

  // Open orders raise a warning in this dialog but do not block it: the confirm button looks at
  // the name and the tick box alone. The brand code may also be left blank, in which case
  // convertToHeadOffice sends null. Typing turns it into capitals, matching the form brandCodeOf
  // suggests.
  return (
    <section className="card grid gap-4 p-4">
      <h2 className="flex flex-wrap items-center gap-2 font-bold text-lg">
        Convert to Corporate Franchise HQ <span className="chip">Standalone restaurant</span>
      </h2>
      <p>
        {`${name} is an independent single-venue restaurant. If you are expanding into a brand with several company-owned (COCO) and franchisee-owned (FOFO) stores, this account can become its head office.`}
      </p>
      <div className="grid gap-3 sm:grid-cols-2">
        <div className="tone-warning grid content-start gap-1 rounded-xl p-3">
          <h3 className="font-semibold">What moves off this account</h3>
          <p className="text-sm">
            The daily store-floor screens (tables, POS orders, kitchen display, cash drawer, valet)
            are hidden on the head office. Live dining and billing happen inside the child outlet
            accounts linked under it.
          </p>
        </div>
        <div className="tone-info grid content-start gap-1 rounded-xl p-3">
          <h3 className="font-semibold">What is unlocked for your chain</h3>
          <p className="text-sm">
            Business Health and Outlets: chain figures, policy rules, override approvals. Menu,
            Supplies, Standards and Finance: master menu sync, commissary bills of materials, SOPs,
            the academy, royalty billing.
          </p>
        </div>
      </div>
      <div className="flex flex-wrap items-center gap-3 rounded-xl bg-sunk p-3 text-sm">
        <p className="min-w-0 flex-1 basis-72">
          <b>Recovery guarantee:</b>{" "}
          <span>
            The conversion is recorded in Settings → Change history and can be reverted to a
            standalone restaurant while 0 child outlets are linked.
          </span>
        </p>
        {mayManage ? (
          <button type="button" className="btn btn-primary" onClick={begin}>
            Review &amp; convert to Franchise HQ…
          </button>
        ) : (
          <span className="chip">Only the restaurant owner/admin can convert</span>
        )}
      </div>
      <Modal
        open={isOpen}
        onClose={close}
        title="Confirm conversion to Corporate Franchise HQ"
        wide
        footer={footer(
          "Convert to Corporate Franchise HQ",
          "Converting account…",
          "btn-primary",
          isSameName(typed, name) && isUnderstood,
        )}
      >
        <div className="grid gap-4">
          {openOrders > 0 && (
            <p role="alert" className="tone-warning rounded-xl p-3">
              <b>{`Heads up — ${openOrders} unpaid open order(s) exist on this venue right now.`}</b>{" "}
              <span>
                Settle or close active floor orders before converting so your daily till stays
                clean.
              </span>
            </p>
          )}
          <div>
            <h3 className="font-semibold">Please review before confirming:</h3>
            <ol className="ms-5 grid list-decimal gap-1">
              <li>{`${name} becomes a Corporate Franchise HQ Console.`}</li>
              <li>
                Store-floor navigation (Tables, POS, Kitchen, Cash, Valet) is replaced by HQ
                sections (Business Health, Outlets, Menu &amp; Products, Supplies, Training &amp;
                Standards, Finance, Growth).
              </li>
              <li>Your owner membership upgrades to Franchise Company Admin.</li>
              <li>
                How to undo: while 0 outlets are linked, open HQ Settings → Account &amp; franchise
                conversion and click “Revert to standalone”.
              </li>
            </ol>
          </div>
          <label className="label">
            Corporate Brand Code
            <input
              className="input font-mono uppercase"
              maxLength={24}
              placeholder="HQ-BRAND"
              value={code}
              onChange={(event) => setCode(event.target.value.toUpperCase())}
            />
            <span className="font-normal text-muted text-sm">
              Shown on HQ badges, bulletins and outlet contracts.
            </span>
          </label>
          {confirmName(
            `Type ${name} to confirm conversion`,
            "Exact restaurant name required by server security check.",
          )}
          <label className="flex items-start gap-2">
            <input
              type="checkbox"
              className="checkbox checkbox-primary"
              checked={isUnderstood}
              onChange={(event) => setIsUnderstood(event.target.checked)}
            />
            I understand that floor POS, Tables and Kitchen screens will move to child outlets and
            this account will operate as Corporate Franchise HQ.
          </label>
          {alert}
        </div>
      </Modal>
    </section>
  );
}
