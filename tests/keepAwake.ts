// Stands in for `platform/keepAwake`.
export function useKeepAwake() {}
