import { useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useRecordLevel } from '#client/crm/records/shared/useRecordLevel.ts'
import { CandidateList } from '#client/crm/sales/routing/CandidateList.tsx'
import { useText } from '#client/crm/sales/routing/copy.ts'
import { applyRouting } from '#client/crm/sales/routing/data.ts'
import { useRouteWords } from '#client/crm/sales/routing/useRouteWords.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Routing } from '#common/crm/sales/routing/functions.ts'

interface RoutingAdviceProps {
  routing: Routing
  /** By the clock of the server. */
  now: string
  record: RecordOf<'CrmRecord'>
}

/** Who is to get the ticket, as long as that holds. Whoever may hand it on reviews that first. */
export function RoutingAdvice({ routing, now, record }: RoutingAdviceProps) {
  const t = useText()
  const { language } = useLanguage()
  const person = usePersonOf()
  const { modes, skillsOf } = useRouteWords()
  const { canGive } = useRecordLevel(record)
  const { id: evaluation_id, name, labelFa, version, expires_at, result } = routing
  const { mode, selected, candidates } = result
  // What was reviewed is the ticket as it was then.
  const [reviewed, setReviewed] = useState('')
  const isReviewed = reviewed === record.record_revision
  const write = useGovernanceWrite('SERVICE_ROUTE_APPLY', record.id, () => setReviewed(''))
  const chosen = candidates.find(({ email }) => email === selected)
  const minutes = Math.max(1, Math.ceil((Date.parse(expires_at) - Date.parse(now)) / 60_000))
  const apply = () =>
    write.run(applyRouting, { record_id: record.id, revision: record.record_revision, evaluation_id }, record.title)
  return (
    <article className="pt-md">
      <header className="flex flex-wrap items-baseline gap-sm">
        <h3 className="font-medium">{modes[mode]}</h3>
        <span className="type-caption text-muted">
          <bdi>{(language === 'fa' && labelFa) || name}</bdi> · {t('Version {0}', version)}
        </span>
        <span
          className="ms-auto type-caption text-muted"
          data-tooltip={t('Current evaluation; brief validity depends on original presence and capacity')}
        >
          {t('Valid for {0} min', minutes)}
        </span>
      </header>
      <div className="route-advice">
        {chosen ? (
          <div className="route-chosen">
            <PersonAvatar profile={person(chosen.email)} size={36} />
            <span>
              <small>{t('Recommended owner')}</small>
              <b>
                <bdi>{person(chosen.email).name}</bdi>
              </b>
            </span>
            <span>
              <bdi>{skillsOf(chosen.skills)}</bdi>
              <small>{t('Online')}</small>
            </span>
            <span>
              {t('{0} of {1}', chosen.open, chosen.maxOpen)}
              <small>{t('open tickets')}</small>
            </span>
          </div>
        ) : (
          <p>{t('No eligible agent')}</p>
        )}
        {chosen && canGive(chosen.email) && chosen.email !== record.owner_email && (
          <div className="flex flex-wrap items-center justify-between gap-md">
            <Checkbox
              checked={isReviewed}
              disabled={write.isLocked}
              onCheckedChange={is => setReviewed(is ? record.record_revision : '')}
            >
              {t('I reviewed the current agent, capacity, skills and presence.')}
            </Checkbox>
            <Button disabled={!isReviewed || write.isLocked} onClick={() => void apply()}>
              {t('Apply reviewed assignment')}
            </Button>
          </div>
        )}
        <GovernanceStatus write={write} />
      </div>
      <CandidateList candidates={candidates.filter(({ email }) => email !== selected)} />
    </article>
  )
}
