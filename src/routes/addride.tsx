export { AddRide as default } from "@/garage/form/AddRide";
