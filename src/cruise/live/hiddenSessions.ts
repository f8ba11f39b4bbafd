/**
 * The live sessions and maps in which the member has manually hidden themselves. Each one removes itself when it ends.
 */
export const hiddenSessions = new Set<object>();

export const hiddenOnLiveMap = () => hiddenSessions.size > 0;
