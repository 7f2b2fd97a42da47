import type { Reporter, TestModule } from "vitest/node";
// The process that reports is the one that hands the tests their files.
import "../host/keep-threads-awake";

/** Ends each run with a line that other programs can read, whatever the terminal's colours. */
export default class ClosingLine implements Reporter {
  onTestRunEnd(modules: readonly TestModule[]) {
    const states = modules.flatMap((module) =>
      [...module.children.allTests()].map((test) => test.result().state),
    );
    const count = (state: string) => states.filter((one) => one === state).length;
    // A file that cannot be loaded has no tests to fail.
    const broken = modules.filter((module) => module.state() === "failed" && !module.children.size);
    console.log(
      `${count("passed")} passed, ${count("failed") + broken.length} failed, ${count("skipped")} skipped`,
    );
  }
}
