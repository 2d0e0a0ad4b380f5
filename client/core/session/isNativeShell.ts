import { isAppleDesktopShell, isWindowsDesktopShell, phonePlatform } from '#client/core/native/shell.ts'

/** Whether the page runs inside the application for phones or desktops. */
export const isNativeShell = () => !!phonePlatform() || isWindowsDesktopShell() || isAppleDesktopShell()
