import type { MouseEvent } from 'react'
import { Navigate, useNavigate, useSearchParams } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { CrmMainScreen } from '#client/crm/foundation/CrmMainScreen.tsx'
import type { CrmPlace } from '#client/crm/foundation/shared/crmPage.ts'

const addressOf = (place: Partial<CrmPlace>) => createPageUrl('PlatformAdmin', { ...place, management: 'sales' })

/** The CRM of the operator's own workspace, as a section of the console. Whatever leads on within it stays there. */
export default function AdminSalesWorkspace() {
  const navigate = useNavigate()
  const [query] = useSearchParams()
  if (!query.get('section') || query.get('management') !== 'sales')
    return <Navigate to={addressOf({ section: 'leads', ...Object.fromEntries(query) })} replace />

  function stay(event: MouseEvent) {
    const link = event.target instanceof Element && event.target.closest('a')
    const isPlain = !event.button && !event.ctrlKey && !event.metaKey && !event.shiftKey && !event.altKey
    if (!link || !isPlain || link.hasAttribute('download') || !['', '_self'].includes(link.target)) return
    const { origin, pathname, search } = new URL(link.href)
    if (origin !== location.origin || pathname !== '/CRM') return
    event.preventDefault()
    event.stopPropagation()
    void navigate(addressOf(Object.fromEntries(new URLSearchParams(search))))
  }
  return (
    <div className="contents" onClickCapture={stay}>
      <CrmMainScreen addressOf={addressOf} />
    </div>
  )
}
