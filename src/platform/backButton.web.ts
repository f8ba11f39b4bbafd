export const onBackButton = (_listener: () => boolean) => () => {};
