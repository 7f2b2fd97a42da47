/*
 * Loads the table behind a scanned code and picks what to show: a message for an unknown code, one
 * for a failed load, a waiting text, or the table page itself. It also keeps the address in step
 * with the party, moving to the new table's address when the server answers with another token.
 */
import { useEffect, useEffectEvent } from "react";
import { useNavigate } from "react-router";
import { readRestaurantBranding } from "../../core/theme/restaurant-branding";
import { FullPageMessage } from "../page/FullPageMessage";
import { usePhoneTheme } from "../page/guest-look";
import { useTable } from "./queries";
import { TablePage } from "./TablePage";

/** What a guest sees who scanned the code on a table. */
export function QrTableOrderingPage({ token }: { token: string }) {
  const { state, hasFailed, branding, flow, refresh, takeAlong } = useTable(token);
  const navigate = useNavigate();
  usePhoneTheme();

  // What is held for the old table is taken along before the address changes. The query stays, so
  // parameters of a returning card payment survive, and replacing the entry keeps the back button
  // from leading to the old table.
  const followParty = useEffectEvent((table: string) => {
    takeAlong(table);
    navigate({ pathname: `/t/${table}`, search: window.location.search }, { replace: true });
  });
  // Before there is any state this equals the token in the address, so nothing moves while
  // loading.
  const current = state?.token ?? token;
  useEffect(() => {
    if (current !== token) followParty(current);
  }, [current, token]);

  // Null means there is no such table, while undefined means no answer yet, so this needs the
  // strict comparison.
  if (state === null) {
    return (
      <FullPageMessage
        icon="🔍"
        title="This table code isn't valid"
        text="Please ask a member of staff for help."
      />
    );
  }
  // Tested before the missing state below, or a failure without state would show as loading for
  // good.
  if (hasFailed) {
    return (
      <FullPageMessage
        icon="📡"
        title="Menu unavailable"
        text="We couldn't load the menu. Please ask a member of staff, or try again."
        onRetry={refresh}
      />
    );
  }
  if (!state) {
    return (
      <p role="status" className="kv-waiting pulse-soft grid min-h-dvh place-items-center">
        Loading menu…
      </p>
    );
  }
  return (
    <TablePage
      token={token}
      state={state}
      branding={readRestaurantBranding({ settings: { branding } })}
      flow={flow}
      refresh={refresh}
    />
  );
}
