import { useText } from '#client/crm/commercial/approval/copy.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import type { RecordOf } from '#common/core/records.ts'

/** What colleagues have said to a request, and why. */
export function Decisions({ request: { decisions } }: { request: Pick<RecordOf<'CrmQuoteApproval'>, 'decisions'> }) {
  const t = useText()
  const personOf = usePersonOf()
  return decisions.map(({ email, decision, evidence, decided_at }) => {
    const person = personOf(email)
    return (
      <div key={email} className="approval-decision">
        <PersonAvatar profile={person} size={20} />
        <div>
          <bdi>{person.name}</bdi> · {decision === 'APPROVED' ? t('Approved') : t('Rejected')} ·{' '}
          <span className="text-muted">
            <CrmTime value={decided_at} />
          </span>
          {evidence && <q dir="auto">{evidence}</q>}
        </div>
      </div>
    )
  })
}
