import { entities } from '#client/core/data/entities.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useToday } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/planning/health/copy.ts'
import { HealthSection } from '#client/planning/health/HealthSection.tsx'
import type { Project } from '#client/planning/health/project.ts'
import { restoreLast } from '#client/trash/shared/restoreLast.ts'
import { AddByName } from '#client/ui/editors/AddByName.tsx'
import ChoiceMenu from '#client/ui/editors/ChoiceMenu.tsx'
import DayPicker from '#client/ui/editors/DayPicker.tsx'
import { TextInPlace } from '#client/ui/editors/TextInPlace.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { failAs } from '#client/ui/feedback/failAs.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { RISK_SEVERITIES, type RiskSeverity } from '#common/projects/records.ts'

type ItemKind = 'ProjectMilestone' | 'ProjectGoal' | 'ProjectRisk' | 'ProjectDependency'
type Item = RecordOf<'ProjectMilestone'> | RecordOf<'ProjectRisk'>

interface ProjectItemsProps {
  kind: ItemKind
  project: Project
  icon: RiridaIcon
  title: string
  addLabel: string
}

/** The milestones of a project, or its goals, risks or dependencies. */
export function ProjectItems({ kind, project, icon, title, addLabel }: ProjectItemsProps) {
  const t = useText()
  const { place, canEdit } = project
  const request = useRequest('PROJECT_ITEM', [kind, ...Object.values(place)].join(' '))
  const { records, error, reload } = useRecords(
    kind,
    // What is ticked off or renamed stays where it stands.
    { query: place, sort: (kind === 'ProjectRisk' ? 'created_date' : 'due_date') as 'created_date', limit: 500 },
    { workspaceId: project.workspaceId, isWhole: true },
  )
  const items = records as Item[]
  const isLeft = ({ status }: Item) => status === 'open'
  const change = (work: () => Promise<unknown>) => attempt(work, { failed: t('Could not update project information') })
  const save = (id: string, patch: object) =>
    change(() => entities[kind].update(id, { ...patch, workspace_id: project.workspaceId }))
  const remove = ({ id, title }: Item) =>
    attempt(() => entities[kind].delete(id, { workspace_id: project.workspaceId }), {
      failed: t('Could not update project information'),
      done: {
        title: t('{0} was removed', title),
        action: (
          <ToastAction onClick={() => void change(() => restoreLast(id, project.workspaceId))}>{t('Undo')}</ToastAction>
        ),
      },
    })
  async function add(title: string) {
    const item = { ...place, workspace_id: project.workspaceId, title, status: 'open' as const }
    await failAs(t('Could not save project information'), (): Promise<unknown> =>
      kind === 'ProjectRisk'
        ? request.send(risk => entities.ProjectRisk.create(risk), { ...item, severity: 'medium' as const }, title)
        : request.send(other => entities[kind as 'ProjectGoal'].create(other), item, title),
    )
    toast({ title: t('Project information saved') })
  }
  return (
    <HealthSection icon={icon} title={title} count={items.filter(isLeft).length}>
      {error ? (
        <Notice tone="danger" onRetry={reload}>
          {t('These could not be loaded.')}
        </Notice>
      ) : (
        !items.length && !canEdit && <p className="text-muted">{t('Nothing here yet.')}</p>
      )}
      <ul>
        {items.map(item => (
          <li key={item.id} className="flex min-h-row items-center gap-sm max-md:min-h-touch">
            <Checkbox
              aria-label={item.title}
              checked={!isLeft(item)}
              disabled={!canEdit}
              onCheckedChange={isDone => save(item.id, { status: isDone ? 'done' : 'open' })}
            />
            <TextInPlace
              label={t('Title')}
              value={item.title}
              readOnly={!canEdit}
              onSave={title => save(item.id, { title })}
              className={isLeft(item) ? undefined : 'text-muted line-through'}
            />
            {'severity' in item ? (
              <Severity value={item.severity} canEdit={canEdit} onChange={severity => save(item.id, { severity })} />
            ) : (
              <Due
                name={item.title}
                value={item.due_date ?? null}
                isOpen={isLeft(item)}
                canEdit={canEdit}
                onChange={due_date => save(item.id, { due_date })}
              />
            )}
            {canEdit && (
              <RiridaIconButton label={t('Remove {0}', item.title)} onClick={() => remove(item)}>
                <RiridaClose size={14} />
              </RiridaIconButton>
            )}
          </li>
        ))}
      </ul>
      {canEdit && !error && <AddByName label={addLabel} add={add} />}
    </HealthSection>
  )
}

interface ValueProps<Value> {
  value: Value
  canEdit: boolean
  onChange: (value: Value) => void
}

function Severity({ value, canEdit, onChange }: ValueProps<RiskSeverity>) {
  const t = useText()
  const words = { low: t('Low'), medium: t('Medium'), high: t('High'), critical: t('Critical') }
  const look = (
    <span className={value === 'high' || value === 'critical' ? 'text-danger' : undefined}>{words[value]}</span>
  )
  if (!canEdit) return look
  return (
    <ChoiceMenu
      value={value}
      options={RISK_SEVERITIES.map(severity => ({ value: severity, look: words[severity], name: words[severity] }))}
      onChange={severity => onChange(severity as RiskSeverity)}
    >
      <button type="button" className="rd-touch min-h-control px-sm">
        <span className="sr-only">{t('Severity')}: </span>
        {look}
      </button>
    </ChoiceMenu>
  )
}

function Due({
  name,
  value,
  isOpen,
  canEdit,
  onChange,
}: ValueProps<string | null> & { name: string; isOpen: boolean }) {
  const t = useText()
  const today = useToday()
  const { formatDate } = useDates()
  const look = value ? (
    <span className={isOpen && value < today ? 'text-danger' : undefined}>{formatDate(value)}</span>
  ) : (
    <span className="text-muted">{t('No date')}</span>
  )
  if (!canEdit) return look
  return (
    <DayPicker label={name} value={value} onChange={onChange}>
      <button type="button" className="rd-touch min-h-control px-sm">
        {look}
      </button>
    </DayPicker>
  )
}
