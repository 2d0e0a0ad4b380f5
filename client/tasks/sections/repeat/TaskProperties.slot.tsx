import './repeat.css'
import { Suspense, useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { TaskProperty } from '#client/tasks/detail/TaskProperty.tsx'
import { useText } from '#client/tasks/sections/repeat/copy.ts'
import { describeAutomationSchedule } from '#common/automations/describeAutomationSchedule.ts'

const RepeatDialog = lazyPage(() => import('#client/tasks/sections/repeat/RepeatDialog.tsx'), 'RepeatDialog')

/** How the task repeats. */
export default function TaskRepeat() {
  const t = useText()
  const { language } = useLanguage()
  const { task, capabilities } = useTaskDetail()
  const [isOpen, setIsOpen] = useState(false)
  const { records } = useRecords('RepeatRule', { query: { task_id: task.id }, limit: 1 })
  const [rule] = records
  const schedule = rule?.is_active ? describeAutomationSchedule(rule.schedule, language) : ''
  return (
    <TaskProperty label={t('Repeat')}>
      {capabilities.canEdit ? (
        <button
          type="button"
          aria-label={`${t('Repeat')} ${schedule}`.trim()}
          className="task-property-value"
          onPointerEnter={RepeatDialog.preload}
          onClick={() => setIsOpen(true)}
        >
          {schedule && <span className="truncate">{schedule}</span>}
        </button>
      ) : (
        schedule && <span className="truncate">{schedule}</span>
      )}
      {isOpen && (
        <Suspense>
          <RepeatDialog task={task} rule={rule} onClose={() => setIsOpen(false)} />
        </Suspense>
      )}
    </TaskProperty>
  )
}
