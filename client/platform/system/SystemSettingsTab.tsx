import { useState } from "react";
import { useSearchParams } from "react-router";
import { centreInRail } from "../../core/ui/centre-in-rail";
import { DatabaseBackupWizard } from "./DatabaseBackupWizard";
import { DatabaseStatusPanel } from "./DatabaseStatusPanel";
import { PlatformBrandingSettings } from "./PlatformBrandingSettings";
import { PlatformSmtpSettings } from "./PlatformSmtpSettings";
import { useRefreshDiagnostics } from "./queries";
import { SnapshotSettingsPanel } from "./SnapshotSettingsPanel";

const SUB_TABS = [
  { id: "database", label: "🗄️ Database & Status" },
  { id: "smtp", label: "📧 SMTP Mail Server" },
  { id: "branding", label: "🏷️ Platform Branding" },
  { id: "backup", label: "💾 Backups & Snapshots" },
] as const;

export type WizardMode = "backup" | "transfer";

export function SystemSettingsTab({ onOpenArchitecture }: { onOpenArchitecture: () => void }) {
  const [query, setQuery] = useSearchParams();
  const [isWizardOpen, setIsWizardOpen] = useState(false);
  const [wizardMode, setWizardMode] = useState<WizardMode>("backup");
  const refresh = useRefreshDiagnostics();
  const asked = query.get("sub");
  const shown = SUB_TABS.find(({ id }) => id === asked)?.id ?? "database";

  function open(sub: string) {
    const next = new URLSearchParams(query);
    next.set("tab", "smtp");
    next.set("sub", sub);
    setQuery(next);
  }
  function launchWizard(mode: WizardMode) {
    setWizardMode(mode);
    setIsWizardOpen(true);
  }

  return (
    <div className="grid grid-cols-1 gap-4">
      <header>
        <h1 className="kv-section-title">⚙️ Platform Settings, Database & System Configuration</h1>
        <p className="mt-1 hidden text-muted text-sm md:block">
          Inspect live PostgreSQL health & multi-tenant RLS posture, manage database settings &
          snapshots, and configure global SMTP delivery.
        </p>
      </header>
      <nav aria-label="Platform settings" className="kv-pill-rail kv-pill-rail-md-wrap">
        {SUB_TABS.map(({ id, label }) => (
          <button
            key={id}
            ref={id === shown ? centreInRail : undefined}
            type="button"
            aria-current={id === shown ? "true" : undefined}
            className={`btn btn-sm ${id === shown ? "btn-primary" : "btn-secondary"}`}
            onClick={() => open(id)}
          >
            {label}
          </button>
        ))}
      </nav>
      {shown === "database" && (
        <DatabaseStatusPanel
          onOpenArchitecture={onOpenArchitecture}
          onLaunchWizard={launchWizard}
        />
      )}
      {shown === "smtp" && <PlatformSmtpSettings />}
      {shown === "branding" && <PlatformBrandingSettings />}
      {shown === "backup" && <SnapshotSettingsPanel onLaunchWizard={launchWizard} />}
      <DatabaseBackupWizard
        open={isWizardOpen}
        initialMode={wizardMode}
        onClose={() => setIsWizardOpen(false)}
        onCompleted={refresh}
      />
    </div>
  );
}
