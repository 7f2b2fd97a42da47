import { readRestaurantBranding } from "../../core/theme/restaurant-branding";
import { usePhoneTheme } from "./guest-look";
import { useTable } from "./queries";
import { TablePage } from "./TablePage";

/** What a guest sees who scanned the code on a table. */
export function QrTableOrderingPage({ token }: { token: string }) {
  return <Table key={token} token={token} />;
}

function Table({ token }: { token: string }) {
  const { state, hasFailed, branding, flow, refresh } = useTable(token);
  usePhoneTheme();

  if (state === null) {
    return (
      <FullPage
        icon="🔍"
        title="This table code isn't valid"
        text="Please ask a member of staff for help."
      />
    );
  }
  if (hasFailed) {
    return (
      <FullPage
        icon="📡"
        title="Menu unavailable"
        text="We couldn't load the menu. Please ask a member of staff, or try again."
        onRetry={refresh}
      />
    );
  }
  if (!state) {
    return (
      <p role="status" className="pulse-soft grid min-h-dvh place-items-center">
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

type MessageProps = { icon: string; title: string; text: string; onRetry?: () => void };

function FullPage({ icon, title, text, onRetry }: MessageProps) {
  return (
    <main className="grid min-h-dvh content-center justify-items-center gap-3 p-6 text-center">
      <span className="text-6xl">{icon}</span>
      <h1 className="font-extrabold text-2xl">{title}</h1>
      <p className="max-w-80 text-muted">{text}</p>
      {onRetry && (
        <button type="button" className="btn btn-primary mt-2" onClick={onRetry}>
          Try again
        </button>
      )}
    </main>
  );
}
