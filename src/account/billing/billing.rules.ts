import { trimmed } from "@/lib/read";

type Card = { brand: string; last4: string; expMonth: number; expYear: number; isDefault: boolean };
type Address = Partial<
  Record<"firstName" | "lastName" | "address" | "city" | "state" | "zipCode" | "isDefault", unknown>
>;

const defaultMark = (isDefault: unknown) => (isDefault ? "  ·  Default" : "");
const joined = (parts: unknown[], glue: string) => parts.map(trimmed).filter(Boolean).join(glue);
const twoDigits = (value: number) => String(value).padStart(2, "0").slice(-2);

export const cardLines = ({ brand, last4, expMonth, expYear, isDefault }: Card) =>
  ({
    icon: ["visa", "mastercard", "amex"].includes(brand.toLowerCase()) ? "card" : "card-outline",
    title: `${brand.toUpperCase()} •••• ${last4}${defaultMark(isDefault)}`,
    sub: `Expires ${twoDigits(expMonth)}/${twoDigits(expYear)}`,
  }) as const;

export const addressLines = ({ firstName, lastName, address, city, state, zipCode, isDefault }: Address) => ({
  title: (joined([firstName, lastName], " ") || "Address") + defaultMark(isDefault),
  sub: joined([address, city, state, zipCode], ", "),
});
