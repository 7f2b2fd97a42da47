/** The print service as one file, for a computer that has its runtime already. */
export function PrintHelperDownload() {
  return (
    <p>
      <a className="font-semibold underline" href="/dizodad-print-bridge.mjs" download>
        ⬇️ Download Print Helper
      </a>{" "}
      and start it with <code>node dizodad-print-bridge.mjs</code>
    </p>
  );
}
