import { type ComponentType, createContext, type ReactNode, use, useEffect, useState } from "react";
import { FileAway, FileGone, loadAtStart } from "../part-files";

/** What stands in a screen's place while it loads: `<WhileLoading value={<LoadingRows />}>`. Otherwise nothing does. */
export const WhileLoading = createContext<ReactNode>(null);

type Source<Props> = { screen?: ComponentType<Props>; load: () => Promise<void> };

/**
 * A screen that loads with its first visit, or ahead of it with `load`. `lazyScreen(() => import("../pos/CashDrawerScreen"), "CashDrawerScreen")`
 *
 * React's own `lazy` keeps what has loaded back until its notice of loading stood for 0.3 seconds, and does so again for
 * every screen within a screen.
 */
export function lazyScreen<Name extends string, Props extends object>(
  load: () => Promise<Record<Name, ComponentType<Props>>>,
  name: Name,
) {
  let loading: Promise<void> | undefined;
  const source: Source<Props> = {
    load() {
      loading ??= load().then(
        (module) => {
          source.screen = module[name];
        },
        (error) => {
          // The next visit tries again.
          loading = undefined;
          throw error;
        },
      );
      return loading;
    },
  };
  const show = (props: Props) => <Arriving source={source} props={props} />;
  return Object.assign(show, { load: source.load });
}

/** One that a page begins with. */
export const firstScreen: typeof lazyScreen = (load, name) =>
  lazyScreen(() => loadAtStart(load), name);

const RETRY_MS = 3000;

/** Something that works beside the screens. Where the network is away just then it comes later, and they stand meanwhile. */
export function lazyPart<Name extends string, Props extends object>(
  load: () => Promise<Record<Name, ComponentType<Props>>>,
  name: Name,
) {
  return lazyScreen(async () => {
    for (;;) {
      try {
        return await load();
      } catch (error) {
        if (!(error instanceof FileAway)) {
          // Most often a newer version is installed. The screens do without this part until the page loads anew.
          if (!(error instanceof FileGone)) reportError(error);
          return { [name]: () => null } as Record<Name, () => null>;
        }
      }
      await new Promise((done) => setTimeout(done, RETRY_MS));
    }
  }, name);
}

function Arriving<Props extends object>({
  source,
  props,
}: {
  source: Source<Props>;
  props: Props;
}) {
  const [Screen, setScreen] = useState(() => source.screen);
  const [failure, setFailure] = useState<{ error: unknown }>();
  const notice = use(WhileLoading);

  useEffect(() => {
    if (Screen) return;
    let isWanted = true;
    source.load().then(
      () => isWanted && setScreen(() => source.screen),
      (error) => isWanted && setFailure({ error }),
    );
    return () => {
      isWanted = false;
    };
  }, [Screen, source]);

  // For the boundary around it.
  if (failure) throw failure.error;
  if (!Screen) return notice;
  return (
    <WhileLoading value={null}>
      <Screen {...props} />
    </WhileLoading>
  );
}
