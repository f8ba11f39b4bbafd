/** Only needed in browsers: phones handle key presses on the focused element. */
export const answerKeys = () => () => {};
