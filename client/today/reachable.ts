import { useShell } from "../shell";

/** Whether the navigation leads to a page: it is built, and this person may open it. */
export function useReachable() {
  const { navigation, isBuilt } = useShell();
  return (to: string) => {
    const [path = ""] = to.split("?");
    return (
      isBuilt(path) &&
      navigation.entries.some((entry) => path === entry.to || path.startsWith(`${entry.to}/`))
    );
  };
}
