import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import type { PortalSectionProps } from '#client/crm/portal/shared/PortalSection.ts'
import { usePortalAnswer } from '#client/crm/portal/shared/usePortalAnswer.ts'
import { useText } from '#client/crm/surveys/copy.ts'
import { listPortalSurveys } from '#client/crm/surveys/data.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'

/** What a customer is asked now. */
export default function PortalSurveys({ place, chosen, choose }: PortalSectionProps) {
  const t = useText()
  const { answer = [], error, reload } = usePortalAnswer(() => listPortalSurveys({ ...place, __fresh: true }))
  if (!answer.length) return error ? <ErrorNotice error={error} onRetry={reload} /> : null
  return (
    <section className="portal-entries">
      <h2>{t('Invited surveys')}</h2>
      <ul>
        {answer.map(({ id, title, expires_at }) => (
          <li key={id}>
            <button type="button" aria-current={id === chosen} onClick={() => choose(id)}>
              <RiridaStar size={16} aria-hidden />
              <span>
                <bdi>{title}</bdi>
              </span>
              <small className="text-muted">
                {t('Expires')}: <CrmTime value={expires_at} />
              </small>
            </button>
          </li>
        ))}
      </ul>
    </section>
  )
}
