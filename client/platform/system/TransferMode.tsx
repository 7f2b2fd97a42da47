import { type ReactNode, useState } from "react";
import { Field, SelectField } from "../../core/forms/Field";
import { SideScroll } from "../../core/ui/SideScroll";
import { submits } from "../../core/ui/submits";
import { OperationProgress } from "./BackupProgressPanel";
import type { Target } from "./target";
import { isVerified, type TransferMode as Mode } from "./transfer";
import type { Operation } from "./use-operation";
import type { Source } from "./use-source";
import type { Transfer } from "./use-transfer";

type Props = { transfer: Transfer; source: Source; operation: Operation; onClose: () => void };

const STEPS = ["1. Credentials", "2. Pre-Flight", "3. Live Transfer", "4. Verified"];

export function TransferMode(props: Props) {
  const { step } = props.transfer;
  return (
    <>
      <ol className="grid grid-cols-2 gap-2 sm:grid-cols-4">
        {STEPS.map((label, index) => {
          const place = index + 1;
          const tone =
            place === step ? "tone-primary-solid" : place < step ? "tone-success" : "tone-neutral";
          return (
            <li
              key={label}
              aria-current={place === step ? "step" : undefined}
              className={`${tone} rounded-full px-3 py-1.5 text-center font-semibold text-sm`}
            >
              {label}
            </li>
          );
        })}
      </ol>
      {step === 1 && <Credentials {...props} />}
      {step === 2 && <Preflight {...props} />}
      {step > 2 && <Running {...props} />}
    </>
  );
}

type CardProps = {
  title: string;
  text: ReactNode;
  isChosen: boolean;
  outline: string;
  onChoose: () => void;
};

function ChoiceCard({ title, text, isChosen, outline, onChoose }: CardProps) {
  return (
    <button
      type="button"
      aria-pressed={isChosen}
      className={`card grid content-start gap-1 border-2 text-left ${isChosen ? outline : "border-line"}`}
      onClick={onChoose}
    >
      <span className="font-semibold">{title}</span>
      <span className="text-muted text-sm">{text}</span>
    </button>
  );
}

function Credentials({ transfer, source, onClose }: Props) {
  const { target, set, mode, setMode, isTesting, fault } = transfer;
  const isSupabase = target.method === "supabase";
  return (
    <form className="grid grid-cols-1 gap-4" onSubmit={submits(transfer.runPreflightCheck)}>
      <h3 className="font-bold">New Server Connection Method</h3>
      <div className="grid grid-cols-1 gap-3 sm:grid-cols-2">
        <ChoiceCard
          title="⚡ Supabase Server (URL + Service Key)"
          text={
            <>
              Connects over HTTPS to a self-hosted Supabase server's <code>/pg/query</code>
            </>
          }
          isChosen={isSupabase}
          outline="border-(--primary-solid)"
          onChoose={() => set({ method: "supabase" })}
        />
        <ChoiceCard
          title="🐘 Direct PostgreSQL (Host / Port / Auth)"
          text={
            <>
              Connects natively via PostgreSQL <code>dblink</code> TCP/SSL to any Postgres server
            </>
          }
          isChosen={!isSupabase}
          outline="border-(--primary-solid)"
          onChoose={() => set({ method: "postgres" })}
        />
      </div>
      {isSupabase ? <SupabaseFields {...{ target, set }} /> : <PostgresFields {...{ transfer }} />}
      <h3 className="font-bold">Data Transfer Mode</h3>
      <div className="grid grid-cols-1 gap-3 sm:grid-cols-2">
        <ChoiceCard
          title="🔄 Safe Upsert / Sync (Recommended)"
          text="Creates missing tables/migrations and upserts all source records idempotently."
          isChosen={mode === "upsert"}
          outline="border-(--success-solid)"
          onChoose={() => setMode("upsert")}
        />
        <button
          type="button"
          aria-pressed={mode === "clean_mirror"}
          className={`card grid content-start gap-1 border-2 text-left ${mode === "clean_mirror" ? "border-(--danger-solid)" : "border-line"}`}
          onClick={() => setMode("clean_mirror")}
        >
          <span className="font-semibold text-danger">
            🧹 Clean 1:1 Mirror (Truncate Target First)
          </span>
          <span className="text-muted text-sm">
            Wipes existing target <code>public.*</code> rows before cloning an exact 1:1 copy.
          </span>
        </button>
      </div>
      {fault && (
        <p role="alert" className="tone-danger rounded-xl p-3 text-sm">
          ✕ {fault}
        </p>
      )}
      <div className="flex flex-wrap justify-end gap-2">
        <button type="button" className="btn btn-ghost" onClick={onClose}>
          Cancel
        </button>
        <button
          type="submit"
          className="btn btn-primary"
          disabled={isTesting || source.checking || !source.unlocked}
        >
          {isTesting ? "Testing New Server…" : "🔍 Test Connection & Pre-Flight Check →"}
        </button>
      </div>
    </form>
  );
}

function SupabaseFields({ target, set }: { target: Target; set: Transfer["set"] }) {
  const [isShown, setIsShown] = useState(false);
  return (
    <div className="grid grid-cols-1 gap-3">
      <Field
        label="New Supabase API URL *"
        type="url"
        required
        placeholder="https://supabase.example.com"
        value={target.url}
        onChange={(event) => set({ url: event.target.value })}
      />
      <div className="flex items-end gap-2">
        <Field
          className="min-w-0 flex-1"
          label="New Server Service Role Key (Admin Secret) *"
          type={isShown ? "text" : "password"}
          required
          autoComplete="off"
          placeholder="eyJhbGciOi…"
          value={target.key}
          onChange={(event) => set({ key: event.target.value })}
        />
        <button type="button" className="btn btn-secondary" onClick={() => setIsShown(!isShown)}>
          {isShown ? "Hide" : "Show"}
        </button>
      </div>
      <p className="text-muted text-sm">
        Used strictly in-memory for this transfer session; never stored in browser storage or
        database logs.
      </p>
    </div>
  );
}

function PostgresFields({ transfer }: { transfer: Transfer }) {
  const { target, set, connectionUri, pasteUri } = transfer;
  const bind = (name: "host" | "port" | "dbname" | "user" | "password") => ({
    required: true,
    autoComplete: "off",
    value: target[name],
    onChange: (event: { target: { value: string } }) => set({ [name]: event.target.value }),
  });
  return (
    <div className="grid grid-cols-1 gap-3 sm:grid-cols-2">
      <Field
        className="sm:col-span-2"
        label="Quick Paste Connection URI (Optional)"
        placeholder="postgresql://user:password@db.example.com:5432/postgres?sslmode=prefer"
        autoComplete="off"
        value={connectionUri}
        onChange={(event) => pasteUri(event.target.value)}
      />
      <Field label="PostgreSQL Host / IP *" placeholder="db.example.com" {...bind("host")} />
      <Field label="Port *" type="number" {...bind("port")} />
      <Field label="Database Name *" {...bind("dbname")} />
      <Field label="Username *" {...bind("user")} />
      <SelectField
        label="SSL Mode"
        value={target.sslmode}
        onChange={(event) => set({ sslmode: event.target.value })}
      >
        <option value="prefer">prefer</option>
        <option value="require">require (TLS)</option>
        <option value="disable">disable</option>
      </SelectField>
      <Field
        label="Password *"
        type="password"
        placeholder="••••••••••••••••"
        {...bind("password")}
      />
    </div>
  );
}

const MODE_NAMES: Record<Mode, string> = {
  upsert: "Safe Upsert",
  clean_mirror: "Clean 1:1 Mirror (Truncate Target)",
};

function Preflight({ transfer, source }: Props) {
  const { found, isConfirmed, mode } = transfer;
  if (!found) return null;
  const tiles = {
    "Target Engine": `PG ${found.pg_version}`,
    "Applied Migrations": String(found.applied_migrations.length),
    "Existing Tables": String(found.existing_public_tables),
    "Tenants / Orders": `${found.existing_restaurants} / ${found.existing_orders}`,
  };
  return (
    <>
      <section className="tone-success grid grid-cols-1 gap-3 rounded-2xl p-4">
        <h3 className="flex flex-wrap items-center gap-2 font-bold">
          ✓ Target Server Connected & Ready
          <span className="chip">{found.latency_ms} ms</span>
        </h3>
        <dl className="grid grid-cols-2 gap-2 sm:grid-cols-4">
          {Object.entries(tiles).map(([caption, figure]) => (
            <div
              key={caption}
              className="flex flex-col-reverse rounded-xl bg-surface p-2 text-center text-ink"
            >
              <dt className="text-muted text-xs">{caption}</dt>
              <dd className="font-bold">{figure}</dd>
            </div>
          ))}
        </dl>
      </section>
      <label className="tone-warning flex items-start gap-3 rounded-2xl p-4 text-sm">
        <input
          type="checkbox"
          className="checkbox checkbox-primary"
          checked={isConfirmed}
          onChange={(event) => transfer.setIsConfirmed(event.target.checked)}
        />
        <span>
          <strong>Confirm Target Write:</strong> I authorize transferring the{" "}
          <strong>{source.env.toUpperCase()}</strong> database (schema migrations, auth accounts &
          all multi-tenant data) to the new target server using <strong>{MODE_NAMES[mode]}</strong>{" "}
          mode.
        </span>
      </label>
      <div className="flex flex-wrap justify-between gap-2">
        <button type="button" className="btn btn-secondary" onClick={() => transfer.setStep(1)}>
          ← Edit Credentials
        </button>
        <button
          type="button"
          className="btn btn-primary"
          disabled={!isConfirmed}
          onClick={transfer.runServerTransfer}
        >
          🚀 Start Live Database Transfer →
        </button>
      </div>
    </>
  );
}

function Running({ transfer, source, operation, onClose }: Props) {
  const { step, verification, mode } = transfer;
  const env = source.env.toUpperCase();
  return (
    <>
      <OperationProgress operation={operation} />
      {step === 4 && verification.length > 0 && (
        <section className="tone-success grid grid-cols-1 gap-2 rounded-2xl p-4">
          <h3 className="font-bold">
            ✓ Post-Transfer Row-Count Verification ({env} vs New Server)
          </h3>
          <SideScroll
            label={`✓ Post-Transfer Row-Count Verification (${env} vs New Server)`}
            className="rounded-xl bg-surface text-ink"
          >
            <table className="w-full text-sm">
              <thead>
                <tr className="text-left text-muted">
                  <th className="p-2">Table</th>
                  <th className="p-2 text-right">Source ({env})</th>
                  <th className="p-2 text-right">New Server</th>
                  <th className="p-2">Status</th>
                </tr>
              </thead>
              <tbody>
                {verification.map((row) => (
                  <tr key={row.entity} className="border-line border-t">
                    <td className="p-2 font-mono" translate="no">
                      {row.entity}
                    </td>
                    <td className="p-2 text-right">{row.sourceCount.toLocaleString()}</td>
                    <td className="p-2 text-right">{row.targetCount.toLocaleString()}</td>
                    <td className="p-2">
                      {isVerified(row, mode) ? (
                        <span className="text-success">✓ Verified</span>
                      ) : (
                        <span className="text-warning">Check delta</span>
                      )}
                    </td>
                  </tr>
                ))}
              </tbody>
            </table>
          </SideScroll>
        </section>
      )}
      {step === 4 && <PicturesStep target={transfer.target} env={source.env} />}
      <div className="flex flex-wrap gap-2">
        {!operation.running && operation.error && (
          <button type="button" className="btn btn-secondary" onClick={() => transfer.setStep(1)}>
            ← Back to Credentials
          </button>
        )}
        <button
          type="button"
          className="btn btn-primary ml-auto"
          disabled={operation.running}
          onClick={onClose}
        >
          Done
        </button>
      </div>
    </>
  );
}

/** The wizard copies records. Pictures lie where no page can reach them. */
function PicturesStep({ target, env }: { target: Target; env: string }) {
  const isServer = target.method === "postgres";
  const [user, name] = [target.user, target.dbname].map((part) => encodeURIComponent(part.trim()));
  const address = `postgresql://${user}:PASSWORD@${target.host.trim()}:${target.port || 5432}/${name}`;
  const command = `npm run pictures -- to-database${env === "demo" ? " demo" : ""}`;
  return (
    <section className="tone-warning grid grid-cols-1 gap-2 rounded-2xl p-4 text-sm">
      <h3 className="font-bold">Uploaded pictures still have to be brought</h3>
      <p>
        {isServer
          ? "Run this command where this server is installed:"
          : "Copy the folder “files” from this server's data folder to the new one's. If the new server uses PostgreSQL, run this command there, too, with its address in DATABASE_URL:"}
      </p>
      <code className="break-all rounded-xl bg-surface p-3 font-mono text-ink" translate="no">
        {isServer ? `DATABASE_URL=${address} ${command}` : command}
      </code>
      <p>
        If this server uses PostgreSQL itself, they lie there. First bring them into its folder
        “files”, with its own address in DATABASE_URL:
      </p>
      <code className="break-all rounded-xl bg-surface p-3 font-mono text-ink" translate="no">
        {command.replace("to-database", "to-folder")}
      </code>
    </section>
  );
}
