export { SearchScreen as default } from "@/sharing/search/SearchScreen";
