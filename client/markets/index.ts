export { useMarketSettings } from "./market-settings";
export { useCopyStatus } from "./payments/copy-status";
export * from "./vocabulary";
