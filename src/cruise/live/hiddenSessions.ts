/** The live sessions in which the member has hidden themselves by hand. A session removes itself when it ends. */
export const hiddenSessions = new Set<object>();

export const hiddenOnLiveMap = () => hiddenSessions.size > 0;
