export { redirectSystemPath } from "@/shell/links/systemLinks";
