/**
 * Stands for whichever client answers the current mode. It asks at every use, so no screen holds on to the
 * client of a mode that was left.
 */
export function createProviderProxy<T extends object>(currentProvider: () => T): T {
  return new Proxy({} as T, {
    get(_, name) {
      if (name === "removeChannel") return removeChannel;
      const provider = currentProvider();
      const value = Reflect.get(provider, name, provider);
      return typeof value === "function" ? value.bind(provider) : value;
    },
  });

  function removeChannel(channel: { teardown?: unknown; unsubscribe?: () => unknown } | undefined) {
    // The channels of the demo in the page end themselves, whatever the mode has become meanwhile.
    if (channel && !channel.teardown && channel.unsubscribe) return channel.unsubscribe();
    const provider = currentProvider() as { removeChannel?: (channel: unknown) => unknown };
    return provider.removeChannel?.(channel);
  }
}
