/*
 * Edits the title in a textarea that is kept to one line of text: typed or pasted line breaks
 * become spaces. Typing goes to the draft in `useTaskText`, and leaving the field saves it.
 */
import { openTaskMenu } from '#client/tasks/actions/taskQuestions.ts'
import { useText } from '#client/tasks/detail/copy.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { useTaskText } from '#client/tasks/detail/useTaskText.ts'

/** The title, changed where it stands. Enter and leaving the field save it. */
export function TaskTitle() {
  const t = useText()
  const { task, capabilities, isLocked, leave } = useTaskDetail()
  const { text, type, save, discard } = useTaskText('title')
  return (
    <textarea
      aria-label={t('Title')}
      dir="auto"
      rows={1}
      readOnly={!capabilities.canEdit}
      value={capabilities.canEdit ? text : task.title}
      onChange={event => type(event.target.value.replace(/\n/g, ' '))}
      onBlur={() => void save()}
      onKeyDown={event => {
        // While an input method composes, Enter and Escape belong to it and must not save or
        // discard.
        if (event.nativeEvent.isComposing) return
        if (event.key === 'Enter') {
          event.preventDefault()
          // Leaving the field triggers `onBlur`, which does the saving.
          event.currentTarget.blur()
        }
        // Drops the draft, so the field shows the stored title again.
        if (event.key === 'Escape') discard()
      }}
      onContextMenu={event => {
        const { selectionStart, selectionEnd } = event.currentTarget
        if (isLocked || selectionStart !== selectionEnd) return // the browser's own menu copies what is marked
        event.preventDefault()
        openTaskMenu({ task, at: { x: event.clientX, y: event.clientY }, onLeave: leave })
      }}
      className="task-detail-title ltr:text-left rtl:text-right"
    />
  )
}
