/*
 * Lists a card for each entry of the AI key guide, in the guide's order. The descriptive part
 * comes from the guide and the key and billing addresses from the provider table, joined by id.
 * Outside links open in a new tab, while the last button of a card uses the openPage callback to
 * lead to the AI settings, where the key is pasted.
 */
import { AI_KEY_GUIDE, AI_PROVIDERS, AI_SETTINGS_PATH } from "../../ai";
import type { OpenPage } from "./HelpCenterModal";

/** Where each AI provider hands out its keys. */
export function AiKeyCards({ openPage }: { openPage: OpenPage }) {
  return (
    <section className="grid gap-2">
      <h4 className="font-bold text-lg">Where to Create an API Key (Official Provider Links)</h4>
      <p className="text-muted text-sm">
        0% Dizodad markup · One Gemini or OpenAI key covers Text, Vision &amp; Photos
      </p>
      {AI_KEY_GUIDE.map(({ id, name, badge, badgeTone, bestFor, steps, ...entry }) => {
        // Each guide id needs an entry in AI_PROVIDERS: destructuring an undefined one would throw
        // and take the whole list down with it.
        const { keyUrl, billingUrl, keyPlaceholder } = AI_PROVIDERS[id];
        // "as const" keeps the pairs as tuples, so url and label have definite positions when they
        // are unpacked below. The labels serve as React keys and must stay distinct within a card.
        const links = [
          [keyUrl, "Create API Key"],
          [entry.signupUrl, "Account"],
          [billingUrl, "Billing"],
        ] as const;
        // Each item is either its label or false. With scan and video support but no photos, the
        // array is label, false, label, and the filter leaves "Menu & Receipt OCR" and "2s Dish
        // Videos". Only false is removed, so the flags must be real booleans: an undefined one
        // would come through as an empty chip.
        const abilities = [
          entry.supportsMenuScan && "Menu & Receipt OCR",
          entry.supportsPhotos && "Dish Photos",
          entry.supportsVideos && "2s Dish Videos",
        ].filter((ability) => ability !== false);
        // The main button style goes to the link whose address equals keyUrl, so it follows the
        // address and not the position. The steps use their own text as React keys, so a guide
        // entry must not repeat a step word for word.
        return (
          <article key={id} className="grid gap-2 rounded-xl border border-line p-3 text-sm">
            <h5 className="flex flex-wrap items-center gap-2 font-bold text-base">
              {name} <span className={`chip ${badgeTone}`}>{badge}</span>
              <code className="font-normal text-sm">{keyPlaceholder}</code>
            </h5>
            <p>{bestFor}</p>
            <p className="flex flex-wrap items-center gap-1.5">
              {abilities.map((ability) => (
                <span key={ability} className="chip tone-neutral">
                  {ability}
                </span>
              ))}
              <span className="text-muted">· {entry.starterCost}</span>
            </p>
            <p className="flex flex-wrap gap-2">
              {links.map(([url, label]) => (
                <a
                  key={label}
                  href={url}
                  target="_blank"
                  rel="noopener noreferrer"
                  className={`btn btn-sm min-h-11 ${url === keyUrl ? "btn-primary" : ""}`}
                >
                  {label}
                </a>
              ))}
            </p>
            <details>
              <summary className="focus-ring flex min-h-11 cursor-pointer items-center rounded-lg font-semibold text-brand-text">
                Show {name} step-by-step key instructions
              </summary>
              <ol className="grid list-decimal gap-1 ps-5 pb-3">
                {steps.map((step) => (
                  <li key={step}>{step}</li>
                ))}
              </ol>
              <button
                type="button"
                className="btn btn-sm min-h-11"
                onClick={() =>
                  openPage(
                    AI_SETTINGS_PATH,
                    "Settings → Modules & Integrations → AI assistant",
                    "settings",
                  )
                }
              >
                Paste {name} key in AI Settings
              </button>
            </details>
          </article>
        );
      })}
    </section>
  );
}
