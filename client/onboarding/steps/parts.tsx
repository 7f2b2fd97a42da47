/*
 * Holds the layout and choice cards that the onboarding steps are built from. StepPanel frames a
 * question and places a companion next to it, and the cards go inside as its children. RadioCards
 * and CheckCard are controlled: they report a new value through onChange and change their look
 * when the caller passes that value back. FixedCard and Picture display content and take no input.
 */
import { type ReactNode, useId } from "react";

type Head = { kicker: string; title: string; text: string };

/** One question's card, with what its answers will make beside it on wide screens. */
export function StepPanel({
  kicker,
  title,
  text,
  children,
  beside,
}: Head & { children: ReactNode; beside: ReactNode }) {
  // The zero minimum in the column sizes lets long content shrink instead of widening the page. On
  // large screens the companion column is sticky, which works because items-start keeps it at its
  // own height; stretched to the full row it would have no room to move. On smaller screens it
  // falls below the card.
  return (
    <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,3fr)_minmax(0,2fr)]">
      <section className="card grid grid-cols-1 gap-5 p-4 sm:p-6">
        <header>
          <p className="font-bold text-brand-text text-xs uppercase tracking-wide">{kicker}</p>
          <h2 className="font-extrabold text-xl sm:text-2xl">{title}</h2>
          <p className="text-muted">{text}</p>
        </header>
        {children}
      </section>
      <div className="lg:sticky lg:top-0">{beside}</div>
    </div>
  );
}

type Option<T> = {
  value: T;
  title: string;
  text: string;
  badge?: string;
  /**
   * A function, not a ready element, so the drawing can differ between the chosen and unchosen
   * state.
   */
  picture?: (isChosen: boolean) => ReactNode;
};
type RadioProps<T> = {
  label: string;
  /**
   * An empty string leaves the visible question out, as the tax pricing cards do; the label still
   * names the group for screen readers.
   */
  question: ReactNode;
  options: readonly Option<T>[];
  value: T;
  onChange: (value: T) => void;
  className?: string;
};

/**
 * Shared by radio and checkbox cards. The border and background follow the input inside through
 * has-checked, so the input must stay within the element bearing these classes. The focus outline
 * belongs here because the radio input itself is visually hidden and its own ring would not be
 * seen.
 */
const CARD =
  "flex cursor-pointer items-start gap-3 rounded-2xl border-2 border-line p-3 has-checked:border-brand-600 has-checked:bg-brand-soft has-focus-visible:outline-3";

/** One of several, each with a sentence about it. */
export function RadioCards<T extends string | boolean>(props: RadioProps<T>) {
  const { label, question, options, value, onChange, className = "" } = props;
  // Gives each rendered group its own input name. With a shared name the browser would treat two
  // groups on one page as one, and choosing in one would clear the other.
  const name = useId();
  return (
    <div role="radiogroup" aria-label={label} className="grid gap-2">
      {question && <p className="font-bold">{question}</p>}
      <div className={`grid gap-2 ${className}`}>
        {options.map((option) => {
          // Strict comparison keeps false a real choice: with value false, the option whose value
          // is false is marked. A value that matches no option leaves the whole group unchosen.
          const isChosen = option.value === value;
          // The key is turned into text because an option value may be a boolean, so true becomes
          // "true". Browsers select a radio with Space or the arrow keys; the key handler adds
          // Enter. Enter on the card already chosen calls onChange again with the same value, so
          // the caller's handler should tolerate repeats.
          return (
            <label key={String(option.value)} className={CARD}>
              <input
                type="radio"
                className="peer sr-only"
                name={name}
                checked={isChosen}
                onChange={() => onChange(option.value)}
                onKeyDown={({ key }) => key === "Enter" && onChange(option.value)}
              />
              {option.picture && <span className="w-24 shrink-0">{option.picture(isChosen)}</span>}
              <span className="min-w-0 flex-1">
                <span className="flex flex-wrap items-center gap-2 font-bold">
                  {option.title}
                  {option.badge && <span className="chip tone-success">{option.badge}</span>}
                </span>
                <span className="block text-muted text-sm">{option.text}</span>
              </span>
              <span
                aria-hidden
                className={`mt-0.5 grid size-6 shrink-0 place-items-center rounded-full border-2 font-bold text-xs ${isChosen ? "border-brand-600 bg-brand-600 text-white" : "border-line text-transparent"}`}
              >
                ✓
              </span>
            </label>
          );
        })}
      </div>
    </div>
  );
}

type CheckProps = {
  title: string;
  text?: string;
  checked: boolean;
  /**
   * Receives the new state as a plain boolean, so callers can put it straight into a patch without
   * touching the event.
   */
  onChange: (checked: boolean) => void;
};

export function CheckCard({ title, text, checked, onChange }: CheckProps) {
  // The input sits inside the label, so a click anywhere on the card toggles it and no id is
  // needed to link the two.
  return (
    <label className={CARD}>
      <input
        type="checkbox"
        className="checkbox checkbox-primary mt-0.5"
        checked={checked}
        onChange={(event) => onChange(event.target.checked)}
      />
      <span className="min-w-0 flex-1">
        <span className="block font-bold">{title}</span>
        {text && <span className="block text-muted text-sm">{text}</span>}
      </span>
    </label>
  );
}

/** What every restaurant has. */
export function FixedCard({ title, text, chip }: { title: string; text?: string; chip: string }) {
  // There is no input and no CARD styling, so it neither takes focus nor looks clickable beside
  // the cards that can be switched.
  return (
    <div className="flex items-start gap-3 rounded-2xl border-2 border-line bg-sunk p-3">
      <span className="min-w-0 flex-1">
        <span className="block font-bold">{title}</span>
        {text && <span className="block text-muted text-sm">{text}</span>}
      </span>
      <span className="chip tone-success">{chip}</span>
    </div>
  );
}

/** A drawing with a word to it. */
export function Picture({
  name,
  alt,
  children,
}: {
  /**
   * Becomes part of the image path: "welcome" loads /onboarding/welcome.webp, so a file of that
   * name must exist among the public assets.
   */
  name: string;
  alt: string;
  children?: ReactNode;
}) {
  // Hidden below the large breakpoint, the same one at which StepPanel turns to two columns, so on
  // small screens the drawing does not push in under the questions. Width and height give the
  // browser the proportions before the image has loaded.
  return (
    <figure className="card grid gap-3 overflow-hidden p-0 max-lg:hidden">
      <img src={`/onboarding/${name}.webp`} alt={alt} width={640} height={400} className="w-full" />
      {children && <figcaption className="grid gap-1 px-4 pb-4 text-sm">{children}</figcaption>}
    </figure>
  );
}
