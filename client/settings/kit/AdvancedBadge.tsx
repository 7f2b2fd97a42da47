/**
 * Renders a neutral "Advanced" chip; `className` adds classes to it.
 */
export function AdvancedBadge({ className = "" }: { className?: string }) {
  return <span className={`chip tone-neutral ${className}`}>Advanced</span>;
}
