import { Icon } from "../ui/Icon";

/** Stands right below its field, which names it with `aria-describedby`. */
export function FieldError({ id, message }: { id: string; message?: string }) {
  if (!message) return null;
  return (
    <p id={id} role="alert" className="flex items-center gap-1 text-danger text-sm">
      <Icon name="warning" size={16} className="shrink-0" /> {message}
    </p>
  );
}
