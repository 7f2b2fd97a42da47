/*
 * Fills the place of an empty list with an icon and a title, and adds the hint and the action only
 * where the caller gives them.
 */
import type { ReactNode } from "react";

type Props = { icon: ReactNode; title: string; hint?: ReactNode; action?: ReactNode };

export function EmptyState({ icon, title, hint, action }: Props) {
  return (
    <div className="grid content-center justify-items-center gap-2 px-4 py-10 text-center">
      <div className="text-[3rem] leading-none">{icon}</div>
      <h3 className="font-bold text-lg">{title}</h3>
      {hint && <p className="max-w-96 text-muted">{hint}</p>}
      {action && <div className="mt-3">{action}</div>}
    </div>
  );
}
