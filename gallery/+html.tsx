export { WebPage as default } from "@/shell/WebPage";
