import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useToday } from '#client/core/text/clock.ts'
import { getProjectHealth } from '#client/planning/data.ts'
import { useText } from '#client/planning/health/copy.ts'
import type { Project } from '#client/planning/health/project.ts'
import { ProjectBudget } from '#client/planning/health/ProjectBudget.tsx'
import { ProjectItems } from '#client/planning/health/ProjectItems.tsx'
import { useOwnLevel } from '#client/sharing/shared/useOwnLevel.ts'
import { RiridaAlert } from '#client/ui/icons/RiridaAlert.ts'
import { RiridaFlag } from '#client/ui/icons/RiridaFlag.ts'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { RiridaTarget } from '#client/ui/icons/RiridaTarget.ts'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { allows } from '#common/access/reach.ts'
import type { RecordOf } from '#common/core/records.ts'

interface ProjectHealthCenterProps {
  of: 'Space' | 'List'
  place: RecordOf<'Space'> | RecordOf<'List'>
  onClose: () => void
}

/** How a space or a list is doing as a project, and all that is known of it beside its tasks. */
export default function ProjectHealthCenter({ of: kind, place, onClose }: ProjectHealthCenterProps) {
  const t = useText()
  const access = useWorkspaceAccess()
  const level = useOwnLevel({ kind, id: place.id })
  const project: Project = {
    workspaceId: place.workspace_id ?? undefined,
    place:
      'space_id' in place ? { space_id: place.space_id, list_id: place.id } : { space_id: place.id, list_id: null },
    canEdit: !!level && allows(level, 'EDIT') && !place.is_archived,
  }
  const isInside = access.isMember || project.canEdit
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent aria-describedby={undefined} className="md:w-[640px]">
        <DialogHeader>
          <DialogTitle>
            {t('Project health')} · <bdi>{place.name}</bdi>
          </DialogTitle>
        </DialogHeader>
        <div className="mt-lg grid min-w-0 grid-cols-1 gap-xl">
          <Summary kind={kind} id={place.id} />
          <ProjectItems
            kind="ProjectMilestone"
            project={project}
            icon={RiridaFlag}
            title={t('Milestones')}
            addLabel={t('Add milestone')}
          />
          <ProjectItems
            kind="ProjectGoal"
            project={project}
            icon={RiridaTarget}
            title={t('Goals')}
            addLabel={t('Add goal')}
          />
          {isInside && (
            <ProjectItems
              kind="ProjectRisk"
              project={project}
              icon={RiridaAlert}
              title={t('Risks')}
              addLabel={t('Add risk')}
            />
          )}
          <ProjectItems
            kind="ProjectDependency"
            project={project}
            icon={RiridaLink}
            title={t('Dependencies')}
            addLabel={t('Add dependency')}
          />
          {isInside && <ProjectBudget project={project} />}
        </div>
      </DialogContent>
    </Dialog>
  )
}

const kinds = ['Task', 'ProjectMilestone', 'ProjectRisk', 'ProjectBudget']
const concerns = ({ entity }: EntityChangeEvent) => kinds.includes(entity)

function Summary({ kind, id }: { kind: 'Space' | 'List'; id: string }) {
  const t = useText()
  const today = useToday()
  const read = () => getProjectHealth({ kind, id, today })
  const { answer: health, error, reload } = useAnswer(read, concerns, `${id} ${today}`)
  if (error)
    return (
      <Notice tone="danger" onRetry={reload}>
        {t('These could not be loaded.')}
      </Notice>
    )
  if (!health) return <p className="min-h-row text-muted">{t('Loading…')}</p>
  const { score, status, overdue, blocked, unscheduled, missedMilestones, highRisks, budgetOverrun } = health
  const words = { healthy: t('Healthy'), 'at-risk': t('At risk'), critical: t('Critical') }
  const tones = { healthy: 'text-success', 'at-risk': 'text-warning', critical: 'text-danger' }
  const causes = [
    overdue > 0 && t('late tasks: {0}', overdue),
    blocked > 0 && t('blocked tasks: {0}', blocked),
    unscheduled > 0 && t('tasks without a date: {0}', unscheduled),
    missedMilestones > 0 && t('missed milestones: {0}', missedMilestones),
    highRisks > 0 && t('high risks: {0}', highRisks),
    budgetOverrun && t('over the budget'),
  ].filter(Boolean)
  return (
    <div aria-live="polite">
      <p className="type-h2">
        <b className={tones[status]}>{words[status]}</b> · {t('{0} of 100', score)}
      </p>
      <p className="text-muted first-letter:uppercase">
        {causes.length ? causes.join(' · ') : t('Nothing holds this project up.')}
      </p>
    </div>
  )
}
