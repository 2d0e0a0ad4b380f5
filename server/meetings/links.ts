import type { RecordOf } from '#common/core/records.ts'
import { countAttempt } from '#server/core/accounts/attempts.ts'
import { nameLink, closeLinks, findNamed } from '#server/core/accounts/links.ts'
import { notFound, Refusal } from '#server/core/errors.ts'
import type { Changing, Followed, Reading } from '#server/core/feature.ts'

const PURPOSE = 'meeting'

/** Keeps in step which codes and tokens open a meeting. A series shares those of its first one. */
export async function followMeetings(changes: Followed[], c: Changing) {
  for (const { id, workspaceId, action } of changes) {
    const subject = `${workspaceId} ${id}`
    await closeLinks(c.queries, PURPOSE, subject)
    if (action === 'deleted') continue
    const { meeting_code, public_guest_token, series_occurrence_index } = await c
      .systemIn(workspaceId)
      .get('Meeting', id)
    if (series_occurrence_index) continue
    for (const word of [meeting_code, public_guest_token])
      if (word && !(await nameLink(c.queries, PURPOSE, subject, word.toLowerCase())))
        throw new Refusal(409, 'MEETING_CODE_TAKEN', 'Another meeting has this code already.')
  }
}

/** The meeting that a link opens, for whoever has it. Nobody finds one by trying. */
export async function findMeeting(c: Reading, token: string): Promise<RecordOf<'Meeting'>> {
  const word = token.trim().toLowerCase()
  const isKnown = await countAttempt(c.queries, `meeting ${word}`, c.origin.address)
  const subject = await findNamed(c.queries, PURPOSE, word)
  if (!subject) throw notFound()
  await isKnown()
  const [workspace, id] = subject.split(' ') as [string, string]
  return c.systemIn(workspace).get('Meeting', id)
}
