import { memberCache } from "@/lib/memberCache";

/** The lobbies that the member has joined or opened on this phone since the app started; false where they then hid. */
const seenIn = memberCache<boolean>();

export const noteSeenIn = (lobbyId: string, seen: boolean) => void seenIn.set(lobbyId, seen);
export const forgetLobby = (lobbyId: string) => void seenIn.delete(lobbyId);

/** Whether the member knows that the lobby sees where they are. */
export const knowsToBeSeenIn = (lobbyId: string) => seenIn.get(lobbyId) === true;
