import '#client/forms/responses/Responses.css'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useMomentLabel } from '#client/core/text/useDayLabel.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/forms/responses/copy.ts'
import { sayStanding } from '#client/forms/responses/sayStanding.ts'
import { useSender } from '#client/forms/responses/useSender.ts'
import type { ReceivedResponse } from '#common/forms/output/functions.ts'

interface ResponseRowsProps {
  responses: ReceivedResponse[]
  /** The one beside which they stand. */
  openId?: string
  /** What else the addresses of responses say, such as the form to which the list belongs. */
  place?: Record<string, string>
}

/** Responses where there is little room: what each is about, who has sent it and when. */
export function ResponseRows({ responses, openId, place }: ResponseRowsProps) {
  const momentLabel = useMomentLabel()
  const senderOf = useSender()
  const t = useText()
  const { language } = useLanguage()
  return (
    <ul className="response-rows">
      {responses.map(response => (
        <li key={response.id}>
          <Link
            to={createPageUrl('FormResponseViewer', { response_id: response.id, ...place })}
            replace={!!openId}
            aria-current={response.id === openId ? 'page' : undefined}
          >
            <bdi>{response.subject || response.form_name}</bdi>
          </Link>
          <small>{momentLabel(response.created_date)}</small>
          <p>
            {response.registration_refs.map(({ number }) => (
              <span key={number}>
                <bdi dir="ltr">{number}</bdi> ·{' '}
              </span>
            ))}
            {response.is_corrected && `${t('Corrected')} · `}
            {Object.values(sayStanding(response, t, language)).map(fact => fact && `${fact} · `)}
            {response.excerpt && (
              <>
                <bdi>{response.excerpt}</bdi> ·{' '}
              </>
            )}
            <bdi>{senderOf(response)}</bdi>
          </p>
        </li>
      ))}
    </ul>
  )
}
