import { useState } from "react";
import { showToast } from "../toast";
import { Icon } from "./Icon";
import { ICON_PATHS } from "./icon-paths";
import { Modal } from "./Modal";
import { ToastBanner } from "./ToastBanner";

const TONES = [
  { tone: "tone-primary", says: "Selected" },
  { tone: "tone-success", says: "Paid" },
  { tone: "tone-warning", says: "Waiting 12 min" },
  { tone: "tone-danger", says: "Sold out" },
  { tone: "tone-info", says: "Takeaway" },
  { tone: "tone-loyalty", says: "320 points" },
  { tone: "tone-active", says: "Cooking" },
  { tone: "tone-neutral", says: "Draft" },
  { tone: "tone-orders", says: "New order" },
  { tone: "tone-hq", says: "Head office" },
];

const LOOKS = ["btn-primary", "btn-secondary", "btn-ghost", "btn-success", "btn-danger"];

export function KitPage() {
  const [dialog, setDialog] = useState<"normal" | "wide" | "sheet" | null>(null);

  return (
    <main className="mx-auto grid max-w-6xl gap-6 p-4 md:p-8">
      <header className="kv-page-header">
        <div>
          <h1>The kit</h1>
          <p>Every shared class and widget, as screens use them</p>
        </div>
        <button
          type="button"
          className="btn"
          onClick={() => document.documentElement.classList.toggle("dark")}
        >
          <Icon name="moon" /> Light or dark
        </button>
      </header>

      <section className="card grid gap-4">
        <h2 className="kv-section-title">Buttons</h2>
        {["", "btn-op", "btn-sm", "btn-xs"].map((size) => (
          <div key={size} className="flex flex-wrap items-center gap-3">
            {LOOKS.map((look) => (
              <button key={look} type="button" className={`btn ${look} ${size}`}>
                {look.slice(4)}
              </button>
            ))}
          </div>
        ))}
        <div className="flex flex-wrap items-center gap-3">
          <button type="button" className="btn btn-primary" disabled>
            Disabled
          </button>
          <button type="button" className="btn btn-primary" aria-busy="true">
            Sending
          </button>
          <button type="button" className="btn tone-warning">
            Hold table
          </button>
          <button type="button" className="btn btn-primary">
            <Icon name="printer" /> Print bill
          </button>
        </div>
      </section>

      <section className="card grid gap-4">
        <h2 className="kv-section-title">Tones</h2>
        <div className="flex flex-wrap gap-2">
          {TONES.map(({ tone, says }) => (
            <span key={tone} className={`chip ${tone}`}>
              {says}
            </span>
          ))}
        </div>
        <div className="flex flex-wrap gap-2">
          {TONES.map(({ tone, says }) => (
            <span key={tone} className={`chip ${tone}-solid`}>
              {says}
            </span>
          ))}
        </div>
        <div className="flex flex-wrap items-center gap-2">
          <span className="badge">4</span>
          <span className="badge badge-brand">12</span>
          <span className="chip">plain chip</span>
          <span className="chip tone-success">
            <span className="pulse-soft size-2 rounded-full bg-current" /> Live
          </span>
        </div>
      </section>

      <section className="card grid gap-4">
        <h2 className="kv-section-title">Fields</h2>
        <div className="grid gap-4 sm:grid-cols-2">
          <label className="label">
            Guest's name
            <input className="input" placeholder="As they say it" />
          </label>
          <label className="label">
            Tax
            <select className="input">
              <option>GST 5%</option>
            </select>
          </label>
          <label className="label sm:col-span-2">
            Note for the kitchen
            <textarea className="input" />
          </label>
          <label className="flex min-h-11 items-center gap-3">
            <input type="checkbox" className="checkbox checkbox-primary" defaultChecked /> Print a
            copy
          </label>
        </div>
      </section>

      <section className="card grid gap-4">
        <h2 className="kv-section-title">Dialogs and toasts</h2>
        <div className="flex flex-wrap gap-3">
          {(["normal", "wide", "sheet"] as const).map((form) => (
            <button key={form} type="button" className="btn" onClick={() => setDialog(form)}>
              Open {form}
            </button>
          ))}
          <button type="button" className="btn" onClick={() => showToast("Order sent to kitchen")}>
            Confirm
          </button>
          <button
            type="button"
            className="btn"
            onClick={() => showToast("Table 12 already has an open bill", "err")}
          >
            Fail
          </button>
        </div>
      </section>

      <section className="card grid gap-4">
        <h2 className="kv-section-title">Icons</h2>
        <div className="grid grid-cols-[repeat(auto-fill,minmax(6rem,1fr))] gap-3">
          {Object.keys(ICON_PATHS).map((name) => (
            <div key={name} className="grid justify-items-center gap-1 text-muted text-sm">
              <Icon name={name} size={28} className="text-ink" /> {name}
            </div>
          ))}
        </div>
      </section>

      <Modal
        open={dialog !== null}
        onClose={() => setDialog(null)}
        title="Move table 12"
        wide={dialog === "wide"}
        sheet={dialog === "sheet"}
        footer={
          <div className="flex justify-end gap-3">
            <button type="button" className="btn" onClick={() => setDialog(null)}>
              Cancel
            </button>
            <button type="button" className="btn btn-primary" onClick={() => showToast("Moved")}>
              Move
            </button>
          </div>
        }
      >
        <label className="label">
          New table
          {/* biome-ignore lint/a11y/noAutofocus: the dialog was opened to fill in this field */}
          <input className="input" autoFocus />
        </label>
      </Modal>
      <ToastBanner />
    </main>
  );
}
