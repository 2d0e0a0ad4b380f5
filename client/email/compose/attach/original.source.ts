import { openOriginalFiles } from '#client/email/compose/attach/openOriginalFiles.ts'
import type { FileSource } from '#client/files/shared/FileSource.ts'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'

export default {
  label: ['From an email or a task', 'از یک ایمیل یا تسک', 'Bir e-postadan veya görevden'],
  icon: RiridaMail,
  order: 30,
  isOffered: ({ target }) => target.purpose === 'email_attachment',
  open: uploads => openOriginalFiles({ uploads }),
} satisfies FileSource
