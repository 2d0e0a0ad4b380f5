import type { ClipShareMode } from '#common/clips/sharing/records.ts'
import { offerEvent, offerHeardEvents } from '#server/automations/shared/events.ts'
import { type Around, offerStep, type Outcome } from '#server/automations/shared/steps.ts'
import { shareClips } from '#server/clips/sharing/shareClips.ts'

offerHeardEvents('clip.recording_started')

offerEvent({
  of: 'ScreenClip',
  types: ['clip.recorded'],
  // Its film comes a little later than the clip.
  find: ({ action, changed }) =>
    action === 'updated' && changed.file_url?.to && !changed.file_url.from ? ['clip.recorded'] : [],
  async read({ id }, inside) {
    const [clip] = await inside.list('ScreenClip', { query: { id } })
    if (!clip) return
    const { workspace_id, name, created_by, clip_type } = clip
    const context = { workspace_id, clip_id: id, recording_id: id, title: name, source_type: clip_type, created_by }
    return { about: { kind: 'ScreenClip', id }, context }
  },
})

/** Without a clip of its own, a step means the one of which the rule has heard. */
async function share({ c, event }: Around, clipId: string | undefined, mode: ClipShareMode, target: string, note = '') {
  const clip_id = clipId || (event.context.clip_id ?? '')
  await shareClips({ clip_id, mode, target_id: target, note }, c)
  const [clip] = await c.list('ScreenClip', { query: { id: clip_id }, limit: 1 })
  return { affected: [{ type: 'clip', id: clip_id, label: clip?.name ?? '' }] } satisfies Outcome
}

offerStep({
  type: 'attach_clip_to_message',
  run: ({ clipId, channelId = '', message }, around) => share(around, clipId, 'chat', channelId, message),
})
offerStep({
  type: 'share_clip_to_target',
  run: ({ clipId, targetType, channelId = '' }, around) =>
    targetType === 'channel'
      ? share(around, clipId, 'chat', channelId)
      : share(around, clipId, 'task', around.task?.id ?? ''),
})
