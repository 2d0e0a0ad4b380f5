import { tellOfCrash } from '#client/core/crashes/tellOfCrash.ts'
import { appUpdate, handleStaleAssetError } from '#client/core/navigation/appUpdate.ts'

/** Tells of errors that nobody has caught. A newer build is no failure: what only says that is not reported as one. */
export function followErrors() {
  window.__riridaRequestSafeReload = appUpdate.requestSafeReload
  window.addEventListener('error', event => {
    const { message, filename, lineno, colno } = event
    const error: unknown = event.error ?? message
    if (handleStaleAssetError(error)) event.preventDefault()
    else void tellOfCrash({ error, source: 'window-error', extra: { filename, lineno, colno } })
  })
  window.addEventListener('unhandledrejection', event => {
    const error: unknown = event.reason ?? 'Unhandled promise rejection'
    if (handleStaleAssetError(error)) event.preventDefault()
    else void tellOfCrash({ error, source: 'unhandled-rejection' })
  })
}
