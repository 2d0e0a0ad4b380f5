import { Link } from 'react-router'
import { useText } from '#client/automations/process/copy.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useAuth } from '#client/core/session/useAuth.ts'

/** What waits until the person approves it, the oldest first. They decide beside the answers, or in the Inbox. */
export function WaitingApprovals() {
  const t = useText()
  const { user } = useAuth()
  const query = { status: 'PENDING', reviewer_email: user?.email ?? '' }
  const { records } = useRecords('FormApproval', { query, sort: 'created_date', limit: 50 })
  if (!records.length) return
  return (
    <section>
      <h2>{t('Waiting for your approval')}</h2>
      <ul className="process-rows">
        {records.map(({ id, title, response_id }) => (
          <li key={id}>
            <Link
              className="process-row"
              to={response_id ? createPageUrl('FormResponseViewer', { response_id }) : createPageUrl('Inbox')}
            >
              <bdi>{title || t('Approval')}</bdi>
            </Link>
          </li>
        ))}
      </ul>
    </section>
  )
}
