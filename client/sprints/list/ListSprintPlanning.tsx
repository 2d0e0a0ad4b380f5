import { useState } from 'react'
import { Link } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useToday } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { PlanningDateRange } from '#client/planning/shared/PlanningDateRange.tsx'
import { planningReportAddress } from '#client/planning/shared/planningReportAddress.ts'
import { useOwnLevel } from '#client/sharing/shared/useOwnLevel.ts'
import { useText } from '#client/sprints/copy.ts'
import { planTask, sprintCommand } from '#client/sprints/data.ts'
import { PlaceAccess } from '#client/ui/frame/PlaceAccess.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { LongList } from '#client/ui/table/LongList.tsx'
import { allows } from '#common/access/reach.ts'
import { addDays, type Day, daysBetween } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'

interface ListSprintPlanningProps {
  listId: string
  onClose: () => void
}

/** The sprints of one list: the current one is closed here, the next one started, and tasks are planned for them. */
export default function ListSprintPlanning({ listId, onClose }: ListSprintPlanningProps) {
  const { record: list } = useRecord('List', listId)
  return (
    <PlaceAccess workspaceId={list?.workspace_id}>
      <PlanningDialog listId={listId} list={list} onClose={onClose} />
    </PlaceAccess>
  )
}

function PlanningDialog({ listId, list, onClose }: ListSprintPlanningProps & { list?: RecordOf<'List'> }) {
  const t = useText()
  const { formatDate } = useDates()
  const cycle = list?.sprint_cycles?.at(-1)
  const isActive = !!cycle && !cycle.closed_at
  const { record: space } = useRecord('Space', list?.space_id)
  /** Then nothing is planned here any more: what was begun is closed, and can be read. */
  const isPlannedInSpace = !!space?.scrum?.enabled
  const { canManageLists, canEditTasks } = useWorkspaceAccess()
  const level = useOwnLevel({ kind: 'List', id: listId })
  const mayEdit = !!level && allows(level, 'EDIT') && !list?.is_archived
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent aria-describedby={undefined} className="md:w-[560px]">
        <DialogHeader>
          <DialogTitle>
            <bdi>{isActive ? cycle.goal : isPlannedInSpace ? t('Sprints of this list') : t('Sprint planning')}</bdi>
          </DialogTitle>
        </DialogHeader>
        {list && (
          <div className="mt-lg flex min-w-0 flex-col gap-lg">
            {cycle && (
              <div className="flex flex-wrap items-center gap-sm">
                {isActive && (
                  <span className="text-muted">
                    {formatDate(cycle.start)} – {formatDate(cycle.end)}
                  </span>
                )}
                {hasPage('Reports') && (
                  <Button asChild variant="link" size="sm">
                    <Link
                      onClick={onClose}
                      to={planningReportAddress(list, { view: 'sprint', cycle: cycle.id, location: `list:${list.id}` })}
                    >
                      {t('Sprint report')}
                    </Link>
                  </Button>
                )}
              </div>
            )}
            {isPlannedInSpace && (
              <p className="text-muted">
                {t('The sprints of this list are planned in its space now:')}{' '}
                <Button asChild variant="link" size="sm">
                  <Link onClick={onClose} to={createPageUrl('SpaceDetail', { space_id: space.id })}>
                    <bdi>{space.name}</bdi>
                  </Link>
                </Button>
              </p>
            )}
            {(isActive || !isPlannedInSpace) &&
              (canManageLists && mayEdit ? (
                <Command list={list} isLast={isPlannedInSpace} />
              ) : (
                level &&
                !list.is_archived && (
                  <p className="text-muted">{t('Whoever manages this list starts and closes its sprints.')}</p>
                )
              ))}
            {canEditTasks && mayEdit && !isPlannedInSpace && <PlanTasks list={list} />}
          </div>
        )}
      </DialogContent>
    </Dialog>
  )
}

/** Closes the current sprint, or starts one. Whoever was overtaken by somebody else reads so, and keeps what they typed. */
function Command({ list, isLast }: { list: RecordOf<'List'>; isLast: boolean }) {
  const t = useText()
  const { confirm } = useAppDialogs()
  const cycle = list.sprint_cycles?.at(-1)
  const isActive = !!cycle && !cycle.closed_at
  const [goal, setGoal] = useState('')
  const today = useToday()
  // The next one is usually as long as the last.
  const days = cycle ? daysBetween(cycle.start, cycle.end) : 13
  const [period, setPeriod] = useState<{ from: Day; to: Day }>()
  const { from, to } = period ?? { from: today, to: addDays(today, days) }
  const [isSaving, setIsSaving] = useState(false)
  const [problem, setProblem] = useState<unknown>()

  async function run() {
    if (isActive) {
      const isSure = await confirm({
        title: t('Close sprint'),
        description: isLast
          ? t('What is not finished stays in the list.')
          : t('Record the closing scope and points. Open planned tasks carry into the next sprint.'),
        confirmLabel: t('Close sprint'),
      })
      if (!isSure) return
    }
    setProblem(undefined)
    setIsSaving(true)
    const expected_id = cycle?.id ?? null
    try {
      if (isActive) await sprintCommand({ list_id: list.id, action: 'close', expected_id })
      else
        await sprintCommand({ list_id: list.id, action: 'start', expected_id, goal: goal.trim(), start: from, end: to })
      setGoal('')
      setPeriod(undefined)
    } catch (error) {
      setProblem(error)
    }
    setIsSaving(false)
  }
  return (
    <form
      className="flex flex-col gap-lg"
      onSubmit={event => {
        event.preventDefault()
        void run()
      }}
    >
      {!isActive && (
        <>
          <FormField label={t('Sprint goal')}>
            <Input data-in-place maxLength={500} value={goal} onChange={event => setGoal(event.target.value)} />
          </FormField>
          <div>
            <PlanningDateRange from={from} to={to} onChange={setPeriod} />
          </div>
        </>
      )}
      <ErrorNotice error={problem} />
      <div>
        <Button busy={isSaving} disabled={!isActive && !(goal.trim() && from && to)}>
          {isActive ? t('Close sprint') : t('Start sprint')}
        </Button>
      </div>
    </form>
  )
}

/** Says of each task whether it is in the sprints of the list. */
function PlanTasks({ list }: { list: RecordOf<'List'> }) {
  const t = useText()
  const query = { list_id: list.id, parent_task_id: null, is_archived: false, is_completed: false }
  const { records, hasMore, loadMore, isLoading, error, reload } = useRecords('Task', {
    query,
    projection: 'task_list',
    sort: '-created_date',
    limit: 200,
  })
  const [saving, setSaving] = useState<string>()
  const [hasFailed, setHasFailed] = useState(false)
  async function plan(task: RecordOf<'Task'>, isPlanned: boolean) {
    setSaving(task.id)
    setHasFailed(false)
    try {
      await planTask(task, { sprint_backlog: !isPlanned })
    } catch {
      setHasFailed(true)
    }
    setSaving(undefined)
  }
  return (
    <details open data-saved>
      <summary className="font-bold">{t('Plan tasks')}</summary>
      <p className="py-sm text-muted">{t('Checked tasks are planned. Unchecked tasks stay in the backlog.')}</p>
      {hasFailed && <Notice tone="danger">{t('Could not save. Refresh the list and try again.')}</Notice>}
      {records.length ? (
        <div className="max-h-[40vh] overflow-y-auto">
          <LongList rows={records} rowHeight="var(--rd-row-h)" onNearEnd={hasMore ? loadMore : undefined}>
            {task => (
              <div key={task.id} className="flex min-h-row items-center max-md:min-h-touch">
                <Checkbox
                  checked={!task.sprint_backlog}
                  disabled={saving === task.id}
                  onCheckedChange={isPlanned => void plan(task, isPlanned)}
                >
                  <bdi className="line-clamp-1 wrap-anywhere">{task.title}</bdi>
                </Checkbox>
              </div>
            )}
          </LongList>
        </div>
      ) : isLoading || error ? (
        <UnreadRecords error={error} reload={reload} />
      ) : (
        <p>{t('No tasks here yet.')}</p>
      )}
    </details>
  )
}
