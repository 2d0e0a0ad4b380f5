import { useState } from 'react'
import { Link } from 'react-router'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { planningReportAddress } from '#client/planning/shared/planningReportAddress.ts'
import { useText } from '#client/sprints/copy.ts'
import { startSprint } from '#client/sprints/data.ts'
import { CloseSprintDialog } from '#client/sprints/space/CloseSprintDialog.tsx'
import { SprintDialog } from '#client/sprints/space/SprintDialog.tsx'
import ChoiceMenu from '#client/ui/editors/ChoiceMenu.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaBarChart } from '#client/ui/icons/RiridaBarChart.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import { Progress } from '#client/ui/kit/Progress.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { daysBetween } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import { isDoneInSprint, isOpenSprint, todayInZone } from '#common/sprints/scrumRules.ts'
import { isTaskLeft } from '#common/tasks/taskStatusState.ts'

type Sprint = RecordOf<'Sprint'>

interface SprintHeadProps {
  space: RecordOf<'Space'>
  sprint: Sprint
  /** All of the space, the first one first. */
  sprints: readonly Sprint[]
  /** Those in this sprint. */
  tasks: readonly RecordOf<'Task'>[]
  canManage: boolean
  onChoose: (id: string) => void
  /** Somebody begins to change this sprint, and wants no other in its place meanwhile. */
  onHold: () => void
  /** The sprint has ended, and the next one comes into view. */
  onEnd: () => void
}

/** One sprint: when it is, what it is for, and how far it is. */
export function SprintHead({ space, sprint, sprints, tasks, canManage, onChoose, onHold, onEnd }: SprintHeadProps) {
  const t = useText()
  const { formatDate } = useDates()
  const [dialog, setDialog] = useState<'edit' | 'finished' | 'cancelled'>()
  function open(wanted: typeof dialog) {
    onHold()
    setDialog(wanted)
  }
  const { status } = sprint
  const states = { planned: t('Planned'), active: t('Running'), finished: t('Finished'), cancelled: t('Cancelled') }

  const sizeOf = (some: typeof tasks) => ({
    tasks: some.length,
    points: some.reduce((sum, { story_points }) => sum + (story_points ?? 0), 0),
  })
  const { result } = sprint
  // Of one that is over, what it was then counts, and not what has become of its tasks.
  const done = result?.completed ?? sizeOf(tasks.filter(isDoneInSprint))
  const all = result
    ? { tasks: done.tasks + result.remaining.tasks, points: done.points + result.remaining.points }
    : sizeOf(tasks)
  const left = daysBetween(todayInZone(sprint.timezone), sprint.end_date)
  const daysLeft =
    status !== 'active'
      ? ''
      : left < 0
        ? t('It should have ended on {0}', formatDate(sprint.end_date))
        : left
          ? t('Days left: {0}', left)
          : t('Last day')

  return (
    <div className="sprint-head">
      <div className="flex flex-wrap items-center gap-sm">
        <ChoiceMenu
          value={sprint.id}
          onChange={onChoose}
          options={sprints.map(({ id, name, status }) => ({
            value: id,
            name,
            look: (
              <>
                <bdi>{name}</bdi> <span className="text-muted">{states[status]}</span>
              </>
            ),
          }))}
        >
          <button type="button" className="sprint-name">
            <span className="sr-only">{t('Sprint')}: </span>
            <bdi className="truncate">{sprint.name}</bdi>
            <ChevronDownGlyph />
          </button>
        </ChoiceMenu>
        <Badge variant="secondary">{states[status]}</Badge>
        <span className="text-muted">
          {formatDate(sprint.start_date)} – {formatDate(sprint.end_date)}
          {daysLeft && ` · ${daysLeft}`}
        </span>
        <span className="ms-auto flex items-center gap-sm">
          {hasPage('Reports') && sprint.started_at && (
            <Button asChild variant="ghost" size="sm">
              <Link
                to={planningReportAddress(sprint, {
                  view: 'sprint',
                  cycle: sprint.id,
                  location: `space:${sprint.space_id}`,
                })}
              >
                <RiridaBarChart size={16} />
                {t('Sprint report')}
              </Link>
            </Button>
          )}
          {canManage && status === 'planned' && (
            <Button
              variant="outline"
              onClick={() =>
                void attempt(() => startSprint({ sprint_id: sprint.id }), {
                  failed: t('The sprint was not started'),
                }).then(isStarted => isStarted && onChoose(sprint.id))
              }
            >
              {t('Start sprint')}
            </Button>
          )}
          {canManage && status === 'active' && (
            <Button variant="outline" onClick={() => open('finished')}>
              {t('Close sprint')}
            </Button>
          )}
          {canManage && isOpenSprint(sprint) && (
            <DropdownMenu>
              <DropdownMenuTrigger>
                <RiridaIconButton label={t('More about this sprint')}>
                  <RiridaMore size={16} />
                </RiridaIconButton>
              </DropdownMenuTrigger>
              <DropdownMenuContent align="end">
                <DropdownMenuItem onSelect={() => open('edit')}>{t('Edit sprint')}</DropdownMenuItem>
                <DropdownMenuItem onSelect={() => open('cancelled')}>{t('Cancel sprint')}</DropdownMenuItem>
              </DropdownMenuContent>
            </DropdownMenu>
          )}
        </span>
      </div>
      {sprint.goal && (
        <p className="whitespace-pre-line">
          <bdi>{sprint.goal}</bdi>
        </p>
      )}
      {all.tasks > 0 && (
        <div className="flex items-center gap-md">
          <Progress
            className="max-w-[240px] flex-1"
            aria-label={t('Sprint progress')}
            value={Math.round((done.tasks / all.tasks) * 100)}
          />
          <span className="text-muted">
            {t('{0} of {1} tasks', done.tasks, all.tasks)}
            {all.points > 0 && ` · ${t('{0} of {1} points', done.points, all.points)}`}
            {result && ` · ${t('Committed at its start: {0}', result.committed.tasks)}`}
          </span>
        </div>
      )}
      {dialog === 'edit' && <SprintDialog sprint={sprint} sprints={sprints} onClose={() => setDialog(undefined)} />}
      {(dialog === 'finished' || dialog === 'cancelled') && (
        <CloseSprintDialog
          space={space}
          sprint={sprint}
          sprints={sprints}
          outcome={dialog}
          left={tasks.filter(isTaskLeft).length}
          onClose={isDone => {
            setDialog(undefined)
            if (isDone) onEnd()
          }}
        />
      )}
    </div>
  )
}
