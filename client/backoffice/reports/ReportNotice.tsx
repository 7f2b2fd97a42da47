import { Icon } from "../../core/ui/Icon";

type Props = { title: string; detail: string };

/** In place of a figure for which there is too little data. */
export function ReportNotice({ title, detail }: Props) {
  return (
    <div role="status" className="flex gap-3 rounded-xl bg-sunk p-4 text-sm">
      <Icon name="info" className="mt-0.5 text-info" />
      <div>
        <p className="font-bold">{title}</p>
        <p className="text-muted">{detail}</p>
      </div>
    </div>
  );
}
