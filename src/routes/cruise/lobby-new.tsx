export { NewLobbyScreen as default } from "@/cruise/lobbies/NewLobbyScreen";
