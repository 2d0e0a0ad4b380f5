import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/support/staff/copy.ts'
import { announceTask, updateSupportCase } from '#client/support/staff/data.ts'
import { GrantWork } from '#client/support/staff/GrantWork.tsx'
import { SupportAssigneeControls } from '#client/support/staff/SupportAssigneeControls.tsx'
import { SupportCategoryChange } from '#client/support/staff/SupportCategoryChange.tsx'
import { SupportIncidentPanel } from '#client/support/staff/SupportIncidentPanel.tsx'
import { SupportReplyDelivery } from '#client/support/staff/SupportReplyDelivery.tsx'
import { SupportResolutionGuidance } from '#client/support/staff/SupportResolutionGuidance.tsx'
import { SupportStaffReview } from '#client/support/staff/SupportStaffReview.tsx'
import { SupportTicketTiming } from '#client/support/SupportTicketTiming.tsx'
import type { TicketPart } from '#client/support/TicketPart.ts'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { TaskPriorityFlag } from '#client/ui/status/TaskPriorityFlag.tsx'
import { supportPriorities } from '#common/support/codes.ts'
import type { SupportCaseChange } from '#common/support/staff/functions.ts'
import type { SupportTicketWork } from '#common/support/tickets.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import { statusKey } from '#common/tasks/statusVocabulary.ts'

interface StaffFieldsProps extends TicketPart {
  work: SupportTicketWork
}

/** How a case stands, for staff: each choice is saved at once. */
export function StaffFields({ ticket, work, run, busy }: StaffFieldsProps) {
  const t = useText()
  const { language } = useLanguage()
  const shell = useShellContext()
  const { id, revision, priority } = ticket
  const { requester, workflow, linkedTask } = work
  const stage = workflow.find(({ value }) => statusKey(value) === statusKey(work.stage))
  const save = (change: Omit<SupportCaseChange, 'case_id' | 'revision'>) =>
    run(async () => {
      await updateSupportCase({ case_id: id, revision, ...change })
      announceTask()
    })
  const isReachable = !!linkedTask && !!shell?.workspaces.some(each => each.id === linkedTask.workspace_id)
  const openTask = () => void shell?.openWorkspace(linkedTask!.workspace_id, taskAddress(linkedTask!.id))
  return (
    <>
      <div className="flex items-center gap-sm">
        <PersonAvatar profile={requester} size={28} />
        <div className="min-w-0">
          <bdi className="block truncate font-medium">{requester.full_name || requester.email}</bdi>
          <bdi className="block truncate type-caption text-muted">{requester.email}</bdi>
        </div>
      </div>
      <dl className="support-fields">
        <div>
          <dt>{t('Status')}</dt>
          <dd>
            <Select value={stage?.value ?? ''} disabled={busy} onValueChange={stage => void save({ stage })}>
              <SelectTrigger aria-label={t('Status')}>
                <SelectValue />
              </SelectTrigger>
              <SelectContent>
                {workflow.map(status => (
                  <SelectItem key={status.value} value={status.value!}>
                    <span className="inline-flex items-center gap-sm">
                      <StatusProgressCircle status={status} aria-hidden />
                      <bdi>{localizedStatusLabel(status, language)}</bdi>
                    </span>
                  </SelectItem>
                ))}
              </SelectContent>
            </Select>
          </dd>
        </div>
        <div>
          <dt>{t('Priority')}</dt>
          <dd>
            <Select
              value={priority}
              disabled={busy}
              onValueChange={next => void save({ priority: next as typeof priority })}
            >
              <SelectTrigger aria-label={t('Priority')}>
                <SelectValue />
              </SelectTrigger>
              <SelectContent>
                {supportPriorities.map(value => (
                  <SelectItem key={value} value={value}>
                    <TaskPriorityFlag value={value} />
                  </SelectItem>
                ))}
              </SelectContent>
            </Select>
          </dd>
        </div>
        <div>
          <dt>{t('Assigned to')}</dt>
          <dd>
            <SupportAssigneeControls detail={work} busy={busy} save={save} />
          </dd>
        </div>
        <div>
          <dt>{t('Category')}</dt>
          <dd>
            <SupportCategoryChange ticket={ticket} work={work} run={run} busy={busy} />
          </dd>
        </div>
      </dl>
      <SupportTicketTiming ticket={ticket} />
      {isReachable && (
        <Button variant="secondary" size="sm" className="self-start" onClick={openTask}>
          {t('Open linked task')}
        </Button>
      )}
      <GrantWork ticket={ticket} run={run} busy={busy} />
      <div>
        <SupportIncidentPanel ticket={ticket} run={run} busy={busy} />
        <SupportStaffReview ticket={ticket} run={run} busy={busy} />
        {isReachable && <SupportResolutionGuidance ticket={ticket} />}
        <SupportReplyDelivery caseId={id} />
      </div>
    </>
  )
}
