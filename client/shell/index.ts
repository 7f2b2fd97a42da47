export { usePendingPayments } from "./navigation/use-navigation";
export { uploadSupportAttachment } from "./support/attachments";
export { captureViewportScreenshot } from "./support/capture";
export { NewSupportTicketModal } from "./support/NewSupportTicketModal";
export {
  normalizeSupportMessage,
  normalizeSupportTicket,
  SUPPORT_CATEGORIES,
  SUPPORT_PRIORITIES,
  SUPPORT_STATUSES,
  type SupportAttachment,
  type SupportTicket,
  type SupportTicketMessage,
  supportCategoryMeta,
  supportPriorityMeta,
  supportStatusMeta,
} from "./support/records";
export { ScreenshotAnnotator } from "./support/ScreenshotAnnotator";
export {
  assignSupportTicket,
  postSupportComment,
  requestSupportFeedback,
  submitSupportFeedback,
  updateSupportTicketStatus,
} from "./support/tickets";
