/*
 * Shows a modal guide to getting a provider key: a short explanation, a cost table and one card
 * for each entry of AI_KEY_GUIDE. Table and cards read that same list, so a new entry turns up in
 * both, in the same order. The cards add links and the key format from AI_PROVIDERS, looked up by
 * the entry's id. Choosing a provider on a card reports it to the caller and then asks for the
 * dialog to close; whether it is open is the caller's state.
 */
import type { AiProviderId } from "../../../relays/ai/providers";
import { Modal } from "../../core/ui/Modal";
import { AI_PROVIDERS } from "../providers";
import { AI_KEY_GUIDE, type AiKeyGuideEntry } from "./key-guide";

type Props = {
  open: boolean;
  onClose: () => void;
  /**
   * Without this callback the cards have no Choose button and the guide is for reading only.
   */
  onSelectProvider?: (provider: AiProviderId) => void;
};

export function AiKeyGuideDialog({ open, onClose, onSelectProvider }: Props) {
  return (
    <Modal
      open={open}
      onClose={onClose}
      wide
      title="🔑 How to Get an AI Key (Step-by-Step Guide)"
      footer={
        <div className="flex flex-wrap items-center justify-between gap-3">
          <p className="min-w-0 flex-1 basis-52 text-muted text-sm">
            Tentative estimates only — providers set their own rates & free tiers.
          </p>
          <button type="button" className="btn btn-primary" onClick={onClose}>
            Got it
          </button>
        </div>
      }
    >
      <div className="grid gap-5">
        <section className="tone-info grid gap-2 rounded-xl p-4 text-sm">
          <h3 className="font-bold text-base">What is an AI API Key?</h3>
          <p>
            Think of an <strong>API Key</strong> like a private password that lets Dizodad talk
            directly to Google, OpenAI, xAI, or MiniMax on your behalf. You pay the AI company
            directly only for what you use — <strong>Dizodad adds 0% markup</strong>, and your key
            is stored securely on our server (never exposed to staff browsers).
          </p>
          <p>
            💡 Tip: You only need ONE key! A single <strong>Google Gemini</strong> or{" "}
            <strong>OpenAI</strong> key works for Paper Menu Scanning, Dish Descriptions,
            Translations, Receipt OCR, and AI Dish Photos.
          </p>
        </section>
        <section>
          <h3 className="kv-section-title mb-2">
            Quick Cost & Capability Comparison (Tentative Estimates)
          </h3>
          <CostTable />
        </section>
        <section className="grid gap-3">
          <h3 className="kv-section-title">Step-by-Step Setup & Direct Account Links</h3>
          {AI_KEY_GUIDE.map((entry, place) => (
            <GuideCard
              key={entry.id}
              entry={entry}
              place={place + 1}
              onSelect={
                onSelectProvider &&
                (() => {
                  // The caller gets the chosen id before the close request. This closure exists
                  // only when onSelectProvider was given: otherwise the && above passes undefined
                  // on, and GuideCard leaves its button out.
                  onSelectProvider(entry.id);
                  onClose();
                })
              }
            />
          ))}
        </section>
        <section className="tone-success grid gap-1 rounded-xl p-4 text-sm">
          <h3 className="font-bold text-base">Final Step inside Dizodad</h3>
          <p>
            Select <strong>Advanced Provider mode</strong> → pick your provider → paste your copied
            key → click <strong>Test</strong> to confirm it works → click{" "}
            <strong>Save AI settings</strong>. You are ready to scan paper menus and generate dish
            photos!
          </p>
        </section>
      </div>
    </Modal>
  );
}

/**
 * Below the md breakpoint rows and cells are laid out as blocks and the header row is hidden, so
 * each cost cell carries its own heading as a prefix. From md up the real header is back and the
 * prefix is hidden; changing one of the two classes alone would show the headings twice or not at
 * all.
 */
function CostTable() {
  // Cells find their heading by position, so the order matters: index 0 is the provider, 1 to 3
  // are the costs and 4 the feature chips. The cost array starts at column 0, hence the + 1:
  // starterCost takes heads[1], "Starter Cost", and dishPhotoCost takes heads[3]. The texts are
  // React keys too and must differ from each other.
  const heads = [
    "Provider",
    "Starter Cost",
    "Scan 5-Page Paper Menu",
    "AI Dish Photo (each)",
    "Features",
  ];
  return (
    // On a phone each provider is a small list of its own.
    <table className="block w-full text-left text-sm md:table">
      <thead className="hidden md:table-header-group">
        <tr className="border-line border-b">
          {heads.map((head) => (
            <th key={head} className="p-2">
              {head}
            </th>
          ))}
        </tr>
      </thead>
      <tbody className="block md:table-row-group">
        {AI_KEY_GUIDE.map((entry) => (
          <tr key={entry.id} className="block border-line border-b py-2 align-top md:table-row">
            <th className="block p-1 md:table-cell md:p-2">
              {entry.name}{" "}
              {entry.id === "gemini" && <span className="chip tone-success">Best Start</span>}
            </th>
            {[entry.starterCost, entry.menuScanCost, entry.dishPhotoCost].map((cost, column) => (
              <td key={heads[column + 1]} className="block p-1 md:table-cell md:p-2">
                <span className="text-muted md:hidden">{heads[column + 1]}: </span>
                {cost}
              </td>
            ))}
            <td className="block p-1 md:table-cell md:p-2">
              <span className="flex flex-wrap gap-1">
                {entry.supportsMenuScan && <span className="chip tone-neutral">📷 Menu Scan</span>}
                {entry.supportsPhotos && <span className="chip tone-neutral">🖼️ Photos</span>}
                {entry.supportsVideos && <span className="chip tone-neutral">🎬 Videos</span>}
              </span>
            </td>
          </tr>
        ))}
      </tbody>
    </table>
  );
}

/**
 * place is the number shown to the reader and counts from 1, so the first entry, at array index 0,
 * arrives here as 1.
 */
type CardProps = { entry: AiKeyGuideEntry; place: number; onSelect?: () => void };

/**
 * Joins two sources for one provider: the guide entry gives the words, the steps and the sign-up
 * link, and AI_PROVIDERS gives the key format and the other two links.
 */
function GuideCard({ entry, place, onSelect }: CardProps) {
  // Each step's text is also its React key, so the steps of one entry must not repeat.
  const { id, name, badge, badgeTone, bestFor, steps, signupUrl } = entry;
  // Destructuring fails on undefined, so each id used in the guide needs its entry in
  // AI_PROVIDERS.
  const { keyUrl, billingUrl, keyPlaceholder } = AI_PROVIDERS[id];
  // The const assertion keeps each row a pair of url and label, which the map below takes apart by
  // position. The label is the key of its link, so the three have to stay different.
  const links = [
    [signupUrl, `1. Open ${name} Account ↗`],
    [keyUrl, "2. Create API Key ↗"],
    [billingUrl, "Billing / Usage ↗"],
  ] as const;
  return (
    <article className="grid gap-2 rounded-xl border border-line p-4 text-sm">
      <h4 className="flex flex-wrap items-center gap-2 font-bold text-base">
        {place}. {name} <span className={`chip ${badgeTone}`}>{badge}</span>
      </h4>
      <p className="text-muted">
        Key format: <code>{keyPlaceholder}</code>
      </p>
      <p>{bestFor}</p>
      <ol className="grid list-decimal gap-1 ps-5">
        {steps.map((step) => (
          <li key={step}>{step}</li>
        ))}
      </ol>
      <div className="flex flex-wrap gap-2">
        {links.map(([url, label]) => (
          <a key={label} href={url} target="_blank" rel="noreferrer" className="btn btn-sm">
            {label}
          </a>
        ))}
        {onSelect && (
          <button type="button" className="btn btn-primary btn-sm" onClick={onSelect}>
            Choose {name}
          </button>
        )}
      </div>
    </article>
  );
}
