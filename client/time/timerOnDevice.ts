/** Whether this device has seen a timer run since it last saw none: then every page shows it at once. */
export const timerKey = 'ririda:timer'
export const readTimerMark = (stored: unknown) => stored === true
