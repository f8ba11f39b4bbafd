export { PhotoPostNew as default } from "@/garage/journal/editor/PhotoPostNew";
