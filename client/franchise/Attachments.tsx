/*
 * Lists a record's files as links with name and size, under an optional title.
 */
import { attachmentsOf, formatFileSize } from "./media";

/** Links to a record's files, each in a tab of its own. */
export function Attachments({ files, title }: { files: unknown; title?: string }) {
  // The record's value is of unknown shape, so `attachmentsOf` turns it into a list first. If that
  // is empty, the title is left out too.
  const known = attachmentsOf(files);
  if (known.length === 0) return null;
  return (
    <div className="grid gap-1">
      {title && <strong className="text-sm">{title}</strong>}
      {known.map((file) => (
        <a
          key={file.url}
          href={file.url}
          target="_blank"
          rel="noopener noreferrer"
          className="flex flex-wrap justify-between gap-2 rounded-lg bg-sunk px-3 py-2 text-sm"
          translate="no"
        >
          <span>{`📄 ${file.name}`}</span>
          <span>{`${formatFileSize(file.size_bytes)} ↗`}</span>
        </a>
      ))}
    </div>
  );
}
