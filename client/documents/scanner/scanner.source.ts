import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { openScanner } from '#client/documents/scanner/openScanner.ts'
import type { FileSource } from '#client/files/shared/FileSource.ts'
import { readMostBytes } from '#client/files/shared/uploadFiles.tsx'
import { RiridaScan } from '#client/ui/icons/RiridaScan.ts'

export default {
  label: ['Scan a document', 'اسکن سند', 'Belge tara'],
  icon: RiridaScan,
  order: 10,
  open: async ({ add, getRoom, target }) =>
    openScanner({
      workspaceId: target.workspaceId || getActiveWorkspaceId(), // people talk beyond workspaces, too
      maxAttachments: getRoom(),
      maxFileBytes: await readMostBytes(target.purpose),
      // It goes on uploading beside what is being written, like every other file there.
      async onAttach(file) {
        if (getRoom() < 1) return false
        void add([file])
        return true
      },
    }),
} satisfies FileSource
