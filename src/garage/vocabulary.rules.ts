// The fixed options for a car's fields, in display order.

export const COMMON_COLORS = [
  "Black",
  "White",
  "Silver",
  "Grey",
  "Red",
  "Blue",
  "Green",
  "Yellow",
  "Orange",
  "Brown",
  "Gold",
  "Purple",
];

export const TRANSMISSIONS = [
  "Manual",
  "Automatic",
  "CVT",
  "Dual Clutch",
  "6-Speed Manual",
  "7-Speed Manual",
  "6-Speed Auto",
  "8-Speed Auto",
  "9-Speed Auto",
  "10-Speed Auto",
  "7-Speed DCT",
  "PDK",
];

export const DRIVETRAINS = [
  "Front-Wheel Drive (FWD)",
  "Rear-Wheel Drive (RWD)",
  "All-Wheel Drive (AWD)",
  "Four-Wheel Drive (4WD)",
];

export const FUEL_TYPES = ["Petrol", "Diesel", "Hybrid", "Electric", "E85", "Other"];

export const VEHICLE_ROLES = [
  { value: "daily", label: "Daily Driver" },
  { value: "weekend", label: "Weekend Car" },
  { value: "winter_beater", label: "Winter Beater" },
  { value: "project", label: "Project" },
  { value: "show", label: "Show" },
  { value: "track", label: "Track" },
];

export const MOD_CATEGORIES = [
  { value: "engine", label: "Engine" },
  { value: "exhaust", label: "Exhaust" },
  { value: "intake", label: "Intake" },
  { value: "turbo", label: "Forced Induction" },
  { value: "suspension", label: "Suspension" },
  { value: "brakes", label: "Brakes" },
  { value: "wheels", label: "Wheels & Tires" },
  { value: "exterior", label: "Exterior" },
  { value: "interior", label: "Interior" },
  { value: "electronics", label: "Electronics" },
  { value: "drivetrain", label: "Drivetrain" },
  { value: "fuel", label: "Fuel System" },
  { value: "cooling", label: "Cooling" },
  { value: "lighting", label: "Lighting" },
];

const FEATURES = {
  Comfort: [
    "Air Conditioning",
    "Heated Seats",
    "Leather Seats",
    "Memory Seats",
    "Power Seats",
    "Heated Steering Wheel",
  ],
  Convenience: ["Remote Start", "Keyless Entry", "Push Button Start"],
  Exterior: ["Sunroof", "Moonroof", "Convertible Top", "Towing Package"],
  Technology: [
    "Navigation System",
    "Premium Audio",
    "Apple CarPlay",
    "Android Auto",
    "Wireless Charging",
    "Head-Up Display",
    "Rear Entertainment",
  ],
  Safety: [
    "Backup Camera",
    "360 Camera",
    "Blind Spot Monitor",
    "Lane Keep Assist",
    "Adaptive Cruise Control",
    "Automatic Emergency Braking",
    "Cross Traffic Alert",
    "Parking Sensors",
  ],
  Performance: ["Sport Suspension", "Limited Slip Differential", "Performance Exhaust", "Launch Control", "Track Mode"],
};

export const FEATURE_CATEGORIES = Object.keys(FEATURES);

export const VEHICLE_FEATURES = Object.entries(FEATURES).flatMap(([category, names]) =>
  names.map((name) => ({ name, category })),
);

export const vehicleRoleLabel = (role: string) => VEHICLE_ROLES.find(({ value }) => value === role)?.label ?? role;

export const modCategoryLabel = (category: string) =>
  MOD_CATEGORIES.find(({ value }) => value === category)?.label ?? category;
