/** Where partners' orders show up. */
export const ResultLinks = () => (
  <div className="flex flex-wrap gap-2">
    <a className="btn btn-sm" href="/kds" target="_blank" rel="noreferrer">
      Open Kitchen Display ➔
    </a>
    <a className="btn btn-sm" href="/pos" target="_blank" rel="noreferrer">
      Open POS ➔
    </a>
  </div>
);
