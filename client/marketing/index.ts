export { CustomerEditor } from "./customers/CustomerEditor";
export { LoyaltyProgramsHub } from "./loyalty/LoyaltyProgramsHub";
