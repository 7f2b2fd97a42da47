type Props = { note: string | null | undefined };

/** What the head office wrote about a guest's review, for those who lead the outlet. */
export function HeadOfficeNote({ note }: Props) {
  if (!note) return null;
  return (
    <p className="tone-info rounded-xl p-3 text-sm [overflow-wrap:anywhere]">
      <strong>🏢 From the head office:</strong> <span translate="no">{note}</span>
    </p>
  );
}
