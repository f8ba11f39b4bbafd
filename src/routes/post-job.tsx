export { PostJobScreen as default } from "@/shops/board/PostJobScreen";
