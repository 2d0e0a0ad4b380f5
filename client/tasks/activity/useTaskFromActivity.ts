import { useCallback } from 'react'
import { useText } from '#client/tasks/activity/copy.ts'
import type { Comment } from '#client/tasks/activity/timeline.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { openTaskCreation } from '#client/tasks/shared/openTaskCreation.ts'
import { taskTitleFromMessage } from '#client/tasks/shared/taskTitleFromMessage.ts'
import { serializeMention } from '#common/people/mentions.ts'

/** Begins a new task with what somebody has said, beside the task where they have said it. */
export function useTaskFromComment() {
  const t = useText()
  const { id, title, list_id } = useTaskDetail().task
  return useCallback(
    ({ body_rich }: Comment) => {
      const source = serializeMention({ prefix: '@@', label: title, mentionType: 'tasks', mentionId: id })
      const description = [body_rich, `${t('From the task')} ${source}`].filter(Boolean).join('\n\n')
      openTaskCreation({
        listId: list_id ?? undefined,
        values: { title: taskTitleFromMessage(body_rich), description },
      })
    },
    [t, id, title, list_id],
  )
}
