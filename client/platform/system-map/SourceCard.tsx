/*
 * Describes the two source repositories and how a push becomes a deployed bundle. It fetches
 * nothing: names, addresses and bundle outputs come from the topology constants, and the app's
 * commit from the build info. `SourceCard` supplies what differs between the two, and `Repository`
 * draws both in the same layout, with links only where an address is set.
 */
import { BUILD_INFO } from "../build-info";
import { DEPLOYMENT_TOPOLOGY, SERVICES } from "./topology";

const { websiteRepo, appRepo } = DEPLOYMENT_TOPOLOGY;

/** Where the program is written and built. */
export function SourceCard() {
  // The branch names are literals and differ on purpose of display: "main" for the website,
  // "master" for the app. Only the app box can show a commit, because `BUILD_INFO` describes the
  // running app build.
  return (
    <section className="card grid grid-cols-1 gap-3">
      <h3 className="flex flex-wrap items-center gap-2 font-bold">
        ① Source & Auto-Build ({SERVICES.source}) <span className="chip">{SERVICES.build}</span>
      </h3>
      <Repository
        title="🌐 Marketing Website Repo"
        chip="Private"
        repository={websiteRepo}
        branch="main"
      />
      <Repository
        title="🧾 POS & Restaurant App Repo"
        chip={`commit ${BUILD_INFO.commit}`}
        repository={appRepo}
        branch="master"
      />
      <p className="text-muted text-sm">
        <strong>Auto-Sync Flow:</strong> Push to {SERVICES.source} → {SERVICES.build} compiles
        static bundle → updates <code>production</code> branch → pings {SERVICES.web} Webhook /
        FTPS.
      </p>
    </section>
  );
}

/**
 * Taking the type from `appRepo` ties this component to the topology constant. `websiteRepo` must
 * fit the same shape, or the call above stops compiling.
 */
type Props = { title: string; chip: string; repository: typeof appRepo; branch: string };

function Repository({ title, chip, repository, branch }: Props) {
  const { name, url, bundleOutput } = repository;
  // Each path is appended to `url` as it stands, so the address must not end in a slash, or the
  // link would contain two in a row. The paths also serve as React keys and must stay distinct.
  const pages = [
    { label: "⚡ Actions", path: "/actions" },
    { label: "🔑 Deploy Keys", path: "/settings/keys" },
    { label: "🔒 Secrets", path: "/settings/secrets/actions" },
  ];
  // `url` is tested twice: once to choose between the link and the note that no address is set,
  // and again to hide the shortcut buttons, which would otherwise point to bare paths on the
  // current site.
  return (
    <div className="grid grid-cols-1 gap-2 rounded-xl bg-sunk p-3 text-sm">
      <p className="flex flex-wrap items-center gap-2 font-semibold">
        {title} <span className="chip">{chip}</span>
      </p>
      {url ? (
        <a
          className="truncate text-brand-text underline"
          href={url}
          target="_blank"
          rel="noreferrer"
          translate="no"
        >
          {name} ↗
        </a>
      ) : (
        <span className="text-muted">No address is set for it</span>
      )}
      <p>
        {"Source branch: "}
        <code>{branch}</code> → Auto-builds <code>{bundleOutput}</code>
      </p>
      <p>
        {SERVICES.web} branch: <code className="text-success">production</code>
      </p>
      {url && (
        <p className="flex flex-wrap gap-2">
          {pages.map(({ label, path }) => (
            <a
              key={path}
              className="btn btn-xs btn-secondary"
              href={`${url}${path}`}
              target="_blank"
              rel="noreferrer"
            >
              {label}
            </a>
          ))}
        </p>
      )}
    </div>
  );
}
