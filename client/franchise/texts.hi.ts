/**
 * Maps an English message, used as the key, to its Hindi wording.
 */
export const TEXTS = {
  "Could not send the request": "अनुरोध नहीं भेजा जा सका",
};
