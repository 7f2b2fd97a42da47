import { SignInForm } from "./SignInForm";

export function InternalDemoLoginPage() {
  return <SignInForm title="Sign in to the demo" chooseEnvironment={() => "demo"} />;
}
