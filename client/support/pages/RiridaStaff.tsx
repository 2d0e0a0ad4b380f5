import { Navigate, useSearchParams } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'

/** Where the staff once had a page of their own. Links to it lead into the console. */
export default function RiridaStaff() {
  const [search] = useSearchParams()
  const { section, ...others } = Object.fromEntries(search)
  if (!section) return <Navigate to={createPageUrl('Home')} replace />
  const management = section === 'staff' || section === 'support' ? section : 'customers'
  return <Navigate to={createPageUrl('PlatformAdmin', { ...others, management })} replace />
}
