import { stat } from "node:fs";

/**
 * Before version 2.41, Linux's C library can leave Node's threads asleep although a file operation waits for them. If no
 * other comes, whoever needs that file waits forever. So one comes each second.
 */
setInterval(() => stat(".", () => {}), 1000).unref();
