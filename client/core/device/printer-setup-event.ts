/**
 * Asks the staff's frame for the dialog that connects a printer. It stands here because the frame listens from
 * the first moment on, and loads nothing of the printing for that.
 */
export const PRINTER_PROVISION_EVENT = "dizodad:open-printer-provision";
