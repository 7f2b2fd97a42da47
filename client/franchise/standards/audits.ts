/*
 * Maps the stored ids of audits and CAPA items to the labels and tones shown for them. The tables
 * are constants, and the lookups take a plain string, so an id that is not listed still yields an
 * entry to draw instead of undefined. Which entry stands in differs by table: the gravest grade,
 * the first audit type, the open status and the mildest severity.
 */
import type { Row } from "../../../backend/schema";

export const AUDIT_GRADES = {
  excellent: { label: "🏆 A+ Excellence (90+)", tone: "tone-success" },
  passed: { label: "✅ Passed Standard (75–89)", tone: "tone-info" },
  needs_improvement: { label: "⚠️ CAPA Required (60–74)", tone: "tone-warning" },
  critical: { label: "🚨 Critical Non-Compliance (<60)", tone: "tone-danger" },
} as const;

/**
 * The first entry doubles as the fallback of auditTypeOf, so a reorder changes what an unknown
 * type is shown as.
 */
export const AUDIT_TYPES = [
  { id: "qscv_scheduled", label: "Scheduled QSC&V Store Audit", badge: "QSC&V AUDIT" },
  { id: "food_safety_haccp", label: "Food Safety & Cold-Chain HACCP", badge: "HACCP SAFETY" },
  { id: "mystery_shopper", label: "Mystery Shopper Evaluation", badge: "MYSTERY SHOPPER" },
  { id: "re_audit", label: "Follow-up CAPA Re-Audit", badge: "RE-AUDIT" },
] as const;

/**
 * Keyed by the column's own type: a category added to the schema fails the type check until it has
 * a label here.
 */
export const CAPA_CATEGORIES: Record<Row<"franchise_audit_actions">["category"], string> = {
  food_safety: "Food Safety / HACCP",
  bom_recipe: "BOM / Portion Spec",
  packaging_brand: "Packaging & Brand",
  equipment_asset: "Equipment / Fryer",
  speed_service: "Speed of Service",
  cleanliness: "Cleanliness",
};

/**
 * Runs from gravest to mildest. capaSeverityOf takes its fallback by index 2, so an entry put in
 * before Minor would shift it.
 */
export const CAPA_SEVERITIES = [
  { id: "critical", label: "Critical", tone: "tone-danger-solid" },
  { id: "major", label: "Major", tone: "tone-warning" },
  { id: "minor", label: "Minor", tone: "tone-neutral" },
] as const;

export const CAPA_STATUSES = {
  open: { label: "Open · Action Required", tone: "tone-danger" },
  in_progress: { label: "In Progress at Outlet", tone: "tone-warning" },
  outlet_resolved: { label: "Submitted by Outlet · Awaiting HQ Check", tone: "tone-info" },
  hq_verified: { label: "✓ Verified & Closed by HQ", tone: "tone-success" },
  reopened: { label: "↺ Reopened · Failed Verification", tone: "tone-danger-solid" },
} as const;

/**
 * The cast is for the type checker alone; at run time an unlisted id gives undefined, and ?? then
 * picks the critical grade.
 */
export const auditGradeOf = (id: string) =>
  AUDIT_GRADES[id as keyof typeof AUDIT_GRADES] ?? AUDIT_GRADES.critical;
export const auditTypeOf = (id: string) =>
  AUDIT_TYPES.find((type) => type.id === id) ?? AUDIT_TYPES[0];
/**
 * An unknown status reads as open, so the item still shows as one that needs action.
 */
export const capaStatusOf = (id: string) =>
  CAPA_STATUSES[id as keyof typeof CAPA_STATUSES] ?? CAPA_STATUSES.open;
export const capaSeverityOf = (id: string) =>
  CAPA_SEVERITIES.find((severity) => severity.id === id) ?? CAPA_SEVERITIES[2];

export const SCORE_AREAS = [
  {
    key: "food_bom_score",
    label: "🍔 Food & BOM Spec",
    short: "🍔 Food/BOM %",
    first: 85,
    lift: 12,
  },
  {
    key: "packaging_brand_score",
    label: "📦 Packaging & Brand",
    short: "📦 Packaging %",
    first: 88,
    lift: 10,
  },
  {
    key: "hygiene_safety_score",
    label: "🧼 Hygiene & HACCP",
    short: "🧼 Hygiene %",
    first: 90,
    lift: 14,
  },
  {
    key: "service_speed_score",
    label: "⚡ Speed of Service",
    short: "⚡ Speed %",
    first: 84,
    lift: 10,
  },
] as const;
