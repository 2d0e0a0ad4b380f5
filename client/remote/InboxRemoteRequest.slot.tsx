/*
 * Draws an inbox item as a panel to answer a remote support request, or as its plain words when no
 * session is found.
 */
import { useNavigate } from 'react-router'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { RequestPanel } from '#client/remote/desk/RequestPanel.tsx'
import { remoteSupportRequestPath } from '#client/remote/shared/useRemoteSupportRequest.ts'
import type { Slots } from '#client/ui/frame/Slot.tsx'

/** Somebody offers their help, and whoever reads of it answers there. */
export default function InboxRemoteRequest({ item, words }: Slots['InboxRemoteRequest']) {
  const navigate = useNavigate()
  const { user } = useAuth()
  // A url ending in ?support_request=7 gives 7; one without a query gives null.
  const id = new URLSearchParams(item.url?.split('?')[1]).get('support_request')
  const { record: session } = useRecord('RemoteSession', id)
  // Also covers the time before the record has arrived.
  if (!session) return words
  return (
    <div className="p-lg">
      <RequestPanel
        session={session}
        email={user?.email}
        onOpen={() => void navigate(remoteSupportRequestPath(session.id))}
      />
    </div>
  )
}
