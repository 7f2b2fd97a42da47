import { Component, type ReactNode, useCallback, useEffect, useState } from "react";
import { PRINTER_PROVISION_EVENT } from "../core/device/printer-setup-event";
import { leaveFor } from "../core/forms/discard-guard";
import { useApp } from "../core/session/app-context";
import { showToast } from "../core/toast";
import { PRINTER_SETUP } from "../core/tools";
import { PIN_SWITCH, SHELL_TOOLS } from "./tools";

type OpenTool = { id: string; details?: unknown };

export function useToolDialogs() {
  const app = useApp();
  const [current, setCurrent] = useState<OpenTool | null>(null);
  // A tool loads when it is first wanted, and keeps what was typed into it after that.
  const [used, setUsed] = useState<readonly string[]>([]);
  // Whoever opens the lock has entered his PIN there. The till locks itself when the answer to a switch got lost.
  if (app.isTerminalLocked && current?.id === PIN_SWITCH) setCurrent(null);

  const openTool = useCallback((id: string, details?: unknown) => {
    const open = () => {
      setCurrent({ id, details });
      setUsed((ids) => (ids.includes(id) ? ids : [...ids, id]));
    };
    // The next person begins at a page of his own.
    if (id === PIN_SWITCH) leaveFor(open);
    else open();
  }, []);
  const closeTool = useCallback((id: string) => {
    // A dialog may report its closing after the next one has opened.
    setCurrent((open) => (open?.id === id ? null : open));
  }, []);

  useEffect(() => {
    const onRequest = (event: Event) => {
      const { detail } = event as CustomEvent<{ device?: unknown } | undefined>;
      if (detail?.device) openTool(PRINTER_SETUP, detail);
    };
    window.addEventListener(PRINTER_PROVISION_EVENT, onRequest);
    return () => window.removeEventListener(PRINTER_PROVISION_EVENT, onRequest);
  }, [openTool]);
  useEffect(() => {
    const loadsLater = () => {};
    // The first press doesn't wait for the network.
    import("./top-bar/ToolsAccountMenu").catch(loadsLater);
    // Whoever types at once after the shortcut must not type into the page below.
    import("./palette/CommandPalette").then(
      () => setUsed((ids) => [...ids, "palette"]),
      loadsLater,
    );
  }, []);

  const withShortcuts = SHELL_TOOLS.filter(
    (tool) => tool.shortcut && (tool.isOffered?.(app) ?? true),
  );
  useEffect(() => {
    const onKey = (event: KeyboardEvent) => {
      if (!event.ctrlKey && !event.metaKey) return;
      const tool = withShortcuts.find(({ shortcut }) => shortcut === event.key.toLowerCase());
      if (!tool) return;
      event.preventDefault();
      if (current?.id === tool.id) closeTool(tool.id);
      else openTool(tool.id);
    };
    window.addEventListener("keydown", onKey);
    return () => window.removeEventListener("keydown", onKey);
  });

  return { current, used, openTool, closeTool };
}

export function ToolDialogs({ current, used, closeTool }: ReturnType<typeof useToolDialogs>) {
  return SHELL_TOOLS.filter(({ id }) => used.includes(id)).map(({ id, dialog: Dialog }) => (
    <ToolBoundary key={id}>
      <Dialog
        open={current?.id === id}
        onClose={() => closeTool(id)}
        details={current?.id === id ? current.details : undefined}
      />
    </ToolBoundary>
  ));
}

/** A tool that fails leaves the screen below it alone. */
class ToolBoundary extends Component<{ children: ReactNode }, { hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  override componentDidCatch() {
    showToast("This could not be opened. Reload the page and try again.", "err");
  }

  override render() {
    return this.state.hasFailed ? null : this.props.children;
  }
}
