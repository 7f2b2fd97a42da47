import { useState } from "react";
import { useNavigate } from "react-router";
import { DEMO_PERSONAS, type DemoPersona, demoLandingPath } from "../../core/demo/personas";
import { startDemoPersona } from "../../core/demo/sandbox";

export function InstantDemoPage() {
  const [status, setStatus] = useState("");
  const navigate = useNavigate();

  async function start(persona: DemoPersona) {
    setStatus(`Starting as ${persona.title}…`);
    try {
      const { error, defaultGuestQrToken } = await startDemoPersona(persona.username);
      if (error) return setStatus(error);
      navigate(demoLandingPath(persona, null, defaultGuestQrToken), { replace: true });
    } catch (failure) {
      setStatus((failure as Error).message);
    }
  }

  return (
    <main className="mx-auto grid max-w-2xl gap-4 p-4">
      <h1 className="text-2xl font-bold">Try it as…</h1>
      <ul className="grid gap-2 sm:grid-cols-2">
        {DEMO_PERSONAS.map((persona) => (
          <li key={persona.id}>
            <button type="button" className="card w-full text-left" onClick={() => start(persona)}>
              <strong>{persona.title}</strong>
              <p>{persona.description}</p>
            </button>
          </li>
        ))}
      </ul>
      <output>{status}</output>
    </main>
  );
}
