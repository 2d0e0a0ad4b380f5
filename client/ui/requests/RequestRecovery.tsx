import type { ReactNode } from 'react'
import { useOpenRequests } from '#client/core/requests/useOpenRequests.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { UnconfirmedRequest } from '#client/ui/requests/UnconfirmedRequest.tsx'

interface RequestRecoveryProps {
  /** What a part of the product asks for, as its `requests.ts` lists it. */
  families: object
  /** What screen readers call the list. */
  label: string
  className?: string
  /** Another workspace than the one in which the person works. */
  workspace?: string
  /** Stands in each request. */
  children: ReactNode
}

/** All that somebody has asked for in a part of the product and that nobody has confirmed: whatever they had open when the line dropped. */
export function RequestRecovery({ families, label, className, workspace: own, children }: RequestRecoveryProps) {
  const open = useOpenRequests().filter(
    ({ family, workspace }) => Object.hasOwn(families, family) && workspace === (own ?? getActiveWorkspaceId()),
  )
  if (!open.length) return null
  return (
    <aside className={className} aria-label={label}>
      {open.map(request => (
        <UnconfirmedRequest key={request.key} request={request}>
          {children}
        </UnconfirmedRequest>
      ))}
    </aside>
  )
}
