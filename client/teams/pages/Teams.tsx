import { Navigate, useLocation } from 'react-router'
import { officeAutomationRedirectUrl } from '#client/core/access/officeAutomationRedirectUrl.ts'

/** Searches and mentions lead here. The teams themselves are a tab of the office. */
export default function Teams() {
  const { search } = useLocation()
  return <Navigate to={officeAutomationRedirectUrl('Teams', search)} replace />
}
