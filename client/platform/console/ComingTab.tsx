/*
 * Fills a tab with a plain notice that it isn't available yet.
 */
import { EmptyState } from "../../core/ui/EmptyState";

export const ComingTab = () => <EmptyState icon="🚧" title="Not available yet" />;
