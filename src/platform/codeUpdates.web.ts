export const updatesOn = () => false;
export const updateId = (): string | null => null;
export const runtimeVersion = (): string | null => null;
export const codeMadeAt = (): Date | null => null;
export const fetchNewCode = async () => false;
export const mayRestart = () => true;
export const restart = async (_colour: string, _logo?: number) => location.reload();
