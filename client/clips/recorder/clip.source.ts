import { recordClip } from '#client/clips/shared/recordClip.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import type { FileSource } from '#client/files/shared/FileSource.ts'
import { RiridaClips } from '#client/ui/icons/RiridaClips.ts'
import { clipAttachment } from '#common/clips/clipAttachment.ts'

export default {
  label: ['Record or share clip', 'ضبط یا فرستادن کلیپ', 'Klip kaydet veya paylaş'],
  icon: RiridaClips,
  order: 5,
  isOfWorkspace: true,
  // Visitors have no clips.
  isOffered: ({ target }) => !target.getGrant,
  open({ add, addStored, target }) {
    const { workspaceId } = target
    const take = async (clip: Parameters<typeof clipAttachment>[0]) => {
      const file = clipAttachment(clip)
      if (file) await addStored(file)
    }
    const upload = (films: File[]) =>
      add(films, {
        purpose: 'clip',
        onUploaded: async film => {
          const { addFilm } = await import('#client/clips/library/uploads.ts')
          await take(await addFilm(film, workspaceId ?? getActiveWorkspaceId(), { is_private: true }))
        },
      })
    recordClip({ workspaceId, returnContext: { take, upload } })
  },
} satisfies FileSource
