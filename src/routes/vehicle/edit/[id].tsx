export { EditVehicle as default } from "@/garage/form/EditVehicle";
