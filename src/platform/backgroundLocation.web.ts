// A page gets no positions while it is hidden.

export function defineLocationTask() {}

export const requestBackgroundLocation = async () => false;

export async function startLocationTask() {}

export async function stopLocationTask() {}

export const isLocationTaskRunning = async () => false;
