/*
 * A button for one id of the directory. `prefix` shapes only the text shown, while a click passes
 * on the bare `id`. `label` isn't displayed here but goes to the copy helper.
 */
import { Icon } from "../../core/ui/Icon";
import { copyIdToClipboard, formatDisplayId } from "./ids";

type Props = { prefix: "TNT" | "LOC" | "USR"; id: string; label: string; title: string };

/** Shows the short id and copies the whole one. */
export function CopyId({ prefix, id, label, title }: Props) {
  return (
    <button
      type="button"
      className="btn btn-ghost btn-xs px-0! font-mono text-muted"
      title={title}
      onClick={() => copyIdToClipboard(id, label)}
    >
      <span translate="no">{formatDisplayId(prefix, id)}</span>
      <Icon name="copy" size={14} />
    </button>
  );
}
