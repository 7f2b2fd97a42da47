/*
 * Shows one guide from top to bottom: heading, picture, settings links, steps, features, tips and
 * questions. The guide is translated as a whole first, and the parts are then laid out from that
 * result. Buttons that lead to a page go through openPage, which the modal supplies, so the
 * permission check and the closing of the help happen there and not here. Pictures that fail are
 * remembered in a set shared by the whole module, which outlives the single reader.
 */
import { type ReactNode, useState } from "react";
import { useLocation } from "react-router";
import { Icon } from "../../core/ui/Icon";
import { AiKeyCards } from "./AiKeyCards";
import type { OpenPage } from "./HelpCenterModal";
import type { HelpGuide } from "./help-guide";
import { useHelpLanguage } from "./help-language";

/** Pictures that didn't load; they aren't asked for again until the page is. */
const missingPictures = new Set<string>();

type Props = { guide: HelpGuide; openPage: OpenPage };

/**
 * The untranslated guide keeps a name of its own because the fallback label of the open button is
 * built from it. The first word of the English title is taken, so "Cash Drawer & Z-Reports" gives
 * "Open Cash", and that phrase is then handed to say. Taking the word from a translated title
 * would give say a different phrase for each language.
 */
export function GuideReader({ guide: english, openPage }: Props) {
  const say = useHelpLanguage();
  const guide = say(english);
  // The open button is hidden only on an exact match. On a page below the guide's path, or on
  // another page that the guide covers, it stays: on /payments the "pos" guide still offers to
  // open /pos.
  const { pathname } = useLocation();
  // Links and features are optional in a guide. The empty defaults let the length checks below
  // drop their sections without a test for undefined.
  const {
    id,
    path,
    perm,
    title,
    steps,
    tips,
    faqs,
    internalLinks = [],
    featureCatalog: features = [],
  } = guide;

  // React keys come from the content, so step titles, feature titles, link paths, tips and
  // questions must each be unique within one guide. Features can't be keyed by path, as several of
  // them lead to /menu. A step title such as "2. Choose who provides the AI" loses its "2. ", and
  // the circle shows place + 1 instead, so the order of the array decides the number that is seen.
  return (
    <article className="grid gap-5 pb-2">
      <header className="grid gap-2">
        <div className="flex flex-wrap items-center gap-2">
          <Icon name={guide.icon} size={24} className="text-brand-text" />
          <h3 className="min-w-0 font-bold text-xl">{title}</h3>
          <span className="chip tone-neutral">
            {say("{n} min read").replace("{n}", String(guide.readMinutes))}
          </span>
        </div>
        <p>{guide.summary}</p>
        {pathname !== path && (
          <button
            type="button"
            className="btn btn-primary justify-self-start"
            onClick={() => openPage(path, title, perm)}
          >
            {guide.openLabel ?? say(`Open ${/\w+/.exec(english.title)}`)}{" "}
            <Icon name="arrow-right" size={18} />
          </button>
        )}
      </header>
      {guide.screenshotUrl && (
        <Picture
          key={guide.screenshotUrl}
          url={guide.screenshotUrl}
          title={title}
          caption={guide.screenshotCaption}
        />
      )}
      {internalLinks.length > 0 && (
        <Section icon="settings" title={guide.internalLinksTitle ?? "Open in Settings"}>
          {guide.internalLinksDesc && <p className="text-muted">{guide.internalLinksDesc}</p>}
          {internalLinks.map((link) => (
            <button
              key={link.path}
              type="button"
              className={`btn h-auto justify-start gap-3 py-2 text-start ${link.primary ? "btn-primary" : ""}`}
              onClick={() => openPage(link.path, link.label, link.perm)}
            >
              <Icon name={link.icon ?? "arrow-right"} />
              <span className="min-w-0 whitespace-normal leading-snug">
                {link.label}
                {link.sublabel && (
                  <span className="block font-normal text-sm">{link.sublabel}</span>
                )}
              </span>
            </button>
          ))}
        </Section>
      )}
      <Section
        title={
          id === "ai"
            ? say("How to Activate AI Features (Step-by-Step)")
            : say("Step-by-step workflow")
        }
      >
        <ol className="grid gap-2">
          {steps.map((step, place) => (
            <li key={step.title} className="flex gap-3 rounded-xl bg-sunk p-3">
              <span className="tone-primary-solid grid size-8 shrink-0 place-items-center rounded-full font-bold">
                {place + 1}
              </span>
              <span className="min-w-0">
                {/* The circle says the number already. */}
                <strong className="block">{step.title.replace(/^\d+\. /, "")}</strong>
                {step.desc}
              </span>
            </li>
          ))}
        </ol>
      </Section>
      {guide.showAiProviderKeys && <AiKeyCards openPage={openPage} />}
      {features.length > 0 && (
        <Section title={guide.featureCatalogTitle ?? "Features in the App"}>
          <ul className="grid gap-2 sm:grid-cols-2">
            {features.map((feature) => (
              <li
                key={feature.title}
                className="grid content-start gap-1 rounded-xl border border-line p-3 text-sm"
              >
                <strong className="flex items-start gap-2 text-base leading-snug">
                  <Icon name={feature.icon} size={18} className="mt-0.5" /> {feature.title}
                </strong>
                <p className="text-muted">{feature.desc}</p>
                <button
                  type="button"
                  className="focus-ring min-h-11 justify-self-start rounded-lg text-start font-semibold text-brand-text"
                  onClick={() => openPage(feature.path, feature.title, feature.perm)}
                >
                  Open {feature.whereLabel}
                </button>
              </li>
            ))}
          </ul>
        </Section>
      )}
      <Section icon="sparkles" title={say("Practical tips")}>
        <ul className="grid list-disc gap-1.5 ps-5">
          {tips.map((tip) => (
            <li key={tip}>{tip}</li>
          ))}
        </ul>
      </Section>
      <Section title={say("Common questions")}>
        {faqs.map(({ q, a }) => (
          <div key={q} className="rounded-xl border border-line p-3">
            <h5 className="font-bold">{q}</h5>
            <p>{a}</p>
          </div>
        ))}
      </Section>
    </article>
  );
}

type SectionProps = { title: string; icon?: string; children: ReactNode };

/**
 * Gives the parts of a guide the same h4 heading, one level below the guide's h3; the questions
 * inside use h5. Keep the levels in step, since screen readers navigate by them.
 */
function Section({ title, icon, children }: SectionProps) {
  return (
    <section className="grid gap-2">
      <h4 className="flex items-center gap-2 font-bold text-lg">
        {icon && <Icon name={icon} size={18} />} {title}
      </h4>
      {children}
    </section>
  );
}

/**
 * The caption may be undefined but must still be passed, so a caller can't forget it unnoticed.
 */
type PictureProps = { url: string; title: string; caption: string | undefined };

/**
 * The reader gives this a key made of the URL. Moving to a guide with another picture therefore
 * mounts a new Picture, and a failure of the last one doesn't hide the next.
 */
function Picture({ url, title, caption }: PictureProps) {
  // The set is read at mount only. A URL that failed earlier starts out as missing, so no img is
  // rendered and no request is made.
  const [isMissing, setIsMissing] = useState(missingPictures.has(url));
  // Leaves out the caption together with the image, so no text remains that describes nothing.
  if (isMissing) return null;
  return (
    <figure className="grid gap-1.5">
      <img
        src={url}
        alt={title}
        width={760}
        height={500}
        loading="lazy"
        className="h-auto w-full rounded-xl border border-line"
        onError={() => {
          // The set remembers the failure for later mounts, but changing it doesn't render
          // anything. The state below is what takes this picture away now.
          missingPictures.add(url);
          setIsMissing(true);
        }}
      />
      <figcaption className="text-muted text-sm">{caption}</figcaption>
    </figure>
  );
}
