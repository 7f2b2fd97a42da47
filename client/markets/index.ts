export { capitalised, rupees, type SellerWithAccount, withAccount } from "./daily/goods";
export { useMarketSettings } from "./market-settings";
export { useCopyStatus } from "./payments/copy-status";
export * from "./vocabulary";
