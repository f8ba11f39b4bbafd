export { ShopReppinScreen as default } from "@/members/repping/ShopReppinScreen";
