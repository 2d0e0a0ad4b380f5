import { Link } from 'react-router'
import { useText } from '#client/automations/process/copy.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'

const MOST = 50

/** Only these, or nothing where there are none. */
const searchFor = (ids: readonly (string | null | undefined)[]) => {
  const id = [...new Set(ids.filter(id => !!id))] as string[]
  return id.length ? { query: { id: id.toSorted() }, limit: MOST } : null
}

/** What waits until the person approves it, the oldest first. They decide beside the answers, or in the Inbox. */
export function WaitingApprovals({ workspaceId }: { workspaceId: string }) {
  const t = useText()
  const { user } = useAuth()
  const { formatDate } = useDates()
  const { everybody } = useMemberDirectory(workspaceId)
  const query = { status: 'PENDING', reviewer_email: user?.email ?? '' }
  const { records: approvals } = useRecords('FormApproval', { query, sort: 'created_date', limit: MOST })
  const { records: responses } = useRecords('FormResponse', searchFor(approvals.map(each => each.response_id)))
  const { records: forms } = useRecords('Form', searchFor(responses.map(({ form_id }) => form_id)))
  if (!approvals.length) return
  return (
    <section>
      <h2>{t('Waiting for your approval')}</h2>
      <ul className="process-rows">
        {approvals.map(({ id, title, response_id, created_by, created_date }) => {
          const response = responses.find(({ id }) => id === response_id)
          const form = forms.find(({ id }) => id === response?.form_id)?.name
          const [person] = findProfiles(everybody, [response?.submitted_by ?? created_by ?? ''])
          const about = [person && personName(person), response?.excerpt, form && title, formatDate(created_date)]
          return (
            <li key={id}>
              <Link
                className="process-row process-waiting"
                to={response_id ? createPageUrl('FormResponseViewer', { response_id }) : createPageUrl('Inbox')}
              >
                {person && <PersonAvatar profile={person} size={28} />}
                <span>
                  <bdi>{form || title || t('Approval')}</bdi>
                  <small>
                    <bdi>{joinFacts(about)}</bdi>
                  </small>
                </span>
                <Button asChild variant="secondary" size="sm">
                  <span>{t('Review')}</span>
                </Button>
              </Link>
            </li>
          )
        })}
      </ul>
    </section>
  )
}
