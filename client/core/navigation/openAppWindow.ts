import { navigateToAppLink } from '#client/core/navigation/deepLinks.ts'
import { isNativeShell } from '#client/core/session/isNativeShell.ts'

/**
 * Opens an address in a new tab that knows nothing of this one; a shell, which has no tabs, opens its own links in place.
 * False when the browser has blocked the tab: stay on the page then, a call or an upload may be running there.
 */
export function openAppWindow(address: string) {
  const link = new URL(address, isNativeShell() ? 'ririda://app/' : window.location.href).href
  if (isNativeShell() && navigateToAppLink(link)) return true
  // With "noopener" the browser would not say whether it has opened anything.
  const opened = window.open('', '_blank')
  if (!opened) return false
  opened.opener = null
  opened.location.replace(link)
  return true
}
