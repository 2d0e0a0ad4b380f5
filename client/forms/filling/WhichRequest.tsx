import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/forms/filling/copy.ts'
import type { FormSubmissionContext } from '#common/forms/submissions/functions.ts'

interface WhichRequestProps {
  name: string
  requests: NonNullable<FormSubmissionContext['requests']>
}

/** Several wait for the same form: each answer goes to the one that it is meant for. */
export function WhichRequest({ name, requests }: WhichRequestProps) {
  const t = useText()
  const { formatDate } = useDates()
  return (
    <div className="filling-sheet">
      <h1 className="type-h2">
        <bdi>{name}</bdi>
      </h1>
      <p>{t('You were asked for this more than once. Which request do you answer?')}</p>
      <ul className="grid gap-sm">
        {requests.map(({ id, instruction, created_date }) => (
          <li key={id}>
            <Link to={createPageUrl('FormSubmission', { assignmentId: id })} className="filling-asked grid">
              {instruction && <bdi>{instruction}</bdi>}
              <small>{formatDate(created_date, { dateStyle: 'medium', timeStyle: 'short' })}</small>
            </Link>
          </li>
        ))}
      </ul>
    </div>
  )
}
