import { useText } from '#client/planning/copy.ts'
import type { AddressPatch } from '#client/planning/reports/reportAddress.ts'
import { usePeopleOptions } from '#client/planning/reports/usePeopleOptions.ts'
import { FilterSelect } from '#client/planning/shared/FilterSelect.tsx'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import type { ReportScope } from '#common/planning/planningReport.ts'
import type { WorkReportScopes } from '#common/planning/workReport.ts'

interface Place {
  id: string
  name: string
}

interface ReportScopeSelectProps {
  scopes: WorkReportScopes
  scope: ReportScope
  /** What is shown unless something is chosen. */
  all: string
  isLoading: boolean
  change: (patch: AddressPatch) => void
}

/** Whose work, or the work in which place. It offers only what the person may report on. */
export function ReportScopeSelect({ scopes, scope, all, isLoading, change }: ReportScopeSelectProps) {
  const t = useText()
  const people = usePeopleOptions(scopes.members.map(({ email }) => email))
  const places = usePlaces()
  /** The one that is reported on may lie in the workspace of a partner. */
  const withPartners = (own: readonly Place[], all: readonly Place[]) =>
    own.some(({ id }) => id === scope.scope_id) ? own : [...own, ...all.filter(({ id }) => id === scope.scope_id)]
  const named = (kind: string, items: readonly Place[]) =>
    items.map(({ id, name }) => ({ value: `${kind}:${id}`, name }))
  return (
    <FilterSelect
      label={t('Report on')}
      all={all}
      isLoading={isLoading}
      value={scope.scope_id ? `${scope.kind}:${scope.scope_id}` : ''}
      groups={[
        { title: t('People'), items: people.map(({ value, name }) => ({ value: `member:${value}`, name })) },
        { title: t('Teams'), items: named('team', scopes.teams) },
        { title: t('Spaces'), items: named('space', withPartners(scopes.spaces, places.spaces)) },
        { title: t('Lists'), items: named('list', withPartners(scopes.lists, places.lists)) },
      ]}
      onChange={value => {
        const [report_scope, ...id] = value.split(':')
        // What was chosen within the one need not be there in the other.
        const others = { subject: null, compare: null, project: null, p_person: null, p_team: null, p_location: null }
        change({ report_scope, report_id: id.join(':'), ...others })
      }}
    />
  )
}
