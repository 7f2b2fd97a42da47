/**
 * Offers two buttons that open or fold a whole set at once, and leaves the state of the set to the
 * caller. A button is disabled when its work is already done; with some parts open and others
 * folded both flags are false and both buttons work.
 */
type Props = {
  allExpanded: boolean;
  allCollapsed: boolean;
  onExpandAll: () => void;
  onCollapseAll: () => void;
  label?: string;
};

export function ExpandCollapseAllButtons({
  allExpanded,
  allCollapsed,
  onExpandAll,
  onCollapseAll,
  label = "sections",
}: Props) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend
    <div
      role="group"
      aria-label={`Expand or collapse ${label}`}
      className="flex gap-2 print:hidden"
    >
      <button
        type="button"
        className="btn btn-secondary btn-sm"
        disabled={allExpanded}
        onClick={onExpandAll}
      >
        Expand all
      </button>
      <button
        type="button"
        className="btn btn-secondary btn-sm"
        disabled={allCollapsed}
        onClick={onCollapseAll}
      >
        Collapse all
      </button>
    </div>
  );
}
