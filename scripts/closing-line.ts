import type { Reporter, TestModule } from "vitest/node";
// The process that reports is the one that hands the tests their files.
import "../host/keep-threads-awake";

/** Ends each run with a line that other programs can read, whatever the terminal's colours. */
export default class ClosingLine implements Reporter {
  onTestRunEnd(modules: readonly TestModule[], errors: readonly unknown[]) {
    const states = modules.flatMap((module) =>
      [...module.children.allTests()].map((test) => test.result().state),
    );
    const count = (state: string) => states.filter((one) => one === state).length;
    // What breaks outside of a test leaves tests that never ran, and none that failed.
    const broken = modules
      .flatMap((module) => [module, ...module.children.allSuites()])
      .filter((group) => group.errors().length > 0);
    console.log(
      `${count("passed")} passed, ${count("failed") + broken.length + errors.length} failed, ${count("skipped")} skipped`,
    );
  }
}
