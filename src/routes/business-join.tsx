export { BusinessJoin as default } from "@/shops/join/BusinessJoin";
