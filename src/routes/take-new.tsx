export { TakeNewScreen as default } from "@/shops/editor/TakeNewScreen";
