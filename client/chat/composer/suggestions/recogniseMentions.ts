import { mentionByName } from '#client/chat/composer/suggestions/mentionByName.ts'
import { buildMention } from '#client/chat/composer/typedMentions.ts'
import { resolveTaskLink, taskIdFromLink } from '#client/core/navigation/taskIdFromLink.ts'
import { taskAccess } from '#client/core/tasks/taskAccess.ts'
import { memberDirectories } from '#client/ui/people/memberDirectories.ts'
import { showMentions } from '#common/people/mentions.ts'

/** A text from elsewhere with the mentions that it means: the address of a task, or people by their names in brackets. */
export async function recogniseMentions(text: string, workspaceId: string, special?: string | readonly string[]) {
  const link = text.trim()
  if (taskIdFromLink(link)) {
    const task = await resolveTaskLink(link, taskAccess.resolveLink, workspaceId)
    if (!task) return task
    const { id, title, name, task_code } = task
    const mention = buildMention({ mentionType: 'tasks', id, name: title || name || task_code || '' })
    return showMentions(text.replace(link, () => mention.raw))
  }
  const { members } = memberDirectories.open(workspaceId).getSnapshot()
  const named = showMentions(text, { resolveLegacyMention: mentionByName(members, special) })
  return named.located.length > showMentions(text).located.length ? named : null
}
