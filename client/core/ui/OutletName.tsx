type Props = { name: string; className?: string };

/** Outlets of a chain differ in their last word: where a name is too long, what stands before it gives way. */
export function OutletName({ name, className = "" }: Props) {
  const end = name.lastIndexOf(" ") + 1;
  return (
    <span className={`flex min-w-0 whitespace-pre ${className}`} title={name} translate="no">
      <span className="overflow-hidden text-ellipsis">{name.slice(0, end)}</span>
      <span className="max-w-full shrink-0 truncate">{name.slice(end)}</span>
    </span>
  );
}
