import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/inbox/shared/copy.ts'
import { useUndecidedItems } from '#client/inbox/useInboxItems.ts'
import { groupInboxRows } from '#common/inbox/inboxRows.ts'

/** Leads to what others ask, and only this person can decide. */
export default function HomeDecisions() {
  const t = useText()
  const count = groupInboxRows(useUndecidedItems().records).length
  if (!count) return null
  return (
    <Link to={createPageUrl('Inbox')} className="home-decisions">
      {t('Waits for your decision: {0}', count)}
    </Link>
  )
}
