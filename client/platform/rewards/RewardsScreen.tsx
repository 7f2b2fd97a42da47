import { LoyaltyProgramStudio } from "./LoyaltyProgramStudio";

/** The studio on a page of its own, until the platform's console is there to hold it. */
export function RewardsScreen() {
  return (
    <div className="scroll-y h-full p-4 lg:p-6">
      <LoyaltyProgramStudio />
    </div>
  );
}
