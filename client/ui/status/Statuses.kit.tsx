import { sampleText as say } from '#client/ui/kit/sampleText.ts'
import { DomainStatusPill } from '#client/ui/status/DomainStatusPill.tsx'
import { StatusPill } from '#client/ui/status/StatusPill.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { TaskPriorityFlag } from '#client/ui/status/TaskPriorityFlag.tsx'
import { DEFAULT_TASK_PRIORITY_FLAGS } from '#common/tasks/priorities.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'
import { CLOSED_STATUS_COLOR, createDefaultStatuses } from '#common/tasks/statusWorkflow.ts'

export default function Statuses() {
  const statuses: StatusRecord[] = [
    ...createDefaultStatuses(),
    { value: 'closed', group: 'closed', color: CLOSED_STATUS_COLOR },
    { name: say('Waiting for QA', 'در انتظار آزمون', 'Test bekliyor'), progress: 50, color: '#FACC15' },
    { name: say('On hold', 'متوقف', 'Beklemede'), icon: 'CirclePause', color: '#22c55e' },
    { name: say('No colour', 'بدون رنگ', 'Renksiz'), progress: 80 },
    { name: say('Wrong colour', 'رنگ نادرست', 'Yanlış renk'), progress: 20, color: 'orangé' },
  ]
  return (
    <>
      <div className="flex flex-wrap items-center gap-sm">
        {statuses.map((status, at) => (
          <StatusPill key={at} status={status} />
        ))}
      </div>
      {[14, 16, 22].map(size => (
        <div key={size} className="flex flex-wrap items-center gap-md">
          {statuses.map((status, at) => (
            <StatusProgressCircle key={at} status={status} size={size} />
          ))}
        </div>
      ))}
      <div className="flex flex-wrap items-center gap-sm">
        <DomainStatusPill status="In progress" />
        <DomainStatusPill status="due_soon" />
        <DomainStatusPill domain="meeting" status="live" />
        <DomainStatusPill domain="meeting" status="cancelled" />
        <DomainStatusPill domain="automation" status="running" />
        <DomainStatusPill domain="remote" status="host-ready" />
        <DomainStatusPill domain="vault" status="locked" />
      </div>
      <div className="flex flex-wrap items-center gap-lg">
        {DEFAULT_TASK_PRIORITY_FLAGS.map(({ value }) => (
          <TaskPriorityFlag key={value} value={value} />
        ))}
        <TaskPriorityFlag value={null} />
      </div>
    </>
  )
}
