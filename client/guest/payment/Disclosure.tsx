/*
 * Two small building blocks for the payment screens: a foldable section and a list of labelled
 * facts. The browser's own `details` element keeps the open state, so no React state is needed.
 */
import type { ReactNode } from "react";

type Props = { title: string; aside?: ReactNode; children: ReactNode };

/** What few guests need, folded away. */
export const Disclosure = ({ title, aside, children }: Props) => (
  <details className="rounded-xl border border-line px-3 text-sm">
    <summary className="flex min-h-11 cursor-pointer items-center justify-between gap-3">
      <span className="font-semibold">{title}</span>
      <span className="min-w-0 truncate text-muted">{aside}</span>
    </summary>
    <div className="pb-3">{children}</div>
  </details>
);

/**
 * The label is also the React key, so it must be unique within one list. A value may be false,
 * null or an empty string, which lets callers write `condition && text` inline.
 */
type Fact = readonly [label: string, value: ReactNode];

/** Facts without a value are left out. */
export const Facts = ({ facts }: { facts: readonly Fact[] }) => (
  <dl className="grid gap-1">
    {facts.map(
      ([label, value]) =>
        value && (
          <div key={label} className="flex justify-between gap-4">
            <dt className="text-muted">{label}</dt>
            <dd className="min-w-0 text-end font-semibold [overflow-wrap:anywhere]">{value}</dd>
          </div>
        ),
    )}
  </dl>
);
