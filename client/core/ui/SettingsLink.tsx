import type { ComponentProps } from "react";
import { Link } from "react-router";
import { useApp } from "../session/app-context";

/** A way into the settings, for those to whom they open. */
export function SettingsLink(props: ComponentProps<typeof Link>) {
  return useApp().can("settings") ? <Link {...props} /> : null;
}
