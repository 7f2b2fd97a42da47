import { execFile } from "node:child_process";

export type CommandResult = { ok: boolean; output: string; errors: string };

/** Runs a tool of the operating system. What it said before it failed, or ran out of time, still counts. */
export function runCommand(
  command: string,
  args: readonly string[],
  timeoutMs: number,
): Promise<CommandResult> {
  return new Promise((resolve) => {
    const options = { timeout: timeoutMs, windowsHide: true, maxBuffer: 8 * 1024 * 1024 };
    execFile(command, args, options, (error, output, errors) => {
      resolve({ ok: !error, output, errors: errors.trim() || error?.message || "" });
    });
  });
}

export const runPowerShell = (script: string, timeoutMs: number) =>
  runCommand("powershell.exe", ["-NoProfile", "-NonInteractive", "-Command", script], timeoutMs);
