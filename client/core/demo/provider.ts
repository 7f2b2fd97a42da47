import { createClient, type SupabaseClient } from "@supabase/supabase-js";
import { sandboxAddress, sandboxFetch, sandboxKey } from "./connection";

export const publicDemoProvider: SupabaseClient = createClient(sandboxAddress, sandboxKey, {
  global: { fetch: sandboxFetch },
});
