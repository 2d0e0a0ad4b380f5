import { useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/sprints/copy.ts'
import { openSprintPlanning } from '#client/sprints/shared/openSprintPlanning.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { Condition } from '#common/core/search.ts'

interface ListSprintBarProps {
  list: RecordOf<'List'>
  /** Gets what the tasks that show have in common. */
  onNarrow: (where?: Condition<'sprint_backlog'>[]) => void
}

/** All tasks of the list, those planned for its sprints, or the others. */
type SprintScope = 'all' | 'planned' | 'backlog'

/** Says above a list in which sprint it is, and narrows it to that. */
export default function ListSprintBar({ list, onNarrow }: ListSprintBarProps) {
  const t = useText()
  const { formatDate } = useDates()
  const [scope, setScope] = useState<SprintScope>('all')
  const cycle = list.sprint_cycles?.at(-1)
  const isActive = cycle && !cycle.closed_at
  const { record: space } = useRecord('Space', list.space_id, { workspaceId: list.workspace_id ?? undefined })
  const isPlannedInSpace = !!space?.scrum?.enabled
  const { canManageLists } = useWorkspaceAccess()
  const command = isPlannedInSpace ? t('Close sprint') : isActive ? t('Plan or close') : t('Start sprint')
  // Whoever has narrowed the list needs the way back.
  if (isPlannedInSpace && !isActive && scope === 'all') return
  return (
    <section aria-label={t('Sprint')} className="mb-sm flex flex-wrap items-center gap-sm">
      <b className="truncate">
        <bdi className="block truncate">{isActive ? cycle.goal : t('Sprint planning')}</bdi>
      </b>
      {isActive && (
        <span className="text-muted">
          {formatDate(cycle.start)} – {formatDate(cycle.end)}
        </span>
      )}
      <SegmentedControl
        size="sm"
        ariaLabel={t('Sprint scope')}
        value={scope}
        onValueChange={next => {
          setScope(next)
          onNarrow(
            next === 'all' ? undefined : [{ field: 'sprint_backlog', texts: ['true'], isNot: next === 'planned' }],
          )
        }}
        options={[
          { value: 'all', label: t('All tasks') },
          { value: 'planned', label: t('Planned') },
          { value: 'backlog', label: t('Backlog') },
        ]}
      />
      <Button variant="ghost" size="sm" onClick={() => openSprintPlanning({ listId: list.id })}>
        {canManageLists && !list.is_archived ? command : t('Sprints of this list')}
      </Button>
    </section>
  )
}
