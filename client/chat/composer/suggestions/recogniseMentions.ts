import { mentionByName } from '#client/chat/composer/suggestions/mentionByName.ts'
import {
  buildTaskMention,
  resolveTaskLink,
  taskIdFromLink,
} from '#client/chat/shared/composer/suggestions/taskLinkMentions.ts'
import { taskAccess } from '#client/tasks/shared/taskAccess.ts'
import { memberDirectories } from '#client/ui/people/memberDirectories.ts'
import { showMentions } from '#common/people/mentions.ts'

/** A text from elsewhere with the mentions that it means: the address of a task, or people by their names in brackets. */
export async function recogniseMentions(text: string, workspaceId: string, special?: string | readonly string[]) {
  const link = text.trim()
  if (taskIdFromLink(link)) {
    const task = await resolveTaskLink(link, taskAccess.resolveLink, workspaceId)
    return task && showMentions(text.replace(link, () => buildTaskMention(task).raw))
  }
  const { members } = memberDirectories.open(workspaceId).getSnapshot()
  const named = showMentions(text, { resolveLegacyMention: mentionByName(members, special) })
  return named.located.length > showMentions(text).located.length ? named : null
}
