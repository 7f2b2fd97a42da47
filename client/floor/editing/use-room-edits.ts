import { useQueryClient } from "@tanstack/react-query";
import { useMemo, useRef, useState } from "react";
import type { Json } from "../../../backend/schema";
import { supabase } from "../../core/backend/supabase";
import { holdPage } from "../../core/page-holds";
import { isPlainObject } from "../../core/plain-object";
import { recordsChanged } from "../../core/records/changes";
import { patchFloorPlans, replaceTables } from "../../core/records/tables";
import { keptWrites } from "../../core/session/kept-writes";
import { elementsOf } from "../layout/floor-objects";
import type { DiningTable, FloorPlan } from "../rows";
import { editTables, joinEdits, type RoomEdit } from "./room-edit";

type Step = { planId: string; edit: RoomEdit };
export type SavingState = "saved" | "saving" | "offline";

const RETRY_MS = 3000;

type Source = {
  restaurantId: string;
  plan: FloorPlan | undefined;
  /** Every table of the restaurant. */
  tables: readonly DiningTable[];
  onError: (text: string | null) => void;
};

/**
 * The room as the drawing board shows it: what is stored, and on top of it every step that is still on its
 * way. Steps are stored in their order, one request at a time; those that come meanwhile travel together.
 */
export function useRoomEdits({ restaurantId, plan, tables: stored, onError }: Source) {
  const cache = useQueryClient();
  const queue = useRef<readonly Step[]>([]);
  const sending = useRef<Promise<void> | null>(null);
  const [unsaved, setUnsaved] = useState<readonly Step[]>([]);
  const [isOffline, setIsOffline] = useState(false);

  const allTables = useMemo(
    () =>
      unsaved.reduce(
        (tables, { planId, edit }) =>
          editTables(tables, edit, { restaurant_id: restaurantId, floor_plan_id: planId }),
        stored,
      ),
    [unsaved, stored, restaurantId],
  );
  const elements = useMemo(
    () =>
      unsaved.findLast(({ planId, edit }) => planId === plan?.id && edit.elements)?.edit.elements ??
      elementsOf(plan),
    [unsaved, plan],
  );

  function setQueue(steps: readonly Step[]) {
    queue.current = steps;
    setUnsaved(steps);
  }

  async function send() {
    const bring = keptWrites(restaurantId, "floor_edit");
    /** Steps of a refused journey, which go once more, each by itself: one may not take the others along. */
    let alone = 0;
    for (;;) {
      const planId = queue.current[0]?.planId;
      if (!planId) return;
      const elsewhere = queue.current.findIndex((step) => step.planId !== planId);
      const together = elsewhere < 0 ? queue.current : queue.current.slice(0, elsewhere);
      const batch = alone > 0 ? together.slice(0, 1) : together;
      const edit = batch.map((step) => step.edit).reduce(joinEdits);
      const layout = {
        p_floor_plan: planId,
        p_elements: edit.elements as unknown as Json,
        p_tables: [...(edit.tables ?? [])].map(([id, change]) => ({
          id,
          ...change,
        })) as unknown as Json,
        p_added: (edit.added ?? []) as unknown as Json,
        p_removed: [...(edit.removed ?? [])],
        p_elements_seen: edit.elementsSeen as unknown as Json,
      };
      const { error, status } = await bring(() => supabase.rpc("save_floor_layout", layout));
      if (error && !status) {
        setIsOffline(true);
        await new Promise((resolve) => setTimeout(resolve, RETRY_MS));
        continue;
      }
      setIsOffline(false);
      if (error && batch.length > 1) {
        alone = batch.length;
        continue;
      }
      alone = Math.max(0, alone - 1);
      // A read that began before would bring the old room back.
      await cache.cancelQueries({ queryKey: ["tables"] });
      if (error) onError(error.message);
      else keep(planId, edit);
      setQueue(queue.current.slice(batch.length));
      if (error || edit.added?.length || edit.removed?.length) recordsChanged(cache, "floor_plans");
    }
  }

  function keep(planId: string, edit: RoomEdit) {
    replaceTables(cache, restaurantId, (tables) =>
      editTables(tables, edit, { restaurant_id: restaurantId, floor_plan_id: planId }),
    );
    if (!edit.elements) return;
    patchFloorPlans(cache, restaurantId, (other) => {
      if (other.id !== planId) return other;
      const layout = isPlainObject(other.layout) ? other.layout : {};
      return { ...other, layout: { ...layout, elements: edit.elements } as unknown as Json };
    });
  }

  const saving: SavingState = unsaved.length === 0 ? "saved" : isOffline ? "offline" : "saving";
  return {
    allTables,
    elements,
    saving,
    /** Shows at once; stored as soon as the steps before it are. */
    edit(edit: RoomEdit) {
      if (!plan) return;
      const step = edit.elements ? { ...edit, elementsSeen: elements } : edit;
      setQueue([...queue.current, { planId: plan.id, edit: step }]);
      if (sending.current) return;
      // Also when a colleague has the screen meanwhile, and another one is open.
      const release = holdPage();
      sending.current = send().finally(() => {
        sending.current = null;
        release();
      });
    },
  };
}
