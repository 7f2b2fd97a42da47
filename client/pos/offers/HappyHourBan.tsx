/**
 * Shows which happy hour is running and, as its children, why another offer is blocked. An end
 * time of "18:30:00" appears as "until 18:30"; null leaves that part out.
 */
type Props = { happyHour: { name: string; end_time: string | null }; children: string };

/** An offer that keeps others away. */
export function HappyHourBan({ happyHour, children }: Props) {
  return (
    <div className="tone-loyalty flex gap-3 rounded-xl px-4 py-3">
      <span className="text-2xl">🍹</span>
      <div>
        <strong>
          Happy Hour Active: {happyHour.name}
          {happyHour.end_time && ` (until ${happyHour.end_time.slice(0, 5)})`}
        </strong>
        <p className="text-sm">{children}</p>
      </div>
    </div>
  );
}
