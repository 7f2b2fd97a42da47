/*
 * Lays out pages shown before sign-in: a centred card that fills the height below the top safe
 * area, and a heading with the product name to place inside it. Neither part holds state.
 */
import type { ReactNode } from "react";

/** The one card in the middle of a page that opens before anybody is signed in. */
export function EntryCard({
  className = "",
  children,
}: {
  className?: string;
  children: ReactNode;
}) {
  return (
    <main className="login-bg scroll-y grid h-[calc(100dvh-env(safe-area-inset-top))] p-4 pb-[max(1rem,env(safe-area-inset-bottom))]">
      <div
        className={`card m-auto grid w-full max-w-md gap-5 rounded-3xl p-6 shadow-xl sm:p-8 ${className}`}
      >
        {children}
      </div>
    </main>
  );
}

/**
 * `children` is the line under the name. It lands in a paragraph, so it should be text or inline
 * elements.
 */
export function WordMark({ children }: { children: ReactNode }) {
  return (
    <header className="grid justify-items-center gap-1 text-center">
      <span className="mb-1 grid size-16 place-items-center rounded-2xl bg-[var(--kv-yolk)] text-4xl">
        🍽️
      </span>
      <h1 className="font-extrabold text-3xl tracking-tight">Dizodad</h1>
      <p className="text-muted">{children}</p>
    </header>
  );
}
