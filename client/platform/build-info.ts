/** What the build has written into this client; in tests and while developing nothing has been built. */
declare const __BUILD_INFO__: typeof unbuilt;

const unbuilt = { version: "dev", commit: "", branch: "", builtAt: new Date().toISOString() };

export const BUILD_INFO = typeof __BUILD_INFO__ === "undefined" ? unbuilt : __BUILD_INFO__;
