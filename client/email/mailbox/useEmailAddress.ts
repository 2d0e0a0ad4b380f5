import { useCallback, useEffect, useMemo, useRef } from 'react'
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
  /** The list stands before it in the history. */
  isOverList?: boolean
}

/** What the page shows stands in its address, so that people can go back, and send others a link. */
export function useEmailAddress(workspaceId: string) {
  const navigate = useNavigate()
  const { search, state, key } = useLocation()
  const leftKey = useRef('')
  useEffect(() => {
    leftKey.current = ''
  }, [key])
  const place = useMemo(() => {
    const query = new URLSearchParams(search)
    const target = parseMailboxMessageTarget(query, workspaceId)
    const { email: kept, isOverList } = (state ?? {}) as PlaceState
    const named = target && { mailboxId: target.mailboxId, messageId: target.messageId }
    return {
      query,
      section: hasMailApproval() ? CONNECTIONS : emailPageSection(query),
      connection: requestedEmailConnection(query, workspaceId),
      folder: query.get('folder'),
      label: query.get('label'),
      isOverList,
      opened: named ? (kept?.messageId === named.messageId ? kept : named) : (kept ?? null),
    }
  }, [search, state, workspaceId])

  const go = useCallback(
    (query: URLSearchParams, options: { replace?: boolean; state?: PlaceState } = {}) =>
      void navigate(`${PAGE}?${query}`, options),
    [navigate],
  )

  const queryOf = useCallback(
    (section: string, more: Record<string, string> = {}) => {
      const connection = place.query.get('connection')
      return new URLSearchParams({ workspace: workspaceId, ...(connection && { connection }), section, ...more })
    },
    [place, workspaceId],
  )
  const openSection = useCallback((...asked: Parameters<typeof queryOf>) => go(queryOf(...asked)), [go, queryOf])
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
      go(query, { replace: isOpen, state: { email, isOverList: isOpen ? place.isOverList : true } })
    },
    [go, place, isOpen],
  )
  const close = useCallback(() => {
    // Or the list would stand there twice, and one way back lead nowhere.
    if (!place.isOverList) return go(withoutEmailMessage(place.query), { replace: true })
    if (leftKey.current === key) return // it is on its way back
    leftKey.current = key
    void navigate(-1)
  }, [go, navigate, place, key])
  const addressOf = (...asked: Parameters<typeof queryOf>) => `${PAGE}?${queryOf(...asked)}`
  return { ...place, addressOf, openSection, openMailbox, open, close }
}
