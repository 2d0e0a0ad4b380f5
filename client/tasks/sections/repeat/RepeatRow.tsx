import { Suspense, useState } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { TaskProperty } from '#client/tasks/detail/TaskProperty.tsx'
import { useText } from '#client/tasks/sections/repeat/copy.ts'
import type { RepeatDialogProps } from '#client/tasks/sections/repeat/RepeatDialog.tsx'
import { describeAutomationSchedule } from '#common/automations/describeAutomationSchedule.ts'

const RepeatDialog = lazyPage(() => import('#client/tasks/sections/repeat/RepeatDialog.tsx'), 'RepeatDialog')

/** Says how a task repeats, and opens what changes that. */
export function RepeatRow({ canEdit = true, ...props }: Omit<RepeatDialogProps, 'onClose'> & { canEdit?: boolean }) {
  const t = useText()
  const { language } = useLanguage()
  const [isOpen, setIsOpen] = useState(false)
  const schedule = props.schedule ? describeAutomationSchedule(props.schedule, language) : ''
  return (
    <TaskProperty label={t('Repeat')} isSpare={!schedule}>
      {canEdit ? (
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
          <RepeatDialog {...props} onClose={() => setIsOpen(false)} />
        </Suspense>
      )}
    </TaskProperty>
  )
}
