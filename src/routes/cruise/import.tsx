export { ImportRoute as default } from "@/cruise/routes/import/ImportRoute";
