/** Lets people see that something has succeeded before the screen changes. */
export const successPause = (ms = 700) => new Promise<void>(resolve => setTimeout(resolve, ms))
