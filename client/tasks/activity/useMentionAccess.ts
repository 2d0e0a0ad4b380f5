import { useAdmittance } from '#client/tasks/useAdmittance.ts'
import type { RecordOf } from '#common/core/records.ts'
import { parseMentions } from '#common/people/mentions.ts'

const mentionedIn = (body: string) =>
  parseMentions(body).flatMap(part => (part.type === 'mention' && part.mentionType === 'people' ? part.mentionId : []))

/** Sees to it that whoever a comment mentions can open the task. Rejects if the person does not want that. */
export function useMentionAccess(task: RecordOf<'Task'>) {
  const admit = useAdmittance()
  return async (body: string, earlier = '') => {
    const known = mentionedIn(earlier)
    const added = mentionedIn(body).filter(email => !known.includes(email))
    if (!(await admit(task, added, 'mentioned'))) throw new DOMException('The comment was not sent', 'AbortError')
  }
}
