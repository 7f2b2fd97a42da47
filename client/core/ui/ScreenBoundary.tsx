import { Component, type ReactNode } from "react";
import { FileAway } from "../part-files";
import { ErrorState } from "./ErrorState";
import { WhileLoading } from "./lazy-screen";

type Props = { children: ReactNode; loading?: ReactNode };

/** A screen that fails takes neither the navigation nor the next screen down with it. */
export class ScreenBoundary extends Component<Props, { failure?: { error: unknown } }> {
  override state: { failure?: { error: unknown } } = {};

  static getDerivedStateFromError(error: unknown) {
    return { failure: { error } };
  }

  private readonly tryAgain = () => {
    // Without a network the browser would put its own page in place of this one.
    if (this.state.failure?.error instanceof FileAway) this.setState({ failure: undefined });
    // Most often a newer version was installed, and this page still asks for files of the old one.
    else location.reload();
  };

  /** Where a dialog was to open, this stands at the end of a page that somebody reads at its beginning. */
  private readonly bringIntoView = (notice: HTMLElement | null) =>
    notice?.scrollIntoView({ block: "center" });

  override render() {
    if (this.state.failure) {
      return (
        <div ref={this.bringIntoView} className="grid content-center p-4">
          <ErrorState error="This screen could not be opened." onRetry={this.tryAgain} />
        </div>
      );
    }
    const { children, loading = <p className="p-4">Loading…</p> } = this.props;
    return <WhileLoading value={loading}>{children}</WhileLoading>;
  }
}
