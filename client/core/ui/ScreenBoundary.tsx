import { Component, type ReactNode } from "react";
import { ErrorState } from "./ErrorState";
import { WhileLoading } from "./lazy-screen";

type Props = { children: ReactNode; loading?: ReactNode };

/** A screen that fails takes neither the navigation nor the next screen down with it. */
export class ScreenBoundary extends Component<Props, { hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  override render() {
    if (this.state.hasFailed) {
      // Most often a newer version was installed, and this page still asks for files of the old one.
      return (
        <div className="grid content-center p-4">
          <ErrorState error="This screen could not be opened." onRetry={() => location.reload()} />
        </div>
      );
    }
    const { children, loading = <p className="p-4">Loading…</p> } = this.props;
    return <WhileLoading value={loading}>{children}</WhileLoading>;
  }
}
