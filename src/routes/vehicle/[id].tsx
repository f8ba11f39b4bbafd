export { VehicleDetail as default } from "@/garage/vehicle/VehicleDetail";
