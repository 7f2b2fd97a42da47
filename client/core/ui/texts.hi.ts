/**
 * Maps an English interface text, used as the key, to Hindi.
 */
export const TEXTS = {
  "Nothing here is like this.": "ऐसा कुछ नहीं मिला।",
};
