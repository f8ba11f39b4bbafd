export { ReviewScreen as default } from "@/shops/review/ReviewScreen";
