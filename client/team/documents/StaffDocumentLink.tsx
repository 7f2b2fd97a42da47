import { openStaffDocument } from "./staff-documents";

/** Reads like a link; its address is made when somebody follows it. */
export function StaffDocumentLink({ name, url }: { name: string; url: string }) {
  return (
    <button
      type="button"
      className="btn btn-ghost btn-sm min-w-0 max-w-full justify-start"
      onClick={() => openStaffDocument(url)}
    >
      📄 <span className="truncate underline">{name}</span>
    </button>
  );
}
