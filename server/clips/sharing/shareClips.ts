import { clipAttachment } from '#common/clips/clipAttachment.ts'
import { clipFolderLabel } from '#common/clips/folders.ts'
import { isOffered } from '#common/clips/isOffered.ts'
import type { shareClips as declared } from '#common/clips/sharing/functions.ts'
import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { mergeFiles } from '#common/files/mergeFiles.ts'
import { taskCapabilities } from '#common/tasks/taskCapabilities.ts'
import { postMessage } from '#server/chat/shared/postMessage.ts'
import { clipsBelow } from '#server/clips/sharing/clipsBelow.ts'
import { noClips, tooManyClips } from '#server/clips/sharing/errors.ts'
import { markShared } from '#server/clips/sharing/marks.ts'
import { postComment } from '#server/comments/shared/postComment.ts'
import { readAccount } from '#server/core/accounts/accounts.ts'
import { forbidden, notFound } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { openColleagues } from '#server/core/reach/colleagues.ts'
import { changeTask } from '#server/tasks/shared/changeTask.ts'
import { standingOn } from '#server/tasks/shared/standingOn.ts'

type Asked = InputOf<typeof declared>

/** As many as a message holds. */
const IN_MESSAGE = 10
const MOST = 50
/** So many are looked through for those. */
const MOST_BELOW = 1000

/** The clips that are meant, as far as the library shows them to the caller, in whichever of their workspaces they lie. */
async function findClips({ clip_id, folder_id }: Asked, { everywhere, caller }: Reading) {
  if (!folder_id) {
    const clips = await everywhere.list('ScreenClip', { query: { id: clip_id ?? '' }, limit: 1 })
    if (!clips.length) throw notFound()
    return { clips }
  }
  const [folder] = await everywhere.list('ScreenClipFolder', { query: { id: folder_id }, limit: 1 })
  if (!folder) throw notFound()
  const clips = await clipsBelow(everywhere, folder, MOST_BELOW)
  return { folder, clips: clips.filter(clip => isOffered(clip, caller.email)) }
}

/** Sends clips somewhere, and notes that with them: everything is stored together, or nothing. */
export async function shareClips(asked: Asked, c: Changing): Promise<AnswerOf<typeof declared>> {
  const { mode, target_id, note, parent_message_id, reply_to_message_id } = asked
  const isTask = mode === 'task' || mode === 'activity'
  await c.check(isTask ? 'Task' : 'ChatChannel', target_id, isTask ? 'VIEW' : 'COMMENT')
  const { clips, folder } = await findClips(asked, c)
  const files = clips.flatMap(clip => clipAttachment(clip) ?? [])
  if (!files.length) throw noClips()
  if (files.length > MOST) throw tooManyClips(MOST)
  const { language_preference: language } = await readAccount(c.queries, c.caller.account)
  const text = note?.trim() || (folder ? clipFolderLabel(folder, files.length, language ?? 'en') : clips[0]!.name)

  const own = await inPlaceOf(c, clips[0]!)
  let answer: Partial<AnswerOf<typeof declared>> = {}
  if (mode === 'task') await addToTask(own, target_id, files)
  else if (mode === 'activity') {
    const comment = { client_request_id: crypto.randomUUID(), task_id: target_id, body_rich: text, attachments: files }
    answer = { comment_id: (await postComment(own, comment)).id }
  } else
    for (let at = 0; at < files.length; at += IN_MESSAGE) {
      const message = await postMessage(own, {
        client_request_id: crypto.randomUUID(),
        channelId: target_id,
        bodyRich: at ? '' : text,
        attachments: files.slice(at, at + IN_MESSAGE),
        parentMessageId: parent_message_id,
        ...(!at && { replyToMessageId: reply_to_message_id }),
      })
      answer.message_id ??= message.id
    }

  for (const { id, workspace_id } of clips) await c.systemIn(workspace_id!).update('ScreenClip', id, markShared(mode))
  if (folder) await c.systemIn(folder.workspace_id!).update('ScreenClipFolder', folder.id, markShared(mode))
  return { ...answer, count: files.length }
}

/** Whoever passes a clip on to another workspace opens its film there with the rights that they have where it lies. */
async function inPlaceOf(c: Changing, { workspace_id }: RecordOf<'ScreenClip'>) {
  if (workspace_id === c.caller.workspace) return c
  const asker = await (await openColleagues(c.queries, workspace_id!)).find(c.caller.email)
  return c.as({ ...c.caller, asker })
}

async function addToTask(c: Changing, id: string, files: object[]) {
  const task = await c.get('Task', id)
  if (!taskCapabilities(task, await standingOn(c, id)).canManageAttachments) throw forbidden()
  await changeTask(c, id, ({ attachments = [] }) => ({ attachments: mergeFiles(attachments, files) }))
}
