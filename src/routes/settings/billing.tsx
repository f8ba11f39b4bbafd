export { BillingScreen as default } from "@/notifications/billing/BillingScreen";
