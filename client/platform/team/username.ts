/** What the full name proposes while nobody has typed a username. */
export const usernameFromName = (fullName: string) =>
  fullName.toLowerCase().replace(/[^a-z0-9]/g, "");

export const normaliseUsername = (typed: string) =>
  typed
    .trim()
    .toLowerCase()
    .replace(/[^a-z0-9._-]/g, "");
