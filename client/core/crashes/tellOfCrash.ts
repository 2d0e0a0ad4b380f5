import { buildCrashReport, reportCrash } from '#client/core/crashes/crashReports.ts'
import { isMissingAssetError, isStaleAssetError } from '#client/core/navigation/appUpdate.ts'
import { readCachedUser } from '#client/core/session/sessionUser.ts'

/** Answers whether the operators know of the error. A newer build and a lost connection are none. */
export async function tellOfCrash(crash: Omit<Parameters<typeof buildCrashReport>[0], 'user'>) {
  if (isStaleAssetError(crash.error) || isMissingAssetError(crash.error)) return false
  try {
    await reportCrash(buildCrashReport({ ...crash, user: readCachedUser() }))
    return true
  } catch {
    return false // without a connection, or too many at once: the person has other troubles now
  }
}
