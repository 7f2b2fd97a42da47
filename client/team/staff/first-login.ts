/** What somebody needs to sign in for the first time. It is shown once and stored nowhere. */
export type StaffLoginDetails = { name: string; username: string; password: string };

export const PASSWORD_WORDS = [
  "Mango",
  "Olive",
  "Pepper",
  "Basil",
  "Ginger",
  "Lemon",
  "Cherry",
  "Walnut",
  "Papaya",
  "Peach",
] as const;

/** Easy to say across a counter, such as `Mango-4821`. */
export function generateStaffPassword(): string {
  const [word = 0, number = 0] = crypto.getRandomValues(new Uint32Array(2));
  return `${PASSWORD_WORDS[word % PASSWORD_WORDS.length]}-${1000 + (number % 9000)}`;
}

export function usernameSlug(fullName: string): string {
  return fullName
    .trim()
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, ".")
    .replace(/^\.|\.$/g, "")
    .slice(0, 24);
}

export function loginMessage(login: StaffLoginDetails, restaurantName: string, origin: string) {
  return [
    `Hi ${login.name}, here are your login details for ${restaurantName}:`,
    `Username: ${login.username}`,
    `Password: ${login.password}`,
    `Open: ${origin}`,
  ].join("\n");
}
