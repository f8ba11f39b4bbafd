export { ShopsScreen as default } from "@/shops/list/ShopsScreen";
