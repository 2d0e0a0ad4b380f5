import { z } from 'zod'
import { principalKey } from '#common/access/principals.ts'
import * as functions from '#common/clips/functions.ts'
import { hearEvent } from '#server/automations/shared/hearEvent.ts'
import { addClip, joinClip, saveRecordedClip, serveJoining } from '#server/clips/makeClip.ts'
import { sharingMarks } from '#server/clips/sharing/marks.ts'
import { member } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'

const text = z.string().max(300)
const name = z.string().trim().min(1).max(300)
const count = z.int().min(0)
const device = z.string().max(500)
const choices = {
  source: z.enum(['tab', 'window', 'screen']),
  quality: z.enum(['audio', 'balanced', 'high']),
  include_system_audio: z.boolean(),
  audio_device_id: device,
  camera_enabled: z.boolean(),
  camera_device_id: device,
  bubble_position: z.enum(['top-left', 'top-right', 'bottom-left', 'bottom-right']),
}
const draft = {
  workspace_id: id.optional(),
  id: z.uuid(),
  name,
  duration_ms: count,
  is_private: z.boolean().optional(),
  folder_id: id.nullish(),
}

/** What only the server changes. */
const film = {
  clip_type: z.enum(['screen_recording', 'uploaded_video']),
  source: z.enum([...choices.source.options, 'upload']),
  quality: z.enum([...choices.quality.options, 'original']),
  include_system_audio: choices.include_system_audio.optional(),
  audio_device_id: device.optional(),
  camera_enabled: choices.camera_enabled.optional(),
  camera_device_id: device.optional(),
  bubble_position: choices.bubble_position.optional(),
  duration_ms: count,
  file_url: text.nullish(),
  file_name: text.optional(),
  file_type: text.optional(),
  size: count.optional(),
  sha256: text.optional(),
  storage_provider: text.optional(),
  storage_key: text.optional(),
  view_count: count.optional(),
  comment_count: count.optional(),
  ...sharingMarks,
}

export default feature(functions, f => {
  f.record('ScreenClip', {
    fields: { name, is_private: draft.is_private, folder_id: id.nullish(), poster_url: text.nullish(), ...film },
    serverOnly: Object.keys(film) as (keyof typeof film)[],
    parent: 'Workspace',
    read: 'VIEW',
    write: 'EDIT',
    // Its author and admins change it. All others see it and add to it; guests have none but their own.
    circle: (_, author) => ({ [principalKey('USER', author)]: 'MANAGE' }),
    others: clip => (isOpen(clip) ? 'COMMENT' : 'NONE'),
    admitsManagers: isOpen,
    index: ['folder_id'],
    search: ['name'],
    found: clip => ({ kind: 'clip', title: clip.name }),
    projections: {
      clip_list: {
        without: [
          'include_system_audio',
          'audio_device_id',
          'camera_enabled',
          'camera_device_id',
          'bubble_position',
          'sha256',
        ],
      },
    },
    sample: { file_url: '/api/uploads/platform/film' },
  })
  f.job(joinClip, serveJoining(f.settings))
  f.function('addClip', { input: { ...draft, file_url: text }, access: member }, addClip)
  f.function(
    'noteClipRecording',
    { input: { workspace_id: draft.workspace_id, id: draft.id, name, is_private: draft.is_private }, access: member },
    async ({ id, name: title, is_private }, c) => {
      const { workspace, email } = c.caller
      // What people record for themselves is no matter of the workspace.
      if (!is_private)
        await hearEvent(c, workspace, 'clip.recording_started', {
          about: { kind: 'Workspace', id: workspace },
          context: {
            workspace_id: workspace,
            recording_id: id,
            title,
            source_type: 'screen_recording',
            created_by: email,
          },
        })
      return {}
    },
  )
  f.function(
    'saveRecordedClip',
    { input: { ...draft, take: id, size: count, choices: z.object(choices) }, access: member },
    saveRecordedClip,
  )
})

const isOpen = ({ is_private, file_url }: { is_private?: boolean; file_url?: string | null }) =>
  !is_private && !!file_url
