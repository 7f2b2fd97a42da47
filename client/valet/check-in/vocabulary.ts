/** The makes that come to a valet first, then those on every street. */
export const CAR_MAKES = [
  "Mercedes-Benz",
  "BMW",
  "Audi",
  "Lexus",
  "Volvo",
  "Jaguar",
  "Land Rover",
  "Porsche",
  "Maruti Suzuki",
  "Hyundai",
  "Tata",
  "Toyota",
] as const;

/** Offered where nobody has laid out the parking yet. */
export const PARKING_SPOT_PRESETS = [
  "VIP-01",
  "VIP-02",
  "VIP-03",
  "VIP-04",
  "Lot A - 01",
  "Lot A - 02",
  "Lot A - 03",
  "Lot A - 04",
  "Lot B - 01",
  "Lot B - 02",
  "Basement B1",
  "Basement B2",
] as const;

export const UNDAMAGED = "Clean / No Damage";

export const VEHICLE_CONDITION_PRESETS = [
  UNDAMAGED,
  "Front Bumper Scratch",
  "Rear Bumper Scuff",
  "Left Door Ding",
  "Right Door Ding",
  "Alloy Rim Scuff",
  "Windshield Chip",
] as const;
