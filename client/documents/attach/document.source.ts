import { openAttachDocument } from '#client/documents/attach/openAttachDocument.ts'
import type { FileSource } from '#client/files/shared/FileSource.ts'
import { RiridaDocs } from '#client/ui/icons/RiridaDocs.ts'

export default {
  label: ['Attach document', 'پیوست سند', 'Belge ekle'],
  icon: RiridaDocs,
  order: 20,
  isOfWorkspace: true,
  open: uploads => openAttachDocument({ uploads }),
} satisfies FileSource
