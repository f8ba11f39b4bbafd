export { EditRoute as default } from "@/cruise/routes/form/EditRoute";
