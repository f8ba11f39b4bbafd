export { ServiceBoardScreen as default } from "@/shops/board/ServiceBoardScreen";
