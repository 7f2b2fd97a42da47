/*
 * Shows a fixed notice in place of an area, without props or state.
 */
import { EmptyState } from "./ui/EmptyState";

export function NotAvailableYet() {
  const hint = "This area isn't part of the installed version. Everything else works as usual.";
  return <EmptyState icon="🚧" title="Not available yet" hint={hint} />;
}
