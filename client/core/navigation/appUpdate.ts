import { createListeners } from '#client/core/createListeners.ts'
import { isAppShellHeld } from '#client/core/navigation/appShellHolds.ts'
import { tabStorage } from '#client/core/session/deviceStorage.ts'

declare global {
  interface Window {
    /** Called by the script that the server sends in place of one from an older build. */
    __riridaRequestSafeReload?: (reason: string) => void
  }
}

const RELOADED_KEY = 'ririda:reloaded-for-update'
/** A reload that has not helped is not repeated for so long: else a broken build would turn the page in circles. */
const PATIENCE_MS = 60_000

/** The last ones are what browsers say when an old script meets a new one that has other exports. */
const stale = /stale Ririda asset|provide an export named|Importing binding name/
/** No answer came for the page's script or style. Each browser says it in its own way, and so does the build tool. */
const missing = /dynamically imported module|Importing a module script failed|Unable to preload CSS/

const messageOf = (error: unknown) => (error instanceof Error ? error.message : typeof error === 'string' ? error : '')

/** Whether a part of the application can not be loaded any more because a newer build has replaced it. */
export const isStaleAssetError = (error: unknown) => stale.test(messageOf(error))

/** Whether a part of the application has not arrived because the connection is lost. */
export const isMissingAssetError = (error: unknown) => !isStaleAssetError(error) && missing.test(messageOf(error))

/**
 * Loads the page anew after a script has failed. The one that the server sends in place of an older one brings along how: it is fetched
 * first, since some browsers would take the old one from their memory again.
 */
export function reloadAfter(error: unknown) {
  const { refreshAssetAndReload } = Object(error) as { refreshAssetAndReload?: () => unknown }
  if (refreshAssetAndReload) refreshAssetAndReload()
  else window.location.reload()
}

/** Knows whether a newer build waits, and loads the page anew when nothing is lost by it. */
export function createAppUpdate(reload = () => window.location.reload(), now = Date.now) {
  let isWaiting = false
  let isReloading = false
  let place = ''
  const listeners = createListeners()

  /** Does nothing while something lies in this page alone, or when it has just been tried. */
  function reloadIfSafe(begin = reload) {
    const last = Number(tabStorage.get(RELOADED_KEY))
    if (isAppShellHeld() || now() - last < PATIENCE_MS) return
    tabStorage.set(RELOADED_KEY, String(now()))
    isReloading = true
    listeners.tell()
    begin()
  }

  return {
    reloadIfSafe,
    /** What the person types is theirs: the page goes when they leave it, and not before. */
    requestSafeReload: () => void (isWaiting = true),
    /** Call it with the path of the page that the person is at. */
    enterPage(path: string) {
      const hasLeft = !!place && path !== place
      place = path
      if (isWaiting && hasLeft) reloadIfSafe()
    },
    /** The page is about to go. */
    isReloading: () => isReloading,
    subscribe: listeners.subscribe,
  }
}

export const appUpdate = createAppUpdate()

/** Takes over an error that only says that there is a newer build. */
export function handleStaleAssetError(error: unknown) {
  if (!isStaleAssetError(error)) return false
  appUpdate.requestSafeReload()
  return true
}
