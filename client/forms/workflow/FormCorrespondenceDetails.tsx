import './Workflow.css'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/forms/workflow/copy.ts'
import { useLetterWords } from '#client/forms/workflow/useLetterWords.ts'
import type { RegistrationRef, ResponseCorrespondence } from '#common/forms/records.ts'

interface FormCorrespondenceDetailsProps {
  response: { registration_refs?: RegistrationRef[]; correspondence?: ResponseCorrespondence | null }
}

/** The official numbers of a response and, if it is a letter, what is written on its head. */
export function FormCorrespondenceDetails({ response }: FormCorrespondenceDetailsProps) {
  const t = useText()
  const { formatDate } = useDates()
  const { fields, say } = useLetterWords()
  const { registration_refs: numbers = [], correspondence: letter } = response
  return (
    <>
      {numbers.length > 0 && (
        <ul aria-label={t('Official references')} className="flex flex-wrap gap-xs">
          {numbers.map(({ issued_registration_id, number }) => (
            <li key={issued_registration_id || number}>
              <bdi dir="ltr" className="form-number">
                {number}
              </bdi>
            </li>
          ))}
        </ul>
      )}
      {letter && (
        <dl aria-label={t('Letter details')} className="form-letter">
          {fields.map(
            ([field, label]) =>
              letter[field] && (
                <div key={field}>
                  <dt>{label}</dt>
                  <dd>
                    <bdi>{field === 'document_date' ? formatDate(letter[field]) : say(letter[field])}</bdi>
                  </dd>
                </div>
              ),
          )}
        </dl>
      )}
    </>
  )
}
