import { getSignInEnvironment } from "../../core/environments";
import { SignInForm } from "./SignInForm";

export function LoginPage() {
  return <SignInForm title="Sign in" chooseEnvironment={getSignInEnvironment} />;
}
