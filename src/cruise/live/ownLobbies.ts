import { memberCache } from "@/lib/memberCache";

/**
 * The lobbies that the member has joined or opened on this phone since the app started. False where they have hidden
 * themselves since.
 */
const seenIn = memberCache<boolean>();

export const noteSeenIn = (lobbyId: string, seen: boolean) => void seenIn.set(lobbyId, seen);
export const forgetLobby = (lobbyId: string) => void seenIn.delete(lobbyId);

/** Whether the member knows that this lobby can see their position. */
export const knowsToBeSeenIn = (lobbyId: string) => seenIn.get(lobbyId) === true;
