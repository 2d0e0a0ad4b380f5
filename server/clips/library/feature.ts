import { z } from 'zod'
import * as functions from '#common/clips/library/functions.ts'
import { sharingMarks } from '#server/clips/sharing/marks.ts'
import { on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'

export default feature(functions, f => {
  f.record('ScreenClipFolder', {
    fields: { name: z.string().trim().min(1).max(200), parent_folder_id: id.nullish(), ...sharingMarks },
    serverOnly: Object.keys(sharingMarks) as (keyof typeof sharingMarks)[],
    parent: 'Workspace',
    read: 'VIEW',
    write: 'EDIT',
    sample: { parent_folder_id: null },
  })
  f.record('ScreenClipStar', {
    home: 'person',
    fields: { clip_id: id },
    parent: { ScreenClip: 'clip_id' },
    write: 'VIEW',
    skipsTrash: true,
  })
  f.function(
    'noteClipView',
    { input: { clip_id: id }, access: on('ScreenClip', 'clip_id', 'VIEW') },
    async ({ clip_id }, c) => {
      const { created_by } = await c.get('ScreenClip', clip_id)
      if (created_by !== c.caller.email)
        await c.asSystem.update('ScreenClip', clip_id, ({ view_count = 0 }) => ({ view_count: view_count + 1 }))
      return {}
    },
  )
})
