/*
 * Lists the shared reward programs and lets a manager have the restaurant follow or leave them.
 * Whether one is followed is read from the restaurant ids on the program itself, so a click
 * doesn't alter the row directly. It calls a database function and, once that has succeeded,
 * announces the change to those who show programs.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { useRecordsChanged } from "../../core/records/changes";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import type { PlatformRewardProgram } from "./program";
import { usePlatformRewardPrograms } from "./queries";

type Props = { restaurant: Restaurant; canManage: boolean };

/** The shared programs, which a restaurant follows or leaves. */
export function PlatformPrograms({ restaurant, canManage }: Props) {
  const { data: programs = [] } = usePlatformRewardPrograms();
  const changed = useRecordsChanged();
  // Holds one program's id, so only the button of that program is disabled during its request.
  const [busyId, setBusyId] = useState<string>();

  // `follows` is the state that is wanted, not the present one: the button passes the opposite of
  // `isFollowed`, so a click on a followed program sends false and ends with "Opted out of".
  async function toggleProgramParticipation({ id, name }: PlatformRewardProgram, follows: boolean) {
    setBusyId(id);
    const { error } = await supabase.rpc("follow_reward_program", {
      p_program: id,
      p_restaurant: restaurant.id,
      p_follows: follows,
    });
    // Cleared before the error is looked at, so that the button can be used again after a failure
    // too.
    setBusyId(undefined);
    if (error) return showToast(`Failed to update participation: ${error.message}`, "err");
    showToast(
      follows
        ? `✓ ${restaurant.name} is now participating in "${name}"!`
        : `Opted out of "${name}"`,
    );
    // The same record name that the hub announces for its own writes, so listeners for program
    // changes hear of this one as well. A failure has returned before this point.
    changed("loyalty_programs");
  }

  return (
    <section className="grid grid-cols-1 gap-3">
      <header>
        <h3 className="kv-section-title">
          🌐 Platform Global & 🏢 Restaurant Group Programs (Opt-In / Follow):
        </h3>
        <p className="text-muted text-sm">
          Choose which Global or Group programs {restaurant.name} follows. While one of them counts
          here, guests have its shared balance; the points they hold at your restaurant wait.
        </p>
      </header>
      {programs.map((program) => {
        const isFollowed = program.participating_restaurant_ids.includes(restaurant.id);
        return (
          <div
            key={program.id}
            className={`kv-list-row flex flex-wrap items-center gap-3 px-4 py-3 ${isFollowed ? "tone-success" : ""}`}
          >
            <div className="min-w-0 flex-1 basis-72">
              <p className="flex flex-wrap items-center gap-2">
                <strong>{program.name}</strong>
                <span className="chip">{platformScopeLabel(program)}</span>
                {isFollowed && <span className="chip tone-success-solid">✓ Following</span>}
              </p>
              <p className="text-sm">{program.description || "Coalition loyalty program"}</p>
              <p className="text-sm opacity-80">
                Earn {program.earn_points} pts/{program.spend_unit} · 1 pt ={" "}
                {program.redeem_value_per_point} · Welcome +{program.welcome_bonus_points} pts · Max{" "}
                {program.max_bill_discount_pct}% off
              </p>
            </div>
            {canManage && (
              <button
                type="button"
                className="btn btn-sm"
                disabled={busyId === program.id}
                onClick={() => toggleProgramParticipation(program, !isFollowed)}
              >
                {isFollowed ? "Opt Out" : "＋ Follow Program"}
              </button>
            )}
          </div>
        );
      })}
    </section>
  );
}

/**
 * A group without a name, be it null or empty, reads "🏢 Group: Multi-Restaurant". Any scope other
 * than the two that are tested for counts as platform-wide.
 */
export function platformScopeLabel({
  program_scope,
  group_name,
}: Pick<PlatformRewardProgram, "program_scope" | "group_name">) {
  if (program_scope === "restaurant_group") return `🏢 Group: ${group_name || "Multi-Restaurant"}`;
  return program_scope === "single_restaurant" ? "🏪 Single Restaurant" : "🌐 Platform Global";
}
