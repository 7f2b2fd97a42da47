/*
 * Publishes, lists and rolls back the workflow versions of a restaurant through Supabase.
 * publishServiceWorkflow makes a settings patch of the draft and hands it to a database function,
 * or saves it as ordinary settings where that function is missing. The answers of both database
 * functions pass through readAnswer, so an error they report reaches the caller as a value. The
 * list is a plain read, which useWorkflowVersions caches for the screen.
 */
import { useQuery } from "@tanstack/react-query";
import type { Json } from "../../../../backend/schema";
import { supabase } from "../../../core/backend/supabase";
import { isPlainObject } from "../../../core/plain-object";
import type { Restaurant } from "../../../core/session/app-context";
import { isMissingRpcError, saveRestaurantSettings } from "../../../core/session/settings";
import { buildWorkflowSettingsPatch } from "../../../core/workflows/journeys";
import type { ServiceWorkflows } from "../../../core/workflows/steps";

type Published = { error: { message: string } | null; versionNumber?: number };
type Publish = {
  restaurant: Pick<Restaurant, "id" | "settings">;
  draft: ServiceWorkflows;
  /** What was published when somebody began to edit: a colleague may have changed another journey since. */
  shown?: ServiceWorkflows;
  /**
   * A blank summary counts as none and is sent as null.
   */
  summary?: string;
};

/** The one way to put edited journeys in force. */
export async function publishServiceWorkflow(publish: Publish): Promise<Published> {
  const { restaurant, draft, shown } = publish;
  const patch = buildWorkflowSettingsPatch(restaurant.settings, draft);
  const summary = publish.summary?.trim() || null;
  const { workflows, qr, kitchen_flow } = restaurant.settings;
  // The shown journeys go through the same builder as the draft, so the two arrive in the same
  // form. Absent values are sent as null, because JSON would drop an undefined argument
  // altogether.
  const answer = await supabase.rpc("publish_restaurant_workflow", {
    p_restaurant_id: restaurant.id,
    p_workflows: patch.workflows as Json,
    p_kitchen_patch: (patch.kitchen_flow ?? null) as Json,
    p_summary: summary,
    p_shown: (shown
      ? buildWorkflowSettingsPatch(restaurant.settings, shown).workflows
      : null) as Json,
    p_opened: { workflows, qr, kitchen_flow } as Json,
  });
  // Only a missing function leads on to the fallback. Any other error is final, so a refused
  // publish isn't tried again by the other way.
  if (!isMissingRpcError(answer.error?.message)) return readAnswer(answer);

  // A back end from before the versions keeps the journeys with the other settings.
  const { error } = await saveRestaurantSettings({
    restaurantId: restaurant.id,
    settings: patch,
    section: "workflow",
    summary: summary ?? "Published service workflow",
  });
  return { error };
}

export async function rollbackWorkflow(restaurantId: string, versionId: string) {
  const target = { p_restaurant_id: restaurantId, p_version_id: versionId };
  return readAnswer(await supabase.rpc("rollback_restaurant_workflow", target));
}

function readAnswer({
  data,
  error,
}: {
  data: unknown;
  error: { message: string } | null;
}): Published {
  if (error) return { error: { message: error.message } };
  // The number is taken only if the answer really holds one. Otherwise the key is left out, as it
  // is after the fallback.
  const number = isPlainObject(data) ? data.version_number : undefined;
  return { error: null, ...(typeof number === "number" && { versionNumber: number }) };
}

/** The newest first: it is the one in force. Of the journeys only their preset, for they are long. */
export async function listWorkflowVersions(restaurantId: string, limit = 30) {
  const { data } = await supabase
    .from("restaurant_workflow_versions")
    .select(
      "id, version_number, summary, kitchen_snapshot, published_at, preset:workflows->>active_preset",
    )
    .eq("restaurant_id", restaurantId)
    .order("version_number", { ascending: false })
    .limit(limit);
  return data ?? [];
}
/**
 * Derived from the query, so a column added to or taken from the select changes this type, too.
 */
export type WorkflowVersion = Awaited<ReturnType<typeof listWorkflowVersions>>[number];

export function useWorkflowVersions(restaurantId: string) {
  return useQuery({
    queryKey: ["workflow_versions", restaurantId],
    // Only the id is passed on, so the list keeps its default limit of 30.
    queryFn: () => listWorkflowVersions(restaurantId),
  });
}
