export const hasAudio = () => true;
export const hasCamera = () => true;
export const hasFileSharing = () => true;
