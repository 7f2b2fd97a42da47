/*
 * Pins the exact hex for single names, names of several words, two colours at once and no name.
 */
import { expect, test } from "vitest";
import { carColourHex } from "./car-colours";

test.each([
  ["Pearl Black", "#0F172A"],
  ["navy", "#2563EB"],
  ["champagne gold", "#D97706"],
  ["black and white", "#F8FAFC"],
  ["maroon", "#4F46E5"],
  ["", "#334155"],
])("%s is shown as %s", (name, hex) => expect(carColourHex(name)).toBe(hex));
