/** Phones press whatever a keyboard is on by themselves. */
export const answerKeys = () => () => {};
