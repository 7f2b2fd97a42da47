/** Fields of a form that belong together. */
export function Group({ title, children }: { title: string; children: React.ReactNode }) {
  return (
    <fieldset className="grid min-w-0 grid-cols-1 gap-3">
      <legend className="label mb-2">{title}</legend>
      {children}
    </fieldset>
  );
}
