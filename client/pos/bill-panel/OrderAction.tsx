/**
 * Draws a large button with an icon above its name and passes `title`, `disabled` and `onClick`
 * straight to the `button` element.
 */
type Props = {
  icon: string;
  name: string;
  title: string;
  disabled?: boolean;
  onClick: () => void;
};

/** An entry of "More order actions". */
export function OrderAction({ icon, name, ...button }: Props) {
  return (
    <button type="button" className="btn min-h-20 flex-col gap-1 py-3" {...button}>
      <span className="text-2xl">{icon}</span>
      {name}
    </button>
  );
}
