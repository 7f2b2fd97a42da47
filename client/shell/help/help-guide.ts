import type { Permission } from "../../core/session/permissions";
import type { IconName } from "../../core/ui/icon-paths";

type Target = { path: string; perm?: Permission };

export type HelpLink = Target & {
  label: string;
  sublabel?: string;
  icon?: IconName;
  primary?: boolean;
};

export type HelpFeature = Target & {
  title: string;
  whereLabel: string;
  icon: IconName;
  desc: string;
};

/** Explains one screen to somebody who has never seen it. Buttons are named as the screen shows them. */
export type HelpGuide = Target & {
  id: string;
  title: string;
  icon: IconName;
  badge: string;
  openLabel?: string;
  /** The screens on which the help opens with this guide. */
  matchPrefixes: readonly string[];
  summary: string;
  readMinutes: number;
  /** Taken by `scripts/help-pictures.ts`. */
  screenshotUrl?: string;
  screenshotCaption?: string;
  internalLinksTitle?: string;
  internalLinksDesc?: string;
  internalLinks?: readonly HelpLink[];
  showAiProviderKeys?: boolean;
  featureCatalogTitle?: string;
  featureCatalog?: readonly HelpFeature[];
  /** Each title begins with its number. */
  steps: readonly { title: string; desc: string }[];
  tips: readonly string[];
  faqs: readonly { q: string; a: string }[];
};
