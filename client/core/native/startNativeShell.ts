import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { installNativePermissions } from '#client/core/native/installNativePermissions.ts'
import { installNativeCalls } from '#client/core/native/nativeCalls.ts'
import { installNativePush, refreshNativeNotificationPermission } from '#client/core/native/nativePush.ts'
import { type AppPlugin, phonePlatform, requireShellPlugin } from '#client/core/native/shell.ts'
import { installNativeVoiceCallNavigation } from '#client/core/native/voiceCalls.ts'
import { installAppLinkInterception, navigateToAppLink } from '#client/core/navigation/deepLinks.ts'
import { accessTokenStore } from '#client/core/session/sessionStore.ts'

declare global {
  interface WindowEventMap {
    /** The person has left the application, or has come back: `data-native-active` on the root says which. */
    'ririda:native-app-state': CustomEvent<null>
  }
}

/** Keeps the phone's own bars in the colours of the page. */
function followTheme() {
  const statusBar = requireShellPlugin('RiridaStatusBar')
  const root = document.documentElement
  function paint() {
    const { resolvedTheme, themeMode } = root.dataset
    if (!resolvedTheme) return
    const dark = resolvedTheme === 'dark'
    const background = getComputedStyle(root).getPropertyValue('--rd-bg').trim()
    statusBar.setStyle({ style: dark ? 'dark' : 'light' }).catch(() => {})
    statusBar.setAppearance?.({ dark, background, system: themeMode === 'system' }).catch(() => {})
  }
  window.addEventListener('theme-changed', paint)
  paint()
}

function followAppState({ isActive }: { isActive: boolean }) {
  document.documentElement.dataset.nativeActive = String(isActive)
  dispatchAppEvent('ririda:native-app-state', null)
  if (!isActive) return
  // Not every web view says so by itself.
  window.dispatchEvent(new Event('focus'))
  window.dispatchEvent(new Event('resize'))
}

/** What the phone's back button does: close the top layer, else go to the page before, else leave the application. */
function goBack(app: AppPlugin, canGoBack: boolean) {
  const { idx = 0, __riridaMobileBackLayer: layer } = (window.history.state ?? {}) as {
    idx?: number
    /** An open layer of the page has an entry of its own in the history. */
    __riridaMobileBackLayer?: object
  }
  if (layer || idx > 0 || canGoBack) window.history.back()
  else void app.minimize()
}

/** Connects the page to the phone's shell. In a browser it does nothing. */
export async function startNativeShell() {
  const platform = phonePlatform()
  if (!platform) return
  Object.assign(document.documentElement.dataset, { nativePlatform: platform, nativeActive: 'true' })
  installAppLinkInterception()
  await installNativeCalls().catch(error => console.warn('Native call integration unavailable', error))
  followTheme()
  await installNativePush().catch(error => console.warn('Native notification integration unavailable', error))
  window.addEventListener('focus', () => void refreshNativeNotificationPermission().catch(() => {}))
  const app = requireShellPlugin('RiridaApp')
  await app.on('link', ({ url }) => void navigateToAppLink(url))
  const { url } = await app.launchUrl()
  if (url) navigateToAppLink(url, { replace: true })
  await installNativeVoiceCallNavigation().catch(() => {})
  await app.on('state', followAppState)
  installNativePermissions()
  if (platform === 'android') await app.on('back', ({ canGoBack }) => goBack(app, canGoBack))
}

/** What the application waits for in a phone's shell before it shows anything. */
export async function enterNativeShell() {
  startNativeShell().catch(error => console.warn('Native integration unavailable', error))
  await accessTokenStore.initialize().catch(() => console.warn('Secure session restore deferred'))
}
