import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { CandidateList } from '#client/crm/sales/routing/CandidateList.tsx'
import { useText } from '#client/crm/sales/routing/copy.ts'
import { useRouteWords } from '#client/crm/sales/routing/useRouteWords.ts'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import type { Routing } from '#common/crm/sales/routing/functions.ts'

/** What was recommended once: in one line, until somebody opens it. */
export function PastRouting({ routing: { created_date, name, version, result } }: { routing: Routing }) {
  const t = useText()
  const person = usePersonOf()
  const { modes } = useRouteWords()
  const { mode, selected, candidates } = result
  return (
    <details className="pt-sm">
      <summary>
        {modes[mode]} · <CrmTime value={created_date} /> ·{' '}
        <bdi>{selected ? person(selected).name : t('No eligible agent')}</bdi>
      </summary>
      <p className="type-caption text-muted">
        <bdi>{name}</bdi> · {t('Version {0}', version)} ·{' '}
        {t('Historical evaluation; evaluate again before a new assignment.')}
      </p>
      <CandidateList candidates={candidates} />
    </details>
  )
}
