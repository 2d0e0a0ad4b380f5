import { useText } from '#client/tasks/detail/copy.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { TaskSection } from '#client/tasks/detail/TaskSection.tsx'
import { useTaskText } from '#client/tasks/detail/useTaskText.ts'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'

/** The description as plain text, as long as nobody fills its place with more. */
export function PlainDescription() {
  const t = useText()
  const { isWhole, capabilities } = useTaskDetail()
  const { text, type, save } = useTaskText('description')
  return (
    <TaskSection title={t('Description')}>
      {isWhole ? (
        <textarea
          aria-label={t('Description')}
          dir={text ? 'auto' : undefined}
          placeholder={capabilities.canEdit ? t('Add a description…') : undefined}
          readOnly={!capabilities.canEdit}
          value={text}
          onChange={event => type(event.target.value)}
          onBlur={() => void save()}
          className="task-detail-description ltr:text-left rtl:text-right"
        />
      ) : (
        <Skeleton className="w-2/3" />
      )}
    </TaskSection>
  )
}
