import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/commercial/approval/copy.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import type { RecordOf } from '#common/core/records.ts'
import { recordStatusLabel } from '#common/crm/records/recordLabels.ts'

/** What stands beside a version of a quotation: its official number, and what has become of it. */
export function VersionFacts({ version }: { version: RecordOf<'CrmQuoteVersion'> }) {
  const t = useText()
  const { language } = useLanguage()
  const personOf = usePersonOf()
  const { registration, outcome } = version
  if (!registration && !outcome) return null
  const states = { REGISTERED: t('Reserved'), ISSUED: t('Issued'), VOID: t('Voided') }
  return (
    <div className="mb-sm text-muted">
      {registration && (
        <p>
          {t('Official number')}: <bdi dir="ltr">{registration.number}</bdi> · {states[registration.state]} ·{' '}
          <CrmTime value={registration.issuedAt} />
        </p>
      )}
      {outcome && (
        <div>
          <p>
            {recordStatusLabel(outcome.status, language)} ·{' '}
            {outcome.email && (
              <>
                <bdi>{personOf(outcome.email).name}</bdi> ·{' '}
              </>
            )}
            <CrmTime value={outcome.noted_at} />
          </p>
          <q className="wrap-anywhere whitespace-pre-wrap" dir="auto">
            {outcome.evidence}
          </q>
        </div>
      )}
    </div>
  )
}
