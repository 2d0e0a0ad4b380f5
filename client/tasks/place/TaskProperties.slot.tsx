/*
 * Shows the location of the open task and lets those who may edit change it. Typing goes into a
 * draft held by `useTaskText`, and leaving the field saves it.
 */
import './place.css'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { TaskProperty } from '#client/tasks/detail/TaskProperty.tsx'
import { useTaskText } from '#client/tasks/detail/useTaskText.ts'
import { useText } from '#client/tasks/place/copy.ts'
import { LocationField } from '#client/ui/map/LocationField.tsx'

/** Where the open task takes place. */
export default function TaskPlace() {
  const t = useText()
  const { task, capabilities } = useTaskDetail()
  const { text, isTyped, type, save, discard } = useTaskText('location')
  return (
    <TaskProperty label={t('Location')} isSpare={!text && !isTyped}>
      <div className="task-place">
        <LocationField
          value={isTyped ? text : (task.location ?? text)}
          readOnly={!capabilities.canEdit}
          placeholder={capabilities.canEdit ? t('Address or map link') : '–'}
          onChange={event => type(event.target.value)}
          inputEvents={{
            // The one place that saves: Enter only blurs the field and so ends up here too,
            // without saving twice.
            onBlur: () => void save(),
            onKeyDown: event => {
              // While an input method is composing, Enter and Escape belong to it and must not
              // finish or discard the text.
              if (event.nativeEvent.isComposing) return
              if (event.key === 'Escape') discard()
              if (event.key === 'Enter') event.currentTarget.blur()
            },
          }}
        />
      </div>
    </TaskProperty>
  )
}
