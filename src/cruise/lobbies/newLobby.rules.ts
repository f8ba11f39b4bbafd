import type { VehicleRestriction } from "@/garage/restrictions/restrictions.rules";
import type { JoinMode } from "./lobbies.rules";

export type LobbyForm = {
  name: string;
  description: string;
  joinMode: JoinMode;
  password: string;
  restriction: VehicleRestriction | null;
  shareVehicle: boolean;
};

export const BLANK_LOBBY: LobbyForm = {
  name: "",
  description: "",
  joinMode: "open",
  password: "",
  restriction: null,
  shareVehicle: false,
};

export const canCreate = ({ name, joinMode, password }: LobbyForm) =>
  name.trim().length >= 2 && (joinMode !== "password" || password !== "");

export const lobbyBody = (form: LobbyForm, vehicleLabel: string) => ({
  name: form.name.trim(),
  description: form.description.trim() || undefined,
  joinMode: form.joinMode,
  password: form.joinMode === "password" ? form.password : undefined,
  shareVehicle: form.shareVehicle,
  vehicleLabel: (form.shareVehicle && vehicleLabel) || undefined,
  vehicleRestriction: form.restriction ?? undefined,
});

export function carLine(hasCar: boolean, vehicleLabel: string) {
  if (!hasCar) return "Add a vehicle to your garage to use this.";
  return vehicleLabel
    ? `Others in this lobby see “${vehicleLabel}” next to you.`
    : "Others in this lobby see your vehicle next to you.";
}
