/*
 * Lists the platform's modules by category and switches each on or off for every restaurant. Which
 * modules exist comes from the catalogue in code; the database supplies only the stored switches,
 * and the two meet in isOn. A click goes through toggle to an RPC, and the new state appears once
 * the stored switches have been read again. List and cards are two layouts around the same chip
 * and button.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { isPlainObject } from "../../core/plain-object";
import { showToast } from "../../core/toast";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { useRowExpansion } from "../../core/ui/row-expansion";
import type { ConsoleInputs } from "../console/tabs";
import { PLATFORM_MODULE_CATEGORIES, PLATFORM_MODULES } from "./catalogue";

type Module = (typeof PLATFORM_MODULES)[number];

/**
 * The key begins with "platform", so the broad invalidation after a toggle reaches this query as
 * well.
 */
const useModuleSwitches = () =>
  useQuery({
    queryKey: ["platform", "modules"],
    // A refused read is thrown and becomes the query's error, while a table without a row just
    // gives null.
    queryFn: async () => {
      const { data } = await supabase
        .from("platform_settings")
        .select("enabled_modules")
        .maybeSingle()
        .throwOnError();
      const stored = data?.enabled_modules;
      // Without a settings row, or with a value that isn't a plain object, no switches count as
      // stored, and isOn then takes every module as on.
      return isPlainObject(stored) ? stored : {};
    },
  });

/** Opens and closes parts of the system for every restaurant at once. */
export function GlobalModulesTab({ viewMode }: Pick<ConsoleInputs, "viewMode">) {
  // isPending covers the wait for the first answer, isFetching later reads too. A refresh
  // therefore leaves the modules on screen and only disables its own button.
  const { data: stored = {}, isPending, isFetching, refetch } = useModuleSwitches();
  const cache = useQueryClient();
  // Keys of the modules with a request under way. It's a list because several can be switched at
  // the same time, each locking only its own button.
  const [saving, setSaving] = useState<readonly string[]>([]);
  const groups = useCollapsibleGroups(PLATFORM_MODULE_CATEGORIES);
  const rows = useRowExpansion();
  // Only a stored false turns a module off. A key that was never stored counts as on, so a module
  // new to the catalogue starts active.
  const isOn = ({ key }: Module) => stored[key] !== false;

  async function toggle(module: Module) {
    // The wanted state is the opposite of the one on screen: a module without a stored switch is
    // on, so its first click sends false.
    const p_enabled = !isOn(module);
    // Builds on the latest list and not on the one from this render. With "a" still saving, a
    // click on "b" gives both keys instead of losing one.
    setSaving((keys) => [...keys, module.key]);
    const { error } = await supabase.rpc("platform_toggle_module", {
      p_module: module.key,
      p_enabled,
    });
    // A refusal by the database comes back as a value and isn't thrown, so the key is still
    // removed from the saving list below.
    if (error) showToast(`Failed to update module status: ${error.message}`, "err");
    else {
      showToast(`Module "${module.key}" ${p_enabled ? "enabled" : "disabled"} globally`);
      // Awaited so that the button says "Saving…" until the switches on screen are read again;
      // released sooner, it would offer the old action for a moment. Keys match by whole elements,
      // so "platform" doesn't cover "platform_status".
      await Promise.all([
        cache.invalidateQueries({ queryKey: ["platform"] }),
        cache.invalidateQueries({ queryKey: ["platform_status"] }),
      ]);
    }
    // Takes out this module alone, as others may still be saving.
    setSaving((keys) => keys.filter((key) => key !== module.key));
  }
  // Both layouts call this. The accessible label carries the module's name, because the visible
  // words are the same from one button to the next.
  const switchButton = (module: Module) => {
    const isSaving = saving.includes(module.key);
    return (
      <button
        type="button"
        className={`btn btn-sm ${isOn(module) ? "text-danger" : "btn-primary"}`}
        aria-label={`${isOn(module) ? "Deactivate" : "Activate"} ${module.name}`}
        disabled={isSaving}
        onClick={() => toggle(module)}
      >
        {isSaving ? "Saving…" : isOn(module) ? "Deactivate" : "Activate Module"}
      </button>
    );
  };
  // Reads the stored switches and not the saving list, so the chip keeps the old state while a
  // request is under way.
  const stateChip = (module: Module) =>
    isOn(module) ? (
      <span className="chip tone-success">● Active Globally</span>
    ) : (
      <span className="chip tone-neutral">○ Disabled</span>
    );

  return (
    <div className="grid grid-cols-1 gap-4">
      <header className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-72">
          <h2 className="kv-section-title">🎛️ Global Platform Modules</h2>
          <p className="text-muted text-sm">
            Activate or deactivate modules across all restaurant tenants and platforms. Toggling a
            module off safely disables its visibility and active workflows network-wide.
          </p>
        </div>
        {viewMode === "list" && (
          <ExpandCollapseAllButtons
            label="module categories"
            allExpanded={groups.allExpanded}
            allCollapsed={groups.allCollapsed}
            onExpandAll={groups.expandAll}
            onCollapseAll={groups.collapseAll}
          />
        )}
        <button
          type="button"
          className="btn btn-sm"
          disabled={isFetching}
          onClick={() => refetch()}
        >
          ⟳ Refresh Status
        </button>
      </header>
      {isPending && <LoadingRows />}
      {!isPending &&
        PLATFORM_MODULE_CATEGORIES.map((category) => {
          // A module appears only under a category listed in PLATFORM_MODULE_CATEGORIES, and
          // within it in catalogue order.
          const modules = PLATFORM_MODULES.filter((module) => module.category === category);
          // Every view mode other than "list" gives cards. Cards don't fold, which is why the
          // header shows the buttons for expanding and collapsing only for the list.
          return viewMode === "list" ? (
            <CollapsibleSection
              key={category}
              title={category}
              count={modules.length}
              open={groups.isOpen(category)}
              onToggle={() => groups.toggle(category)}
            >
              <div className="kv-list">
                {modules.map((module) => (
                  <ExpandableListRow
                    key={module.key}
                    toggleLabel={`Toggle ${module.name} details`}
                    open={rows.isExpanded(module.key)}
                    onToggle={() => rows.toggleRow(module.key)}
                    summary={
                      <span className="flex items-center gap-3">
                        <ModuleIcon module={module} />
                        <span className="grid min-w-0 gap-0.5">
                          <span className="flex flex-wrap items-center gap-x-3 gap-y-1">
                            <strong>{module.name}</strong>
                            {stateChip(module)}
                          </span>
                          <span className="text-muted text-sm">{module.tagline}</span>
                        </span>
                      </span>
                    }
                    actions={switchButton(module)}
                  >
                    <p>{module.description}</p>
                    <p className="mt-1 text-muted text-sm">
                      id: <code translate="no">{module.key}</code>
                    </p>
                  </ExpandableListRow>
                ))}
              </div>
            </CollapsibleSection>
          ) : (
            <section key={category} className="grid gap-3">
              <h3 className="font-bold text-muted text-sm uppercase tracking-wide">{category}</h3>
              <div className="grid gap-3 sm:grid-cols-2 xl:grid-cols-3">
                {modules.map((module) => (
                  <article
                    key={module.key}
                    className={`card flex flex-col gap-3 ${isOn(module) ? "" : "kv-off"}`}
                  >
                    <div className="flex items-start gap-3">
                      <ModuleIcon module={module} />
                      <div className="grid min-w-0 justify-items-start gap-1">
                        <h4 className="font-bold">{module.name}</h4>
                        {stateChip(module)}
                      </div>
                    </div>
                    <p className="text-sm">{module.tagline}</p>
                    <p className="line-clamp-3 flex-1 text-muted text-sm">{module.description}</p>
                    <footer className="flex flex-wrap items-center justify-between gap-2">
                      <span className="text-muted text-sm">
                        id: <code translate="no">{module.key}</code>
                      </span>
                      {switchButton(module)}
                    </footer>
                  </article>
                ))}
              </div>
            </section>
          );
        })}
    </div>
  );
}

/**
 * Hidden from screen readers, since the module's name stands beside it in both layouts.
 */
const ModuleIcon = ({ module }: { module: Module }) => (
  <span
    aria-hidden="true"
    className="grid size-11 shrink-0 place-items-center rounded-xl bg-sunk text-xl"
  >
    {module.icon}
  </span>
);
