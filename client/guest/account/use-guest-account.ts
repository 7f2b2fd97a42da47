import { useEffect, useEffectEvent, useState } from "react";
import type { TableState } from "../table/queries";
import { keepGuest, readKeptGuest } from "./kept-guest";
import {
  clearPoints,
  type GuestCustomer,
  isSignedOut,
  leaveTable,
  readSession,
  redeemPoints,
  sitDown,
} from "./queries";

export type AccountDialog = "join" | "login" | "reset" | "prove" | "account";
type Page = {
  /** Who has signed in at the table. */
  guests: TableState["table_customers"];
  refresh: () => void;
  showNotice: (text: string) => void;
  showError: (text: string | null) => void;
};

/** The guest who has signed in on this phone, and what he does with his points. */
export function useGuestAccount(table: string, { guests, refresh, showNotice, showError }: Page) {
  const [guest, setGuest] = useState(() => readKeptGuest(table));
  const [dialog, setDialog] = useState<AccountDialog | null>(null);
  // What was typed into a dialog stays when it is closed.
  const [hasDialogs, setHasDialogs] = useState(false);
  const [isBusy, setIsBusy] = useState(false);

  function openDialog(next: AccountDialog | null) {
    setDialog(next);
    if (next) setHasDialogs(true);
  }

  function remember(next: GuestCustomer | null) {
    setGuest(next);
    keepGuest(table, next);
  }

  /** What this phone may see of him by now: staff may have written another number for him, or vouched for him. */
  async function look() {
    const seen = guest && (await readSession(guest).catch(() => null));
    if (seen) setGuest((current) => (current?.token === seen.token ? seen : current));
  }
  const isProvenHere = guests.find(({ id }) => id === guest?.id)?.is_proven;
  const compare = useEffectEvent((isProvenHere?: boolean) => {
    if (isProvenHere !== undefined && isProvenHere !== guest?.is_proven) look();
  });
  useEffect(() => compare(isProvenHere), [isProvenHere]);

  async function work(step: (guest: GuestCustomer) => Promise<unknown>, success: string) {
    if (!guest || isBusy) return;
    setIsBusy(true);
    showError(null);
    try {
      await step(guest);
      showNotice(success);
      refresh();
    } catch (error) {
      if (isSignedOut(error as Error)) {
        remember(null);
        showNotice("Your session expired — please log in again");
        openDialog("login");
      } else {
        showError((error as Error).message);
        await look();
      }
    }
    setIsBusy(false);
  }

  return {
    guest,
    dialog,
    hasDialogs,
    isBusy,
    openDialog,
    /** A dialog that makes room for the next one closes late. */
    closeDialog: (closed: AccountDialog) => setDialog((shown) => (shown === closed ? null : shown)),
    signedIn(next: GuestCustomer) {
      remember(next);
      showNotice(
        next.waiting > 0
          ? `Welcome, ${next.name}! ${next.points} points are yours, to use from your next bill on`
          : next.is_proven
            ? `Welcome, ${next.name}! ${next.points} points ready to use`
            : `Welcome, ${next.name}! You collect points on this bill`,
      );
      // Where several parties sit, his phone tells on whose bill.
      sitDown(table, next).then(refresh, refresh);
    },
    seen: remember,
    /** What is known of the guest by now: he has shown who he is, or changed it. */
    proven(next: GuestCustomer) {
      remember(next);
      if (!guest?.is_proven) showNotice(`Welcome back, ${next.name}!`);
      refresh();
    },
    leave() {
      if (guest) leaveTable(table, guest).then(refresh, refresh);
      remember(null);
      openDialog(null);
      showNotice("Logged out of table session");
    },
    /** After an order. It has been placed, whatever becomes of the points. */
    async joinBill() {
      if (guest) await sitDown(table, guest).catch(() => {});
    },
    collect: () => work((guest) => sitDown(table, guest), "You collect points on this bill."),
    redeem: (points: number, isPooled: boolean) =>
      work(
        (guest) => redeemPoints(table, guest, points, isPooled),
        `Applied ${points} points discount!`,
      ),
    clear: () => work((guest) => clearPoints(table, guest), "Points discount removed"),
  };
}

export type GuestAccount = ReturnType<typeof useGuestAccount>;
/** What signing in and the account itself need, also where there is no table. */
export type AccountDesk = Pick<
  GuestAccount,
  "guest" | "dialog" | "openDialog" | "closeDialog" | "signedIn" | "seen" | "proven" | "leave"
>;
