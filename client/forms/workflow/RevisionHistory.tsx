import { useDates } from '#client/core/text/useDates.ts'
import { FormFields } from '#client/forms/shared/FormFields.tsx'
import { FormRuntimeField } from '#client/forms/shared/FormRuntimeField.tsx'
import { useText } from '#client/forms/workflow/copy.ts'
import { FormCorrespondenceDetails } from '#client/forms/workflow/FormCorrespondenceDetails.tsx'
import { usePeopleNames } from '#client/forms/workflow/usePeopleNames.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import type { FormElement } from '#common/forms/schema.ts'

interface RevisionHistoryProps {
  revisions: RecordOf<'FormResponseRevision'>[]
  elements: FormElement[]
}

/** How a response has changed since it was sent, and what stood there before. */
export function RevisionHistory({ revisions, elements }: RevisionHistoryProps) {
  const t = useText()
  const { formatDate } = useDates()
  const nameOf = usePeopleNames()
  return (
    <ol>
      {revisions.map(revision => {
        const { id, actor_email, actor_name, created_date, reason, before, after } = revision
        const { changed_field_ids: changed, invalidated_signature_fields: voided, correspondence_changed } = revision
        const lost = revision.lost_signature_fields?.length ?? 0
        const touched = [...new Set([...changed, ...voided])].flatMap(id => elements.find(each => each.id === id) ?? [])
        return (
          <li key={id} className="form-step">
            <RiridaPencil />
            <b>
              {t('Postscript {0}', revision.revision)} · <bdi>{nameOf(actor_email, actor_name)}</bdi>
            </b>
            <small>{formatDate(created_date, { dateStyle: 'medium', timeStyle: 'short' })}</small>
            <p dir="auto">{reason}</p>
            {correspondence_changed && before.correspondence && (
              <details>
                <summary>{t('View prior letter details')}</summary>
                <FormCorrespondenceDetails response={before} />
              </details>
            )}
            {voided.length > lost && <small>{t('Signatures requested again: {0}', voided.length - lost)}</small>}
            {lost > 0 && <small>{t('Signatures lost: {0}', lost)}</small>}
            {revision.earlier_decisions?.map(({ reviewer_email, status, decision_note }) => (
              <small key={reviewer_email}>
                {t('Asked again')}: <bdi>{nameOf(reviewer_email)}</bdi> ·{' '}
                {joinFacts([status === 'APPROVED' ? t('Approved') : t('Rejected'), decision_note])}
              </small>
            ))}
            {touched.length > 0 && (
              <details>
                <summary>{t('View prior answers and signatures')}</summary>
                <FormFields>
                  {touched.map(field => (
                    <div key={field.id} className="form-field">
                      <FormRuntimeField field={{ ...field, width: 4 }} value={before.answers[field.id]} readOnly />
                      {changed.includes(field.id) && (
                        <>
                          <small>{t('Revised answer')}</small>
                          <FormRuntimeField field={field} value={after.answers[field.id]} readOnly hideLabel />
                        </>
                      )}
                    </div>
                  ))}
                </FormFields>
              </details>
            )}
          </li>
        )
      })}
    </ol>
  )
}
