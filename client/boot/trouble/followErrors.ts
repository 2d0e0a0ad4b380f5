import { appUpdate, handleStaleAssetError } from '#client/core/navigation/appUpdate.ts'

/** A newer build is no failure: what only says that is not reported as one. */
export function followErrors() {
  window.__riridaRequestSafeReload = appUpdate.requestSafeReload
  window.addEventListener('error', event => {
    if (handleStaleAssetError(event.error ?? event.message)) event.preventDefault()
  })
  window.addEventListener('unhandledrejection', event => {
    if (handleStaleAssetError(event.reason)) event.preventDefault()
  })
}
