import { addClip } from '#client/clips/data.ts'
import { recordClip } from '#client/clips/shared/recordClip.ts'
import type { FileSource } from '#client/files/shared/FileSource.ts'
import { RiridaClips } from '#client/ui/icons/RiridaClips.ts'
import { clipAttachment } from '#common/clips/clipAttachment.ts'

export default {
  label: ['Record or share clip', 'ضبط یا فرستادن کلیپ', 'Klip kaydet veya paylaş'],
  icon: RiridaClips,
  order: 5,
  // Visitors have no clips.
  isOffered: ({ target }) => !target.getGrant,
  open({ add, addStored, target }) {
    const { workspaceId } = target
    const take = async (clip: Parameters<typeof clipAttachment>[0]) => {
      const file = clipAttachment(clip)
      if (file) await addStored(file)
    }
    recordClip({
      workspaceId,
      take,
      upload: films =>
        add(films, {
          purpose: 'clip',
          async onUploaded({ file_url, file_name: name, duration_ms = 0 }) {
            const film = { workspace_id: workspaceId ?? undefined, file_url, name, duration_ms, is_private: true }
            await take((await addClip({ id: crypto.randomUUID(), ...film })).clip)
          },
        }),
    })
  },
} satisfies FileSource
