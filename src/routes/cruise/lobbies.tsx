export { LobbiesScreen as default } from "@/cruise/lobbies/LobbiesScreen";
