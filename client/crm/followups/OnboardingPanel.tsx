import { Link } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useTasksById } from '#client/core/tasks/useTasksById.ts'
import { RecordRunList } from '#client/crm/automations/shared/RecordRunList.tsx'
import { useRecordRuns } from '#client/crm/automations/shared/useRecordRuns.ts'
import { useText } from '#client/crm/followups/copy.ts'
import { PlannedTask } from '#client/crm/followups/shared/PlannedTask.tsx'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { useCustomersOf } from '#client/crm/records/shared/useCustomersOf.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import type { FollowUp } from '#common/crm/automations/functions.ts'
import { canonicalIdOf } from '#common/crm/customers/records.ts'

const taskOf = ({ affected }: FollowUp) => affected.find(({ type }) => type === 'task')?.id

/** The tasks with which a customer begins, once a deal has been won. */
export default function OnboardingPanel({ record, canEdit }: RecordSectionProps) {
  const t = useText()
  const plan = useRecordRuns(record.id, 'crm.deal.onboarding')
  const made = plan.runs.flatMap(({ steps }) => steps.flatMap(step => taskOf(step) ?? []))
  const links = useRecords('Dependency', made.length ? { query: { task_id: made }, limit: 500 } : null).records
  const tasks = useTasksById([...new Set([...made, ...links.map(link => link.depends_on_task_id)])])
  const { canManageAutomations } = useWorkspaceAccess()
  const isEmpty = !plan.runs.length && !plan.isLoading && !plan.error
  const customers = useCustomersOf([
    record,
    ...plan.runs.flatMap(({ customer_id }) => (customer_id ? { customer_id } : [])),
  ])
  const isOfAnother = new Set([...customers.values()].map(canonicalIdOf)).size > 1
  const waiting = plan.runs.find(({ halted }) => halted === 'review')
  function showDone(step: FollowUp) {
    const id = taskOf(step)
    const task = tasks.records.find(each => each.id === id)
    if (id && !task && (tasks.isLoading || tasks.error)) return <Skeleton className="w-xl" />
    const earlier = links.flatMap(link => (link.task_id === id ? link.depends_on_task_id : []))
    return <PlannedTask task={task} after={tasks.records.filter(each => earlier.includes(each.id))} />
  }
  return (
    <RecordBlock
      isWaiting={!plan.runs.length && plan.isLoading}
      title={t('Customer onboarding')}
      count={
        isEmpty && (
          <span className="max-md:hidden">
            {t('An enabled plan for its won stage creates the original Tasks once.')}
          </span>
        )
      }
      actions={
        isEmpty &&
        canManageAutomations && (
          <Button asChild variant="link" size="sm">
            <Link to={createPageUrl('CRM', { section: 'automations' })}>{t('Plans in Automation')}</Link>
          </Button>
        )
      }
    >
      {waiting && (
        <Notice>
          {t(
            'The Deal or its authority changed. Continuing requires a fresh review; committed Tasks and dependencies remain.',
          )}{' '}
          {t('Tasks still to come: {0}', waiting.left)}
          {waiting.coming.length > 0 && (
            <ul>
              {waiting.coming.map(({ title, list }, at) => (
                <li key={at}>
                  <bdi>{title}</bdi> · <bdi>{list}</bdi>
                </li>
              ))}
            </ul>
          )}
        </Notice>
      )}
      {isOfAnother && (
        <Notice>{t('The current customer changed; the original plan will not run again for a new customer.')}</Notice>
      )}
      <ErrorNotice error={tasks.error} onRetry={tasks.reload} />
      {!isEmpty && <RecordRunList {...plan} record_id={record.id} canEdit={canEdit} showDone={showDone} />}
    </RecordBlock>
  )
}
