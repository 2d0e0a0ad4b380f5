import '#client/forms/responses/Responses.css'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useMinute, useToday } from '#client/core/text/clock.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/forms/responses/copy.ts'
import { useSender } from '#client/forms/responses/useSender.ts'
import { daysBetween, toDayKey } from '#common/core/days.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import type { AwaitedFormWork } from '#common/forms/output/functions.ts'

/** What is done with a response is done there, and a whole form is filled in. A summary is closed in the inbox. */
function addressOf({ id, kind, response_id }: AwaitedFormWork) {
  if (response_id) return createPageUrl('FormResponseViewer', { response_id })
  return kind === 'FORM' ? createPageUrl('FormSubmission', { assignmentId: id }) : createPageUrl('Inbox')
}

/** What forms ask of the person: to fill in, sign, decide or answer something. */
export function AwaitedWork({ work }: { work: AwaitedFormWork[] }) {
  const t = useText()
  const today = useToday()
  const senderOf = useSender()
  const minute = useMinute()
  const { language } = useLanguage()

  /** By this they know one request from another. */
  const aboutOf = (each: AwaitedFormWork) =>
    each.response_id ? joinFacts([each.submitted_by && senderOf(each), each.excerpt]) : ''
  function wish({ kind, field_label, instruction }: AwaitedFormWork) {
    if (kind === 'FIELD') return t('Response requested for {0}', field_label)
    if (kind === 'SIGNATURE') return t('Signature requested for {0}', field_label)
    if (kind === 'APPROVAL') return joinFacts([t('Your approval is needed'), instruction])
    return instruction || t('Fill in this form')
  }
  function due(due_at: string) {
    const days = daysBetween(today, toDayKey(new Date(due_at)))
    if (Date.parse(due_at) / 60_000 < minute) return <small className="is-late">{t('Overdue')}</small>
    if (days <= 0) return <small className="is-today">{t('Due today')}</small>
    return <small>{days === 1 ? t('Due tomorrow') : t('Due in {0} days', days)}</small>
  }

  return (
    <section aria-label={t('Forms assigned to me')}>
      <h3 className="awaited-head">
        {t('Forms assigned to me')} <small>{formatNumber(work.length, language)}</small>
      </h3>
      <ul className="awaited">
        {work.map(each => (
          <li key={each.id}>
            <Link to={addressOf(each)}>
              <bdi>{each.subject || each.form_name}</bdi>
            </Link>
            {each.due_at && due(each.due_at)}
            <p>
              <bdi>{wish(each)}</bdi>
            </p>
            {aboutOf(each) && (
              <p>
                <bdi>{aboutOf(each)}</bdi>
              </p>
            )}
          </li>
        ))}
      </ul>
    </section>
  )
}
