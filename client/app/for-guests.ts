/** Folders whose texts guests read on their own phones, from `client` on. */
const FOLDERS =
  /^(core(?!\/(session|demo))|guest(?!\/(qr-codes|order-terminal))|menu\/dish|markets\/sponsored)\//;

export const isForGuests = (file: string) => FOLDERS.test(file);
