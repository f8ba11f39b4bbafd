export { BillingScreen as default } from "@/account/billing/BillingScreen";
