export { useCopyStatus } from "./payments/copy-status";
export * from "./vocabulary";
