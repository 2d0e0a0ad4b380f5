import { useCallback, useMemo } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { CONNECTIONS } from '#client/email/mailbox/sections.ts'
import type { OpenEmail } from '#client/email/shared/emailPage.tsx'
import { hasMailApproval } from '#client/email/shared/mailApproval.ts'
import {
  emailPageSection,
  isSafeIdentifier,
  parseMailboxMessageTarget,
  requestedEmailConnection,
  withoutEmailMessage,
} from '#client/ui/text/inAppLinks.ts'

const PAGE = '/WorkspaceEmail'

/** Where a mail is open whose place has no address, as among those with a star. The entry in the history of the tab knows it. */
interface PlaceState {
  email?: OpenEmail
}

/** What the page shows stands in its address, so that people can go back, and send others a link. */
export function useEmailAddress(workspaceId: string) {
  const navigate = useNavigate()
  const { search, state } = useLocation()
  const place = useMemo(() => {
    const query = new URLSearchParams(search)
    const target = parseMailboxMessageTarget(query, workspaceId)
    const kept = (state as PlaceState | null)?.email
    const named = target && { mailboxId: target.mailboxId, messageId: target.messageId }
    return {
      query,
      section: hasMailApproval() ? CONNECTIONS : emailPageSection(query),
      connection: requestedEmailConnection(query, workspaceId),
      folder: query.get('folder'),
      label: query.get('label'),
      opened: named ? (kept?.messageId === named.messageId ? kept : named) : (kept ?? null),
    }
  }, [search, state, workspaceId])

  const go = useCallback(
    (query: URLSearchParams, options: { replace?: boolean; state?: PlaceState } = {}) =>
      void navigate(`${PAGE}?${query}`, options),
    [navigate],
  )

  const openSection = useCallback(
    (section: string, more: Record<string, string> = {}) => {
      const connection = place.query.get('connection')
      go(new URLSearchParams({ workspace: workspaceId, ...(connection && { connection }), section, ...more }))
    },
    [go, place, workspaceId],
  )
  const openMailbox = useCallback(
    (connection: string) => {
      if (connection && !isSafeIdentifier(connection)) return
      go(new URLSearchParams({ workspace: workspaceId, ...(connection && { connection }), section: 'INBOX' }))
    },
    [go, workspaceId],
  )
  const isOpen = !!place.opened
  const open = useCallback(
    (email: OpenEmail) => {
      const query = withoutEmailMessage(place.query)
      if (place.section === 'INBOX') {
        query.set('mailbox', email.mailboxId)
        query.set('message', email.messageId)
      }
      // Going back leads to the list, not through all that was read.
      go(query, { replace: isOpen, state: { email } })
    },
    [go, place, isOpen],
  )
  const close = useCallback(() => go(withoutEmailMessage(place.query), { replace: true }), [go, place])
  return { ...place, openSection, openMailbox, open, close }
}
