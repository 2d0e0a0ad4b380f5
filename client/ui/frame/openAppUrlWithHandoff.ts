import { isOtherAppUrl } from '#client/core/navigation/appAddresses.ts'
import { isAppShellHeld } from '#client/core/navigation/appShellHolds.ts'
import { navigateToAppLink } from '#client/core/navigation/deepLinks.ts'
import { openAppWindow } from '#client/core/navigation/openAppWindow.ts'
import { isNativeShell } from '#client/core/session/isNativeShell.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { textIn } from '#client/ui/frame/copy.ts'

/**
 * Opens an address at another host of the product, which asks the central sign-in for the session. During a call or an
 * upload this page stays, and the address gets a tab of its own. False if the address is to be opened in some other way,
 * or not at all.
 */
export function openAppUrlWithHandoff(address: string) {
  if (isNativeShell() && navigateToAppLink(address)) return true
  if (!isOtherAppUrl(address)) return false
  if (!isAppShellHeld()) {
    window.location.assign(address)
    return true
  }
  if (openAppWindow(address)) return true
  toast({ title: textIn()('Allow a new tab to open the app while keeping your call or upload connected.') })
  return false
}
