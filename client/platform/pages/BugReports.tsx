import { Navigate } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'

/** Crash reports are a section of the console. */
export default function BugReports() {
  return <Navigate replace to={createPageUrl('PlatformAdmin', { management: 'bugs' })} />
}
