/** Whether the page runs inside the application for phones or desktops. There is none yet. */
export const isNativeShell = () => false
