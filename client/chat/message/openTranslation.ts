import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Says in another language what a message says, or the part of it that somebody has marked. */
export const openTranslation = createDialog<{ message: RecordOf<'ChatMessage'>; selectedText: string }>(
  () => import('#client/chat/dialogs/TranslationDialog.tsx'),
)
