import { Navigate, useSearchParams } from 'react-router'

/** The forms lie in the office. */
export default function Forms() {
  const [address] = useSearchParams()
  const query = new URLSearchParams(address)
  query.set('tab', 'forms')
  return <Navigate to={`/OfficeAutomation?${query}`} replace />
}
